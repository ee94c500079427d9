/*
 * Checks how values turn into JSON and AMF3 and back, and how a byte buffer moves its position as
 * it is read and written. Tables of inputs and expected results run through the readers and
 * writers in loops, so a new case is often just one more row. A reader that refuses its input
 * gives a result that tests false. AMF3 messages are spelled out byte by byte, because a reader
 * and a writer with the same mistake would still agree with each other.
 */
#include "engine/Amf3.h"
#include "engine/Bytes.h"
#include "engine/Json.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

TEST(Json, ReadsDesignTables)
{
	const auto value = readJson("\xEF\xBB\xBF"
	                            R"({"rows": [{"id": 7, "name": "关\u7fbd", "rate": 0.25, "boss": true, "drop": null},
	                                        [1, null, -3e2]], "empty": {}})");
	ASSERT_TRUE(value);
	const Value& row = (*value)["rows"][1];
	EXPECT_EQ(row["id"], 7);
	EXPECT_EQ(row["name"], "关羽");
	EXPECT_EQ(row["rate"], 0.25);
	EXPECT_EQ(row["boss"], true);
	// The row has five members, but the null one leaves no field behind.
	EXPECT_EQ(row.fields().size(), 4u);
	EXPECT_TRUE(sameContent((*value)["rows"][2], Value::list({1, {}, -300})));
	EXPECT_EQ((*value)["empty"].kind(), Value::Kind::Table);
	EXPECT_EQ(*readJson(R"( "alone" )"), "alone");
	EXPECT_EQ(*readJson("true\n\n\n\n"), true);
	// Of two members with the same name the later one wins, so b is 3.
	EXPECT_TRUE(sameContent(*readJson(R"({"b": 1, "a": 2, "b": 3})"), Value::record({{"a", 2}, {"b", 3}})));
}

TEST(Json, ReportsErrorsWithTheirLine)
{
	// The line is where the mistake shows: a text without an end counts for the line it starts on,
	// a second value for its own line. Nesting 5000 deep is refused even if every bracket is
	// closed, and so is a number too large for a double.
	const std::pair<std::string, std::string> cases[] = {
	    {"", "line 1: "},
	    {"{\"a\": 1,\n\"b\" 2}", "line 2: "},
	    {"[1,\n2,\n3", "line 3: "},
	    {"{\"a\": 1,\n\"b\": \"no end,\n\"c\": 2,\n\"d\": 3}", "line 2: "},
	    {"[\n\n\"\xE5\x85\"]", "line 3: "},
	    {"[1]\n[2]", "line 2: "},
	    {"[1,\nnul]", "line 2: "},
	    {"[01]", "line 1: "},
	    {"1, 2", "line 1: "},
	    {"[1], [2]", "line 1: "},
	    {"1][2", "line 1: "},
	    {"false8", "line 1: "},
	    {"[1e999]", "line 1: "},
	    {std::string(5000, '['), "line 1: "},
	    {std::string(5000, '[') + std::string(5000, ']'), "line 1: "},
	};
	for (const auto& [text, start] : cases) {
		std::string mistake;
		EXPECT_FALSE(readJson(text, &mistake)) << text;
		EXPECT_TRUE(mistake.starts_with(start) && mistake.size() > start.size()) << text << " gave " << mistake;
	}
}

