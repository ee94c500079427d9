/*
 * Checks the values that scripts and data files exchange, and the functions that turn numbers and
 * text into what is displayed. Tables are shared between copies of a value and count from 1, and
 * reading what isn't there gives none instead of an error.
 */
#include "engine/Value.h"

#include "engine/Json.h"
#include "engine/Text.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Value, DistinguishesNoneFromZeroEmptyAndFalse)
{
	const Value none;
	EXPECT_TRUE(none.isNone());
	for (const Value& there : {Value(0), Value(""), Value(false)}) {
		EXPECT_FALSE(there.isNone());
		EXPECT_NE(there, none);
	}
	EXPECT_NE(Value(0), Value(""));
	EXPECT_NE(Value(0), Value(false));
	EXPECT_EQ(Value(7), Value(7.0));
	EXPECT_NE(Value(7), Value("7"));
	EXPECT_EQ(Value("ab"), Value(Bytes{"ab"}));
	// Unlike in C++, zero counts as true.
	EXPECT_TRUE(Value(0));
	EXPECT_FALSE(Value(false));
}

TEST(Value, SharesTablesAndReadsThemSafely)
{
	const Value list = Value::list({1, "two", Value::record({{"three", 3}})});
	EXPECT_EQ(list[1], 1);
	EXPECT_EQ(list[3]["three"], 3);
	EXPECT_TRUE(list[0].isNone());
	EXPECT_TRUE(list[4]["five"][6].isNone());

	// Both names refer to one table, so changes through `same` show in `list` although that is
	// const.
	Value same = list;
	same.set(5, "gap");
	EXPECT_EQ(list.size(), 5u);
	EXPECT_TRUE(list[4].isNone());
	// Setting none removes the entry. The size falls from 5 to 3, because the gap at 4 no longer
	// counts either.
	same.set(5, {});
	EXPECT_EQ(list.size(), 3u);
	// A position this far away is ignored instead of filling up the space before it.
	same.set(std::int64_t{1} << 40, "nonsense");
	EXPECT_EQ(list.size(), 3u);

	const Value copy = deepCopy(list);
	// Tables are equal only if they are the same table; sameContent() compares what is in them.
	EXPECT_NE(copy, list);
	EXPECT_TRUE(sameContent(copy, list));
}

TEST(Value, RowsOfOneFileChangeIndependently)
{
	// Rows with the same fields share the list of names.
	Value rows = *readJson(R"([{"a": 1, "b": 2}, {"b": 3, "a": 4}, {"a": 5, "b": null}, {"a": 6, "b": 7}])");
	Value first = rows[1];
	// The new field must appear in this row only, not in the others with the same names.
	first.set("c", 8);
	first.set("a", {});
	Value last = rows[4];
	last.set("b", 9);
	// A null in the file is the same as a missing field, so the third row has only "a".
	const Value expected = Value::list({Value::record({{"b", 2}, {"c", 8}}), Value::record({{"a", 4}, {"b", 3}}),
	                                    Value::record({{"a", 5}}), Value::record({{"a", 6}, {"b", 9}})});
	EXPECT_TRUE(sameContent(rows, expected)) << rows;
}

TEST(Text, FormatsNumbersForDisplay)
{
	// Fourteen significant digits hide the rounding error of 0.1 + 0.2, and zero loses its sign.
	const std::pair<double, const char*> cases[] = {{5, "5"},           {-0.0, "0"},  {1234567890123, "1234567890123"},
	                                                {0.1 + 0.2, "0.3"}, {2.5, "2.5"}, {1.0 / 3, "0.33333333333333"}};
	for (const auto& [number, text] : cases) {
		EXPECT_EQ(numberText(number), text);
	}
}

TEST(Text, CountsCharactersEvenInInvalidText)
{
	EXPECT_EQ(characterCount("关羽ab"), 4u);
	EXPECT_EQ(firstCharacters("关羽张飞", 2), "关羽");
	// Bytes that form no valid character count one by one: here a character without its last byte,
	// below a first byte that UTF-8 doesn't allow.
	EXPECT_EQ(characterCount("\xE5\x85"), 2u);
	EXPECT_EQ(characterCount("\xF5\x80\x80"), 3u);
	// Empty parts are kept, also the one after the last comma.
	EXPECT_EQ(split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
}
