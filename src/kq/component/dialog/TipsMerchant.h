#pragma once

class Event;

// After some fights, a merchant with rare goods appears. The server tells it in its reply to the result of a fight or
// to a sweep.
void noteMerchant(const Event& reply);
// Shows him if he has appeared since the last call.
void showMerchant();
