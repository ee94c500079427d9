#pragma once

#include "tests/PlainClient.h"
#include "tests/Play.h"

#include "engine/Random.h"

#include <array>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Plays without a plan: taps, holds and drags whatever the screen offers, opens registered screens, lets time pass, and
// loses the connection now and then. It knows no screen by name, so it also tries those that are added later.
//
// Everything that it does is a step in words, such as "tap T_Btn_Upgrade on EquipsLayer". Performing the same steps
// again repeats the play.
class RandomPlayer : public Play {
public:
	RandomPlayer();
	void TestBody() override {}

	void seed(int seed) { random.seed(static_cast<std::uint64_t>(seed)); }
	// What the player does next.
	std::string nextStep();
	// A step whose control doesn't exist is skipped.
	void perform(const std::string& step);
	// What has been tapped in an earlier play is less interesting in the next ones.
	void remember(const std::vector<std::string>& steps);
	// Leaves every screen, as a player would, and compares the client's record with the server's. A server that has
	// lied is honest from then on, and the client connects to it again.
	void finish();

	// Hears of each step before it is performed.
	std::function<void(const std::string& step)> onStep;
	// What is wrong, or "". The play should end then.
	std::string finding;
	// Whether the server also tells lies now and then.
	bool meetsLies = false;

private:
	// A control that a finger can reach.
	struct Target {
		std::string name; // "T_Btn_Upgrade on EquipsLayer", "T_Btn_Upgrade 2 on EquipsLayer"
		std::string screen;
		engine::Point point;
	};

	std::vector<Target> targets();
	const Target* choose(const std::vector<Target>& all);
	const Target* chooseExit(const std::vector<Target>& all);
	bool isHome(const std::vector<Target>& all);

	// What happens besides touches.
	std::string nextEvent();
	std::string anyScreen();
	std::string anyRequest();

	void begin(std::string_view account, double width, double height);
	void touch(const std::string& target, const std::function<void(engine::Point)>& gesture);
	void tapTwice(engine::Point point);
	void drag(engine::Point from, engine::Point distance);
	bool isFighting();
	void fightOn();
	void openExample(const std::string& screen);
	void sleepUntil(int hour);
	void askAsAlly(std::string_view request);
	void letServerLie(int seed);

	void find(const std::string& fault);
	void complain(const std::string& what) override { find(what); }
	void watchPayments();
	void watchRefusals();
	void lookForMistakes();

	bool isLikely(double chance) { return random.real() < chance; }
	template <class T>
	const T& anyOf(const std::vector<T>& all)
	{
		return all[static_cast<std::size_t>(random.whole(0, std::ssize(all) - 1))];
	}

	engine::Random random;
	// After the first lie, the client only has to go on: it may show nonsense and log mistakes.
	bool wasLiedTo = false;
	std::string account;
	// Another player of the same guild, whose client asks for anything.
	PlainClient ally{server};
	std::set<std::string> requestsOfAlly;
	// How often targets were chosen, without their numbers: new kinds are more interesting.
	std::map<std::string, int> tries;

	std::map<std::string, int> exits;
	std::vector<std::weak_ptr<engine::Node>> openedByName;

	// Taps so far, without answers to questions about the connection.
	int taps = 0;
	// The latest tap has hit something that the one before it had opened.
	bool tapsBlindly = false;
	struct Payment {
		std::string request;
		int tap;

		bool operator==(const Payment&) const = default;
	};
	std::vector<Payment> payments;
	// What the player can pay with: yuanbao, coins, stamina and energy.
	using Purse = std::array<int, 4>;
	Purse purse = {};
};
