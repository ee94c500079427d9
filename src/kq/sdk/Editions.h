#pragma once

// Whether this edition belongs to the group.
bool isZh_TW();
bool isZh_TX();

// The accounts that the players of an edition have.
enum class Accounts {
	Own,              // the game's own
	Publisher,        // of the publisher's platform, on a screen of the host application
	SocialNetwork,    // of Facebook, or a guest's that can be bound to Facebook later
	StorePlatform,    // of QQ or WeChat
	FirstAggregator,  // of the app store that is behind the first aggregator
	SecondAggregator, // of an app store, too; the account service names the game account that belongs to them
};
Accounts accountsOfEdition();

// Whether game logins send the number of the edition's channel in place of the kind of account.
bool sendsPlatformChannel();