TEST(Json, WritesValidText)
{
	// Names come out sorted, whole numbers without a fraction up to 1e15 at least, and 0.1 + 0.2
	// with the 17 digits needed to read back the same double. JSON has no NaN and no byte strings,
	// so they become null and a list of numbers. A cut off UTF-8 character becomes U+FFFD.
	const std::pair<Value, const char*> cases[] = {
	    {{}, "null"},
	    {Value::record({{"b", 1.0}, {"a", -0.5}}), R"({"a":-0.5,"b":1})"},
	    {Value::list({true, {}, 0.1 + 0.2, 1e15, 1e300}), "[true,null,0.30000000000000004,1000000000000000,1e+300]"},
	    {Bytes{std::string("\0\xFF", 2)}, "[0,255]"},
	    {"line\n\"quoted\" \\ 关\xE5", "\"line\\u000a\\\"quoted\\\" \\\\ 关\uFFFD\""},
	    {Value::list(), "[]"},
	    {std::nan(""), "null"},
	};
	for (const auto& [value, text] : cases) {
		EXPECT_EQ(writeJson(value), text);
		EXPECT_TRUE(readJson(text));
	}
	// A list that also has a named field is written as an object, with the position 1 as the name
	// "1".
	Value both = Value::list({"first"});
	both.set("name", 1);
	EXPECT_EQ(writeJson(both), R"({"1":"first","name":1})");

	// The list contains itself, so the writer must stop somewhere and still leave valid text.
	Value endless = Value::list();
	endless.append(endless);
	EXPECT_TRUE(readJson(writeJson(endless)));
	// Clearing position 1 ends the cycle, so the list no longer holds itself.
	endless.set(1, {});
}

TEST(ByteBuffer, ReadsAndWritesBigEndianNumbers)
{
	ByteBuffer buffer;
	buffer.writeInt32(-2);
	buffer.writeInt16(-32768);
	buffer.writeByte(255);
	buffer.write("abc");
	// The length is given because the text contains a zero byte. "abc" is a literal of its own, or
	// its letters would be read as further hex digits of \xFF.
	EXPECT_EQ(buffer.content(), std::string("\xFF\xFF\xFF\xFE\x80\0\xFF"
	                                        "abc",
	                                        10));
	// Positions count from 1, so after ten bytes the buffer stands at 11, where nothing is left to
	// read.
	EXPECT_EQ(buffer.position(), 11u);
	EXPECT_FALSE(buffer.readByte());
	EXPECT_TRUE(buffer.moveTo(1));
	EXPECT_EQ(buffer.readInt32(), -2);
	EXPECT_EQ(buffer.readInt16(), -32768);
	EXPECT_EQ(buffer.readByte(), 255);
	// Seven bytes are read and three are left. Reads that want four fail and leave the position at
	// 8, as do the moves to 0 and 12.
	EXPECT_FALSE(buffer.readInt32());
	EXPECT_FALSE(buffer.read(4));
	EXPECT_EQ(buffer.bytesLeft(), 3u);
	EXPECT_FALSE(buffer.moveTo(0));
	EXPECT_FALSE(buffer.moveTo(12));
	EXPECT_EQ(buffer.position(), 8u);

	// This removes the seven bytes already read and leaves "abc". After "ab" is read, writing
	// starts at the position and not at the end, so C replaces c.
	buffer.dropRead();
	EXPECT_EQ(buffer.read(2), "ab");
	buffer.write("CDE");
	EXPECT_EQ(buffer.content(), "abCDE");
}

namespace {

std::string wire(std::initializer_list<int> bytes)
{
	return std::string(bytes.begin(), bytes.end());
}

} // namespace

TEST(Amf3, WritesValuesAndReadsThemBack)
{
	// Integers have up to 29 bits, seven per byte and eight in the fourth: 128 is 0x81 0, and 1 <<
	// 28 no longer fits and becomes a double. Lengths are doubled plus one, so "ab" has 5. An even
	// number refers back to an earlier text: the second "ab" is 6 0, and so is the value "id"
	// after the field name "id".
	const std::pair<Value, std::string> cases[] = {
	    {{}, wire({1})},
	    {false, wire({2})},
	    {true, wire({3})},
	    {127, wire({4, 0x7F})},
	    {128, wire({4, 0x81, 0})},
	    {16384, wire({4, 0x81, 0x80, 0})},
	    {2097152, wire({4, 0x80, 0xC0, 0x80, 0})},
	    {-1, wire({4, 0xFF, 0xFF, 0xFF, 0xFF})},
	    {(1 << 28) - 1, wire({4, 0xBF, 0xFF, 0xFF, 0xFF})},
	    {1 << 28, wire({5, 0x41, 0xB0, 0, 0, 0, 0, 0, 0})},
	    {0.5, wire({5, 0x3F, 0xE0, 0, 0, 0, 0, 0, 0})},
	    {"ab", wire({6, 5, 'a', 'b'})},
	    {Bytes{"ab"}, wire({12, 5, 'a', 'b'})},
	    {Value::list({203, Value::list({"ab", {}, "ab", ""})}),
	     wire({9, 5, 1, 4, 0x81, 0x4B, 9, 9, 1, 6, 5, 'a', 'b', 1, 6, 0, 6, 1})},
	    {Value::record({{"id", 1}, {"ok", "id"}}), wire({10, 11, 1, 5, 'i', 'd', 4, 1, 5, 'o', 'k', 6, 0, 1})},
	};
	for (const auto& [value, bytes] : cases) {
		EXPECT_EQ(writeAmf3(value), bytes) << value;
		const auto back = readAmf3(bytes);
		ASSERT_TRUE(back) << value;
		EXPECT_TRUE(sameContent(*back, value)) << value << " came back as " << *back;
		EXPECT_EQ(back->kind(), value.kind());
	}
}

