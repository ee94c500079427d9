/*
 * Checks how record objects are built from a dictionary of values, from another object and from
 * packed bytes. Each test constructs an object and reads it back through fields, getters or a
 * Value, including the class name it reports. The tests share no state.
 */
#include "engine/Value.h"
#include "kq/dp/SearchTeamVO.h"
#include "kq/vo/ElfInfoVO.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/dp/User.h"
#include "vtk/vo/CopyActivityDataVO.h"

#include <gtest/gtest.h>

using engine::Bytes;
using engine::Value;

TEST(Records, HaveTheFieldsOfTheirClass)
{
	const User nobody;
	EXPECT_EQ(nobody._class, "com.velmic.vtk.dp.User");
	EXPECT_EQ(nobody.getId(), 0);

	const User user(Value::record({{"id", 7}, {"coin", 0}, {"usedheroFashion", 122}, {"fragments", Bytes{"sent"}}}));
	EXPECT_EQ(user.id, 7);
	EXPECT_EQ(user.getCoin(), 0);
	EXPECT_EQ(user.getUsedheroFashion(), 122);
	// A field missing from the record gets its default, and fragments stays none even though bytes
	// were passed for it.
	EXPECT_EQ(user.money, 0);
	EXPECT_TRUE(user.fragments.isNone());
}

TEST(Records, CanBeCreatedFromEachOther)
{
	const auto user = std::make_shared<User>(Value::record({{"id", 7}, {"name", "关羽"}, {"heroStars", Bytes{"abc"}}}));
	const User copy(user);
	user->set("name", "张飞");
	// The copy has its own name, while a Value made from the shared pointer reads the changed
	// user.
	EXPECT_EQ(copy.name, "关羽");
	EXPECT_EQ(Value(user)["name"], "张飞");

	const PVPRank snapshot(user);
	EXPECT_EQ(snapshot.id, 7);
	EXPECT_EQ(snapshot.heroStars, Bytes{"abc"});
	EXPECT_TRUE(snapshot.user_name.isNone());
	EXPECT_EQ(snapshot._class, "com.velmic.vtk.dp.PVPRank");
}

TEST(Records, HaveTheFieldsOfTheirBaseClass)
{
	const CopyActivityDataVO trial(Value::record({{"publicActivity_id", 30}, {"fight_times", 2}}));
	EXPECT_EQ(trial._class, "com.velmic.vtk.vo.CopyActivityDataVO");
	EXPECT_EQ(trial.getPublicActivity_id(), 30);
	EXPECT_EQ(trial.getFight_times(), 2);

	const ElfInfoVO elf(Value::record({{"win", true}}));
	EXPECT_EQ(elf._class, "com.velmic.vtk.vo.ElfInfoVO");
	EXPECT_TRUE(elf.getWin().flag());
}

TEST(Records, AnExplorationTeamHasAllSlots)
{
	const SearchTeamVO team(Value::record({
	    {"teamIndex", 2},
	    {"battleBeautys", Bytes{"\x03\x05"}},
	    {"battleMainHeroes", Bytes{{"\x01\x02\0\x7A\0\x88\x01", 7}}},
	}));
	EXPECT_EQ(team._class, "com.velmic.vtk.dp.SearchTeamData");
	EXPECT_TRUE(team.id.isNone());
	// Beauties take one byte each, and the list is filled with zeros up to three slots.
	EXPECT_TRUE(sameContent(team.getBattleBeautys(), Value::list({3, 5, 0})));
	// Heroes take two bytes, high byte first: 01 02 gives 258, 00 7A gives 122, 00 88 gives 136.
	// The seventh byte has no partner and is dropped.
	EXPECT_TRUE(sameContent(team.getBattleMainHeroes(), Value::list({258, 122, 136})));
	EXPECT_TRUE(sameContent(team.getBattleAffilicateHeroes(), Value::list({0, 0, 0, 0, 0, 0, 0, 0, 0})));

	Value beauties = team.getBattleBeautys();
	// The getter hands out the list itself, so this write shows in the next call.
	beauties.set(3, 8);
	EXPECT_EQ(team.getBattleBeautys()[3], 8);

	const SearchTeamVO crowded(Value::record({{"battleBeautys", Bytes{"\x01\x02\x03\x04"}}}));
	EXPECT_TRUE(sameContent(crowded.getBattleBeautys(), Value::list({1, 2, 3, 4})));
}
