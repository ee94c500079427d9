#pragma once

#include "kq/interact/TimedBattles.h"
#include "practice/answers/Activities.h"
#include "tests/Play.h"

#include "engine/Clock.h"

// The wars of the guilds open their squares at 20:50 on one day of the week (0 is Sunday), and are over on the next
// day. If the clock was wrong, a war that it has opened is dropped, and the next one takes place. Needs a player in the
// city. The war is named by its button there (EMFunction).
inline void expectWeeklyWar(Play& game, const practice::World& world, int weekday, int em_function,
                            bool (*isOn)(const practice::World& world))
{
	engine::Clock& clock = engine::deviceClock();
	engine::Calendar time = clock.calendar(clock.now());
	time.day += (weekday - time.weekday + 7) % 7 + 7;
	time.hour = 20;
	time.minute = 49;
	time.second = 0;
	clock.set(static_cast<double>(clock.seconds(time)));
	game.server.of<practice::Calendar>().isFollowed = true;
	game.pass(50);
	EXPECT_FALSE(isOn(world));
	game.pass(20);
	EXPECT_TRUE(isOn(world));
	EXPECT_TRUE(TimedBattles::getInstance().find(em_function)->isOn());

	time.day += 1;
	const auto nextDay = static_cast<double>(clock.seconds(time));
	clock.set(nextDay);
	game.pass(2);
	EXPECT_FALSE(isOn(world));

	time.day += 6;
	time.minute = 51;
	constexpr int day = 24 * 60 * 60;
	const auto nextWar = static_cast<double>(clock.seconds(time));
	for (const auto& [now, isWar] :
	     {std::pair(nextWar, true), {nextDay, false}, {nextWar, true}, {nextWar + day, false}}) {
		clock.set(now);
		game.pass(2);
		EXPECT_EQ(isOn(world), isWar);
	}
}
