#pragma once

class Event;

// How the player hears that the server has refused something.
enum class Refusal { Toast, Dialog, Silence };

// Was it refused? Then the player is told, in the way that the screen wants it.
bool refused(const Event& reply, Refusal refusal = Refusal::Toast);
