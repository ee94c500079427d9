#pragma once

// The families of editions that differ in more than one place.
bool isZh_TW();
bool isZh_TX();

// Whose accounts an edition's players have.
enum class Accounts {
	Own,
	Publisher,        // of the publisher's platform, on a screen of the host application
	SocialNetwork,    // or a guest's, which can be bound to the network later
	StorePlatform,    // of the two social platforms of the company that runs the store
	FirstAggregator,  // of whatever store stands behind the aggregator
	SecondAggregator, // the same; the account service then tells which account of the game belongs to them
};
Accounts accountsOfEdition();

// In these the player signs in through the edition's own platform, whose number goes with each game login.
bool sendsPlatformChannel();
