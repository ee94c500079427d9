#pragma once

#include "engine/Value.h"
#include "practice/Player.h"
#include "practice/Session.h"
#include "vtk/client/Message.h"
#include "vtk/em/EMError.h"
#include "vtk/packed/Beauty.h"

#include <cstdint>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace practice {

// The result of a request: the EMError of a refusal, or success and the values of the reply by name.
class Reply {
public:
	Reply(int refusal) : code(refusal) {}
	Reply(std::initializer_list<engine::Value::Field> values = {}) : values(engine::Value::record(values)) {}

	int code = EMError::SUCCESS;
	engine::Value values;
};

// The answers to all requests. Each feature adds its own ones in a file in practice/answers:
//
//	const Feature beauties([](Answers& answer) {
//		answer("setBeautyFollow", [](Player& player, int beautyIndex) -> Reply {
//			const packed::Beauty* const beauty = player.beauty[beautyIndex];
//			if (!beauty || !beauty->called) {
//				return EMError::INDEX_OUT_OF_RANGE;
//			}
//			player.beauty_follower = beauty->id;
//			return {};
//		});
//	});
//
// An answer takes the first arguments of its request, as many as it needs. It changes the player's members, and the
// server sends these changes before the reply. Requests that are possible before the login take a Session in place of a
// Player. Requests without an answer are refused.
//
// To remember something about a player that his client receives, add a line to schema/records.list: it becomes a member
// of Player. Everything else that a feature remembers stands in plain structs in its own file. of<Struct>() returns the
// one of a player, or of his world, which is what all players of one server share. A feature for everybody looks like
// this:
//
//	struct Ladder {
//		std::vector<int> places; // the ids of the players, the best one first
//
//		// Optional. Called when a world has no ladder yet, also when it is older than this feature.
//		void begin(const World& world)
//		{
//			std::ranges::transform(world.players(), std::back_inserter(places), &Player::id);
//		}
//	};
//
//	struct Visits {
//		int today = 0;
//	};
//
//	const Feature arena([](Answers& answer) {
//		answer("loadMyPvpRank", [](Player& player) {
//			++player.of<Visits>().today;
//			const std::vector<int>& places = player.world.of<Ladder>().places;
//			return Reply{{"rank", std::ranges::find(places, player.id) - places.begin() + 1}};
//		});
//		answer.eachDay([](Player& player) { player.of<Visits>().today = 0; });
//	});
//
// The server stores these structs by the names of their types and members; States.h and Stored.h tell what they can
// hold.
class Answers {
public:
	using Answer = std::function<Reply(Session& session, const engine::Value& arguments)>;

	// In bytes. No player can type that much. Requests with longer texts are refused, since many texts are stored.
	static constexpr std::size_t longestText = 4000;

	Answers();

	template <class Lambda>
	void operator()(std::string_view request, Lambda answer)
	{
		add(request, +answer);
	}
	// Called for each player after the reply to the login, for pushes that belong there.
	void greeting(void (*greeting)(Player& player)) { greetings.push_back(greeting); }

	// Called once for each server before it has players.
	void opening(void (*opening)(Server& server)) { openings.push_back(opening); }

	// Called about once a second. After a pause, for example while the program was closed, it is called only once for
	// all of that time. Therefore remember when something is due and compare, instead of counting calls:
	//
	//	for (Tour& tour : world.of<Tours>().all) {
	//		if (tour.endsAt <= world.server.now()) { ... }
	//	}
	void eachSecond(void (*hook)(World& world)) { seconds.push_back(hook); }
	// The same for each player who is online.
	void eachSecond(void (*hook)(Player& player)) { playerSeconds.push_back(hook); }
	// The same for what concerns all worlds, such as the activities.
	void eachSecond(void (*hook)(Server& server)) { serverSeconds.push_back(hook); }

	// Called at the end of each game day, at five in the morning, and later for each day that was missed. Features
	// first settle the day for the world, and then begin a new one for each of its players, online or not.
	void eachDay(void (*hook)(World& world)) { days.push_back(hook); }
	void eachDay(void (*hook)(Player& player)) { playerDays.push_back(hook); }

	// nullptr if no feature answers the request.
	const Answer* to(const Message& request) const;
	void greet(Player& player) const { call(greetings, player); }
	void open(Server& server) const { call(openings, server); }
	void passSecond(Server& server) const { call(serverSeconds, server); }
	void passSecond(World& world) const;
	void endDay(World& world) const;

private:
	template <class Owner>
	using Hooks = std::vector<void (*)(Owner&)>;

	template <class Owner>
	static void call(const Hooks<Owner>& hooks, Owner& owner)
	{
		for (const auto hook : hooks) {
			hook(owner);
		}
	}

	template <class Result, class Who, class... Arguments>
	void add(std::string_view request, Result (*answer)(Who& who, Arguments...))
	{
		add(request, sizeof...(Arguments), [answer](Session& session, const engine::Value& arguments) -> Reply {
			constexpr auto places = std::index_sequence_for<Arguments...>();
			if constexpr (std::is_same_v<Who, Session>) {
				return call(answer, session, arguments, places);
			} else {
				return session.player ? call(answer, *session.player, arguments, places) : EMError::ACCOUNT_ERROR;
			}
		});
	}
	void add(std::string_view request, std::size_t arguments, Answer answer);

	template <class Result, class Who, class... Arguments, std::size_t... place>
	static Reply call(Result (*answer)(Who&, Arguments...), Who& who, [[maybe_unused]] const engine::Value& arguments,
	                  std::index_sequence<place...>)
	{
		if constexpr (std::is_void_v<Result>) {
			answer(who, argument(arguments[place + 1], Arguments())...);
			return {};
		} else {
			return answer(who, argument(arguments[place + 1], Arguments())...);
		}
	}
	static int argument(const engine::Value& value, int);
	static std::int64_t argument(const engine::Value& value, std::int64_t) { return value.integer(); }
	static bool argument(const engine::Value& value, bool) { return value.flag(); }
	static double argument(const engine::Value& value, double) { return value.number(); }
	static std::string argument(const engine::Value& value, std::string) { return value.text(); }
	static engine::Value argument(const engine::Value& value, engine::Value) { return value; }

	std::map<int, Answer> answers;
	Hooks<Player> greetings;
	Hooks<Player> playerDays;
	Hooks<World> seconds;
	Hooks<Player> playerSeconds;
	Hooks<World> days;
	Hooks<Server> openings;
	Hooks<Server> serverSeconds;
};

// Declare one constant of this type for each feature. It adds the feature's answers to every server.
struct Feature {
	using Adds = void (*)(Answers& answer);

	explicit Feature(Adds adds) { all().push_back(adds); }
	static std::vector<Adds>& all();
};

} // namespace practice
