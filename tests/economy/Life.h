#pragma once

#include "engine/Engine.h"
#include "host/FightPlan.h"
#include "practice/Player.h"
#include "practice/Server.h"
#include "tests/PlainClient.h"
#include "vtk/em/EMFunction.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// What players earn and spend.
struct Currency {
	std::string_view name;
	int (*amount)(const practice::Player& lord);
};
inline constexpr int currencyCount = 12;
extern const std::array<Currency, currencyCount> currencies;

// One day in the life of a lord, as it has ended.
struct Day {
	int number = 0;
	int level = 0;
	// The stage of the campaign that is open; one more than there are after the campaign.
	int stage = 0;
	double fightValue = 0;
	double minutes = 0;
	// The longest time without a reward, in minutes.
	double longestWait = 0;
	struct Flow {
		int earned = 0;
		int spent = 0;
		int left = 0;
	};
	std::array<Flow, currencyCount> flows;
	// What each habit has done.
	struct Share {
		double minutes = 0;
		double fightValue = 0;
		std::array<int, currencyCount> earned{};
		std::array<int, currencyCount> spent{};
	};
	std::map<std::string_view, Share> habits;
	// By habit: why its last request was refused.
	std::map<std::string_view, std::string_view> refusals;
	// The habits whose rewards found no room in the bag.
	std::set<std::string_view> withoutRoom;
	// What he has reached for the first time, see reachedBy().
	std::vector<std::string> news;
	// What he can still work for.
	std::set<std::string> wishes;
};

// How a lord has fared against the opponents of a stage until he won for the first time.
struct Tries {
	std::string_view habit;
	// When he tried first, and the share of all the opponents' hit points that was left in the end.
	int day = 0;
	int level = 0;
	double fightValue = 0;
	double left = 0;
	int defeats = 0;
	// 0 until he has won.
	int wonOn = 0;
	// The highest fight value with which he has lost, also later.
	double lostWith = 0;
};

// How somebody plays.
struct Pace {
	// The hours of the day at which he comes, and how many minutes he stays each time.
	std::vector<int> visits;
	int minutes = 30;
	// The yuanbao that he buys each day.
	int purchase = 0;
};

struct DailyHabit;

// The life of a lord on a practice server of his own, day after day on a clock that jumps from visit to visit. What he
// does there are his habits (see DailyHabit).
class Life {
public:
	explicit Life(const Pace& pace);

	const Day& liveDay();
	// How many stages he could win now beyond those that he has won, up to a limit.
	int stagesAhead(int most);
	// How strong he is, and how strong the open stage wants him to be.
	double fightValue();
	double fightValueAsked() const;

	// By the name of the stage's first level.
	const std::map<std::string, Tries>& tries() const { return fought; }
	// What he has collected and used of each prop (EMProp) since he began.
	const std::map<int, Day::Flow>& props() const { return propFlows; }

	// For habits.

	// Sends a request. Nothing comes back if the server refuses it, or if it is time to leave.
	std::optional<engine::Value> ask(std::string_view request, std::vector<engine::Value> arguments = {},
	                                 double seconds = 2);
	bool does(std::string_view request, std::vector<engine::Value> arguments = {}, double seconds = 2)
	{
		return ask(request, std::move(arguments), seconds).has_value();
	}
	// For requests without a reply.
	void tell(std::string_view request, std::vector<engine::Value> arguments);
	// Whether he has a use for these goods: he hasn't got plenty of them, and they aren't for a hero or a beauty who
	// has joined him already.
	bool wants(const packed::Item& goods) const;
	// Gives goods like this one (a prop or hero souls) for everything that the item shop sells for them, and keeps at
	// least this many.
	void exchange(const packed::Item& goods, int reserve = 0);
	// The yuanbao that he can spend on what he doesn't save for.
	int yuanbaoToSpare() const;

	struct Result {
		bool won = false;
		double time = 0;
		double combo = 0;
		double hp = 0;     // as a share of what the lord usually has
		double damage = 0; // to opponents who can't be felled
	};
	// An automatic fight of the lord and his heroes against the opponents of these levels.
	Result fight(const engine::Value& levels);
	Result fight(const std::string& name, const FightPlan& plan, double firstHp);
	// Whether he tries to win: he is nearly as strong as the stage asks. After a defeat he comes back stronger.
	bool dares(const engine::Value& levels, double fightValueAsked);
	bool dares(const std::string& name, double fightValueAsked);

	practice::Player& lord() { return *player; }
	// Whether the missions have unlocked a feature (EMFunction).
	bool isOpen(int em_function) const;
	bool hasWonCampaign() const { return player->mission.id == 0; }
	// How many props of a kind (EMProp) he has.
	int propsOf(int em_prop) const;
	// How much of a currency he has earned and spent today.
	const Day::Flow& today(std::string_view currency) const;
	int freePlacesInBag() const;
	// For what he does once a day.
	bool isFirstToday(std::string_view deed) { return deeds.insert(deed).second; }
	const PubModel& design() const { return server.design(); }
	// Brings the client's record up to date, from which the lord's strength is computed.
	void updateRecord();

private:
	void visit(std::int64_t start);
	void follow(const DailyHabit& next);
	void takeTime(double seconds);
	void keepBooks();
	void remember(const std::string& name, double left, bool won);

	engine::Engine running{{.application = "app"}};
	const std::int64_t birthday;
	practice::Server server;
	PlainClient client{server};
	practice::Player* player = nullptr;

	const Pace pace;
	Day day;
	std::map<int, Day::Flow> propFlows;
	std::int64_t visitEnds = 0;
	double lastReward = 0; // in milliseconds, like the device's clock
	int steps = 0;
	int fights = 0;
	std::string_view habit;
	double lastFightValue = 0;
	std::set<std::string_view> deeds;
	std::set<std::string> reached;
	std::map<std::string, Tries> fought;
};

// What a lord does with one feature of the game. Each feature declares its habit in a file of this folder:
//
//	static const DailyHabit habit("costumes", [](Life& life) {
//		for (const auto& offer : life.design().getAllMorphShopItems()) {
//			life.does("activiteTransformateFashion", {itemOf(*offer->item).id});
//		}
//	});
//
// A visit goes round all habits until none of them finds anything to do, or until half an hour is over. So a habit
// should start no more than one fight at a time. It claims and spends as much as it can.
struct DailyHabit {
	using Lives = void (*)(Life& life);

	DailyHabit(std::string_view name, Lives lives) : name(name), lives(lives) { all()[name] = this; }

	static std::map<std::string_view, const DailyHabit*>& all();

	const std::string_view name;
	const Lives lives;
};