TEST(Amf3, ReadsAllTypes)
{
	// In 0x1B the bits say that object and class follow in full, that there is one fixed field,
	// and that named ones come after it. In the last case the key 7 becomes the text "7" and the
	// entry with a null key is dropped.
	const std::pair<std::string, Value> cases[] = {
	    {wire({0}), {}},
	    {wire({8, 1, 0x40, 0x8F, 0x40, 0, 0, 0, 0, 0}), 1000},
	    {wire({7, 5, '<', '>'}), "<>"},
	    {wire({11, 5, '<', '>'}), "<>"},
	    // Two records of one class, of which the first has an additional field and is repeated at the end.
	    {wire({9, 7, 1, 10, 0x1B, 3, 'C', 3, 'a', 4, 1, 3, 'b', 4, 2, 1, 10, 1, 4, 3, 1, 10, 2}),
	     Value::list(
	         {Value::record({{"a", 1}, {"b", 2}}), Value::record({{"a", 3}}), Value::record({{"a", 1}, {"b", 2}})})},
	    {wire({13, 5, 0, 0xFF, 0xFF, 0xFF, 0xFE, 0, 0, 0, 1}), Value::list({-2, 1})},
	    {wire({14, 3, 0, 0xFF, 0xFF, 0xFF, 0xFE}), Value::list({4294967294.0})},
	    {wire({15, 3, 0, 0x3F, 0xE0, 0, 0, 0, 0, 0, 0}), Value::list({0.5})},
	    {wire({16, 3, 0, 3, 'C', 4, 1}), Value::list({1})},
	    {wire({17, 7, 0, 6, 3, 'a', 4, 1, 4, 7, 3, 1, 4, 9}), Value::record({{"a", 1}, {"7", true}})},
	};
	for (const auto& [bytes, value] : cases) {
		const auto read = readAmf3(bytes);
		ASSERT_TRUE(read) << value;
		EXPECT_TRUE(sameContent(*read, value)) << *read << " in place of " << value;
		// An incomplete message is refused.
		for (std::size_t length = 0; length < bytes.size(); ++length) {
			EXPECT_FALSE(readAmf3(std::string_view(bytes).substr(0, length)));
		}
	}
	Value both = Value::list({1, "two"});
	both.set("name", Value::list());
	EXPECT_TRUE(sameContent(*readAmf3(writeAmf3(both)), both));
	// Objects are numbered as they begin: the outer list is 0 and the empty one 1, so 9 2 means
	// the empty list again.
	const auto shared = readAmf3(wire({9, 5, 1, 9, 1, 1, 9, 2}));
	EXPECT_EQ((*shared)[1], (*shared)[2]);
	// Bytes are numbered with the objects and not with the texts, so 12 2 is object 1 while "c" is
	// text 0.
	const auto repeated = readAmf3(wire({9, 9, 1, 12, 5, 'a', 'b', 12, 2, 6, 3, 'c', 6, 0}));
	EXPECT_TRUE(sameContent(*repeated, Value::list({Bytes{"ab"}, Bytes{"ab"}, "c", "c"})));
}

