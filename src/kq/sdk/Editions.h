#pragma once

// The families of editions that differ in more than one place.
bool isZh_TW();
bool isZh_TX();

// In these the player signs in through the edition's own platform, whose number goes with each game login.
bool sendsPlatformChannel();
