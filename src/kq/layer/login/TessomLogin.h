#pragma once

// Signs players in with the account of an app store behind the second aggregator, and back out when the store says so.
// This can happen at any time, also in the game. Does nothing in editions without the aggregator.
void startTessomLogin();
