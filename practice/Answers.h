#pragma once

#include "engine/Value.h"
#include "practice/Line.h"
#include "practice/Player.h"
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

// What becomes of a request: the EMError code of a refusal, or success and its values by their names.
class Reply {
public:
	Reply(int refusal) : code(refusal) {}
	Reply(std::initializer_list<engine::Value::Field> values = {}) : values(engine::Value::record(values)) {}

	int code = EMError::SUCCESS;
	engine::Value values;
};

// How the server answers each request. Every feature adds what it knows, in a file of its own:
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
// That is all: what changes of the player is pushed before the reply, and what nobody answers is refused. An answer
// takes the arguments of its request, as many as it needs. Who may not be in the game yet is a Line instead of a
// Player.
class Answers {
public:
	using Answer = std::function<Reply(Line& line, const engine::Value& arguments)>;

	// Of all features.
	Answers();

	template <class Lambda>
	void operator()(std::string_view request, Lambda answer)
	{
		add(request, +answer);
	}
	// Told to everybody right after they have come in.
	void greeting(void (*greeting)(Player& player)) { greetings.push_back(greeting); }

	// None when no feature knows one.
	const Answer* to(const Message& request) const;
	void greet(Player& player) const;

private:
	template <class Result, class Who, class... Arguments>
	void add(std::string_view request, Result (*answer)(Who& who, Arguments...))
	{
		add(request, sizeof...(Arguments), [answer](Line& line, const engine::Value& arguments) -> Reply {
			constexpr auto places = std::index_sequence_for<Arguments...>();
			if constexpr (std::is_same_v<Who, Line>) {
				return call(answer, line, arguments, places);
			} else {
				return line.player ? call(answer, *line.player, arguments, places) : EMError::ACCOUNT_ERROR;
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
};

// Wherever one stands in this room, every server knows it.
struct Feature {
	using Adds = void (*)(Answers& answer);

	explicit Feature(Adds adds) { all().push_back(adds); }
	static std::vector<Adds>& all();
};

} // namespace practice
