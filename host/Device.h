#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

// The phone that the client believes to run on: what its system, its store and its sign-in services answer.
//
// Start options and tests set it before it is asked. The defaults are those of a player who signs in with success
// wherever the client asks for it.
struct Device {
	// The installed application.
	int edition = 2;
	int versionCode = 10101;
	std::string packageName = "com.velmic.kq";
	std::string name = "practice device";
	std::string subscriberId = "10101";
	std::string equipmentId = "10101";
	bool bridgeAnswers = true;
	std::string externalStorage; // empty: where the client keeps its own things

	// Counts of unpacked files as they will be polled; the last one stays. -1: all is unpacked.
	std::deque<int> unpacked{-1};

	// Whether the sign-in to a social platform that the phone has kept can be used again.
	int keptSignInState = 0;
	std::set<int> installedPlatforms{1, 2};
	struct SignIn {
		std::string openId;
		std::string token;
		std::string result;
		std::string nickName;
	};
	// What the next sign-in ends with.
	SignIn nextSignIn{"practice-player", "practice-token", "", "刘玄德"};
	// How long the player takes to sign in, in seconds.
	double answerAfter = 0.5;

	// Where the publisher's platform reports the end of a sign-in of its own, and what it will say.
	std::function<void(const std::string& report)> onPublisherReport;
	std::string nextPublisherReport = R"({"pid":"10","uid":"practice-player","code":"0"})";

	// Everything that was asked of the phone, in order and without secrets.
	std::vector<std::string> calls;
};

Device& device();

// What takes the phone, its player or a service on the net some time.
void answerLater(std::function<void()> answer);
