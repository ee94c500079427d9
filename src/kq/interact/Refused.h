#pragma once

class Event;

// How the player is told that the server has refused a request.
enum class Refusal { Toast, Dialog, Silence };

// Returns whether the server has refused the request, and if so, tells the player.
bool refused(const Event& reply, Refusal refusal = Refusal::Toast);