TEST(Amf3, RefusesMalformedMessages)
{
	// The lists are opened and never filled. The reader has to refuse them without running out of
	// stack.
	std::string deep;
	for (int i = 0; i < 100000; ++i) {
		deep += wire({9, 3, 1});
	}
	const std::string cases[] = {
	    "",
	    wire({18}),
	    wire({6, 0}),                                // a reference to an unknown text
	    wire({9, 3, 1, 9, 0}),                       // a list inside itself
	    wire({10, 4}),                               // a reference to an unknown object
	    wire({10, 1}),                               // a reference to an unknown class
	    wire({10, 7, 3, 'C', 1}),                    // a class with a custom format
	    wire({12, 0xFF, 0xFF, 0xFF, 0xFF, 'a'}),     // lengths beyond the end
	    wire({9, 0xFF, 0xFF, 0xFF, 0xFF, 1}),        //
	    wire({10, 0xFF, 0xFF, 0xFF, 0xFF, 1}),       //
	    wire({15, 0xFF, 0xFF, 0xFF, 0xFF, 0, 1, 2}), //
	    deep,
	};
	for (const std::string& bytes : cases) {
		EXPECT_FALSE(readAmf3(bytes)) << testing::PrintToString(bytes.substr(0, 20));
	}
}

TEST(Amf3, LimitsTheSizeAndDepthOfRepeatedValues)
{
	// Writes the length in two bytes: 100 items give 201, which is 0x81 0x49. This holds for
	// counts below 8192.
	const auto list = [](int count) { return wire({9, 0x80 | count >> 6, (2 * count + 1) & 0x7F, 1}); };
	// The text is sent once and then referred to with two bytes each time, so 1000 times make 65
	// MB out of some 68 KB.
	const auto repeated = [&](int times) {
		std::string bytes = list(times) + writeAmf3(std::string(65536, 'x'));
		while (--times > 0) {
			bytes += wire({6, 0});
		}
		return bytes;
	};
	// Each list contains the previous one twice.
	const auto doubled = [&](int times) {
		// Object 0 is the outer list and object 1 the empty one, so 9 2 * i means the list before.
		// With 60 lists the last one would hold 2^59 copies of the empty list if written out.
		std::string bytes = list(times) + list(0);
		for (int i = 1; i < times; ++i) {
			bytes += list(2) + wire({9, 2 * i, 9, 2 * i});
		}
		return bytes;
	};
	// A list with the same long vector of numbers many times.
	const auto vectors = [&](int times) {
		// The length bytes 0x84 0x80 1 are 65537, thus 32768 numbers of four bytes.
		std::string bytes = list(times) + wire({13, 0x84, 0x80, 1, 0}) + std::string(4 << 15, '\0');
		while (--times > 0) {
			bytes += wire({13, 2});
		}
		return bytes;
	};
	EXPECT_EQ(readAmf3(vectors(10)).value_or(Value())[10].size(), 1u << 15);
	EXPECT_FALSE(readAmf3(vectors(1000)));

	EXPECT_EQ(readAmf3(repeated(100)).value_or(Value())[100].text().size(), 65536u);
	EXPECT_FALSE(readAmf3(repeated(1000)));
	EXPECT_EQ(readAmf3(doubled(10)).value_or(Value()).size(), 10u);
	EXPECT_FALSE(readAmf3(doubled(60)));

	// Each list contains the previous one.
	const auto chained = [&](int times) {
		// The bytes themselves never nest deeper than two lists. The depth arises from the
		// references, so it must be counted in the values.
		std::string bytes = list(times) + list(0);
		for (int i = 1; i < times; ++i) {
			bytes += list(1) + wire({9, 0x80 | i >> 6, 2 * i & 0x7F});
		}
		return bytes;
	};
	EXPECT_TRUE(readAmf3(chained(100)));
	EXPECT_FALSE(readAmf3(chained(110)));
}
