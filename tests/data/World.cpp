/*
 * Checks how plain structs are turned into stored Values and back, and how a feature's hooks
 * follow the time of a world. The structs below have members of many kinds for the first part. For
 * the second, the feature diary writes into a Diary that each world keeps for itself, while
 * running.frame and setAhead move the time that sets off its hooks.
 */
#include "vtk/packed/Gem.h"
#include "vtk/packed/Item.h"

#include "engine/Clock.h"
#include "engine/Engine.h"
#include "practice/Answers.h"
#include "practice/Server.h"

#include <gtest/gtest.h>

#include <optional>
#include <set>

using namespace practice;
using engine::Value;

namespace {

enum class Colour { Red, Blue };

struct Report {
	int by = 0;
	std::int64_t at = 0;
	std::optional<double> share;
};

struct Everything {
	bool flag = false;
	std::string text;
	Colour colour = Colour::Red;
	std::vector<Report> reports;
	std::map<int, Report> byId;
	std::set<std::string> names;
	// The defaults differ from each other, so a test can see which of them survive when fewer
	// numbers were stored.
	std::array<int, 3> three = {1, 2, 3};
	Numbered<packed::Gem> gems;
	packed::Item item;
	Value any;
};

// An older version of the struct above.
struct Less {
	std::string gone = "gone";
	std::string text;
	int colour = 1;
	std::array<int, 2> three = {7, 8};
};

// What the hooks of a feature have done.
struct Diary {
	int begun = 0;
	int seconds = 0;
	std::vector<std::string> days;

	// Notes how many players are there when the diary begins, which shows that it begins after
	// they have been added.
	void begin(World& world) { begun = static_cast<int>(world.players().size()); }
};
struct Today {
	int done = 5;
};

const Feature diary([](Answers& answer) {
	answer.eachSecond([](World& world) { ++world.of<Diary>().seconds; });
	// Sees the players before the hook below resets them, so it notes what they did on the day
	// that ends. The world must have a player by then.
	answer.eachDay([](World& world) {
		world.of<Diary>().days.push_back(std::to_string(world.players().front()->of<Today>().done));
	});
	answer.eachDay([](Player& player) { player.of<Today>().done = 0; });
});

} // namespace

TEST(Stored, KeepsWhatPlainStructsHold)
{
	const Everything all = {.flag = true,
	                        .text = "长坂坡",
	                        .colour = Colour::Blue,
	                        .reports = {{7, 2000000000000, 0.5}, {8}},
	                        .byId = {{3, {.by = 4}}},
	                        .names = {"a", "b"},
	                        .three = {4, 5, 6},
	                        .gems = {{1, 20}, {}},
	                        .item = {.em_properties = EMProperties::COIN, .count = 70000},
	                        .any = Value::record({{"city", 3}})};
	const Value stored = toStored(all);
	EXPECT_EQ(stored.fields().size(), 10u);
	// Lists in a Value count from 1, so this is the report that back holds at index 0. Its time
	// doesn't fit into 32 bits.
	EXPECT_EQ(stored["reports"][1]["at"], 2000000000000);
	const auto back = fromStored<Everything>(stored);
	// Everything has no comparison of its own, so its stored forms are compared.
	EXPECT_TRUE(sameContent(toStored(back), stored)) << toStored(back);
	EXPECT_EQ(back.item, all.item);
	EXPECT_EQ(back.reports[0].share, 0.5);
	EXPECT_EQ(back.reports[1].share, std::nullopt);
}

TEST(Stored, LaterVersionsOfAStructReadTheMembersThatTheyStillHave)
{
	// Colour 1 is read as Blue, and the two stored numbers replace only the first two of three,
	// which leaves {7, 8, 3}. The member "gone" is ignored, and flag keeps its default.
	const auto read = fromStored<Everything>(toStored(Less{.text = "old", .colour = 1}));
	EXPECT_EQ(read.text, "old");
	EXPECT_EQ(read.colour, Colour::Blue);
	EXPECT_EQ(read.three, (std::array{7, 8, 3}));
	EXPECT_FALSE(read.flag);
	// A member that has become something else begins anew.
	EXPECT_TRUE(fromStored<Everything>(Value::record({{"reports", "none"}, {"flag", 1}})).reports.empty());
}

TEST(World, FeaturesFollowItsDaysAndSeconds)
{
	engine::Engine running{{.application = "app"}};
	Server server;
	World& world = server.world(127);
	const Account account{.name = "lv10"};
	Player& player = server.players.create(account, 127, "周瑜", 1);
	ASSERT_EQ(&player.world, &world);

	// All that follows happens within one second of the clock.
	for (const auto second = server.now(); server.now() == second;) {
		running.frame(0.01);
	}
	Diary& diary = world.of<Diary>();
	EXPECT_EQ(diary.begun, world.players().size());
	const int seconds = diary.seconds;
	// A second has only just begun, so 0.1 more doesn't reach the next.
	running.frame(0.1);
	EXPECT_EQ(diary.seconds, seconds);

	// Time that has been missed: one second, but each day.
	player.congratulateNum = 7;
	server.setAhead(3 * 24 * 60 * 60);
	running.frame(0.1);
	EXPECT_EQ(diary.seconds, seconds + 1);
	// The first day ends with the initial 5. Each later one finds the 0 that the reset before it
	// has left.
	EXPECT_EQ(diary.days, (std::vector<std::string>{"5", "0", "0"}));
	EXPECT_EQ(player.congratulateNum, 0);
	running.frame(1);
	EXPECT_EQ(diary.days.size(), 3u);
	EXPECT_NE(&server.world(101).of<Diary>(), &diary);
}

TEST(World, TwoFeaturesCannotKeepTheSameName)
{
	struct Today {};
	engine::Engine running{{.application = "app"}};
	Server server;
	server.of<::Today>();
	// Both types are called Today, but this one is local to the test. The name is taken, so asking
	// for it must throw.
	EXPECT_THROW(server.of<Today>(), std::logic_error);
}
