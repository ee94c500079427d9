#pragma once

#include "engine/Value.h"
#include "practice/Player.h"
#include "practice/Session.h"
#include "vtk/client/Message.h"
#include "vtk/em/EMError.h"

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
// To remember something about a player, add a member: in schema/player.list if the client receives it, otherwise in
// PlayerRecord.
class Answers {
public:
	using Answer = std::function<Reply(Session& session, const engine::Value& arguments)>;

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

	// nullptr if no feature answers the request.
	const Answer* to(const Message& request) const;
	void greet(Player& player) const;
	void open(Server& server) const;

private:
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
	static bool argument(const engine::Value& value, bool) { return value.flag(); }
	static double argument(const engine::Value& value, double) { return value.number(); }
	static std::string argument(const engine::Value& value, std::string) { return value.text(); }
	static engine::Value argument(const engine::Value& value, engine::Value) { return value; }

	std::map<int, Answer> answers;
	std::vector<void (*)(Player&)> greetings;
	std::vector<void (*)(Server&)> openings;
};

// Declare one constant of this type for each feature. It adds the feature's answers to every server.
struct Feature {
	using Adds = void (*)(Answers& answer);

	explicit Feature(Adds adds) { all().push_back(adds); }
	static std::vector<Adds>& all();
};

} // namespace practice
