#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>
#include <vector>

// A simulated phone: what its system and the sign-in services of its platforms answer to the client.
//
// Start options and tests change it. By default every sign-in succeeds.
struct Device {
	// The installed application.
	int edition = 2;
	int versionCode = 10101;
	std::string packageName = "com.velmic.kq";
	std::string name = "practice device";
	std::string subscriberId = "10101";
	std::string equipmentId = "10101";
	bool bridgeAnswers = true;
	std::string externalStorage; // If empty, the client's own folder.

	// The numbers of unpacked files that the next queries return; the last one is repeated. -1 means finished.
	std::deque<int> unpacked{-1};

	// The state of the stored sign-in to a social platform; 0 means that it can be used again.
	int keptSignInState = 0;
	std::set<int> installedPlatforms{1, 2};
	struct SignIn {
		std::string openId;
		std::string token;
		std::string result;
		std::string nickName;
	};
	// The result of the next sign-in.
	SignIn nextSignIn{"practice-player", "practice-token", "", "刘玄德"};
	// How long the player and the services take to answer, in seconds.
	double answerAfter = 0.5;

	// Receives the result of a sign-in to the publisher's platform, and the next result.
	std::function<void(const std::string& report)> onPublisherReport;
	std::string nextPublisherReport = R"({"pid":"10","uid":"practice-player","code":"0"})";

	// All calls to the phone and its services, in order. Secrets are left out.
	std::vector<std::string> calls;
};

Device& device();

// Calls the function after that time.
void answerLater(std::function<void()> answer);
