/*
 * Pins down how engine values turn into JSON text and back, how a byte buffer is read and written
 * through one cursor, and how a byte string is cut into records of equal length. The tests share
 * no state, and each builds its input from literals. Buffer positions, list indexes and record
 * numbers count from 1, offsets inside a record from 0.
 */
#include "engine/Bytes.h"
#include "engine/Json.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

TEST(Json, ReadsWhatTheDesignTablesHold)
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
	// Of the five names only four stay, as a null isn't kept as a field. In the list below it
	// keeps its place.
	EXPECT_EQ(row.fields().size(), 4u);
	EXPECT_TRUE(sameContent((*value)["rows"][2], Value::list({1, {}, -300})));
	EXPECT_EQ((*value)["empty"].kind(), Value::Kind::Table);
	EXPECT_EQ(*readJson(R"( "alone" )"), "alone");
	EXPECT_TRUE(sameContent(*readJson(R"({"b": 1, "a": 2, "b": 3})"), Value::record({{"a", 2}, {"b", 3}})));
}

TEST(Json, TellsWhatIsWrongAndInWhichLine)
{
	const std::pair<std::string, std::string> cases[] = {
	    {"", "line 1: "},
	    {"{\"a\": 1,\n\"b\" 2}", "line 2: "},
	    {"[1,\n2,\n3", "line 3: "},
	    {"{\"a\": 1,\n\"b\": \"no end,\n\"c\": 2,\n\"d\": 3}", "line 2: "},
	    {"[\n\n\"\xE5\x85\"]", "line 3: "},
	    {"[1]\n[2]", "line 2: "},
	    {"[1,\nnul]", "line 2: "},
	    {"[01]", "line 1: "},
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

TEST(Json, WritesWhatAnyReaderTakes)
{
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
	Value both = Value::list({"first"});
	both.set("name", 1);
	EXPECT_EQ(writeJson(both), R"({"1":"first","name":1})");

	Value endless = Value::list();
	// The list becomes its own first item, so the writer has to stop by itself and still give
	// complete JSON.
	endless.append(endless);
	EXPECT_TRUE(readJson(writeJson(endless)));
	endless.set(1, {});
}

TEST(ByteBuffer, ReadsAndWritesBigEndianAndNothingPastTheEnd)
{
	ByteBuffer buffer;
	buffer.writeInt32(-2);
	buffer.writeInt16(-32768);
	buffer.writeByte(255);
	buffer.write("abc");
	// The length is given because the text holds a zero byte, and "abc" stands apart because \xFF
	// would take its letters as further hex digits.
	EXPECT_EQ(buffer.content(), std::string("\xFF\xFF\xFF\xFE\x80\0\xFF"
	                                        "abc",
	                                        10));
	EXPECT_EQ(buffer.position(), 11u);
	EXPECT_FALSE(buffer.readByte());
	EXPECT_TRUE(buffer.moveTo(1));
	EXPECT_EQ(buffer.readInt32(), -2);
	EXPECT_EQ(buffer.readInt16(), -32768);
	EXPECT_EQ(buffer.readByte(), 255);
	// Three bytes are left, and a failed read of four doesn't move the cursor from 8.
	EXPECT_FALSE(buffer.readInt32());
	EXPECT_FALSE(buffer.read(4));
	EXPECT_EQ(buffer.bytesLeft(), 3u);
	EXPECT_FALSE(buffer.moveTo(0));
	EXPECT_FALSE(buffer.moveTo(12));
	EXPECT_EQ(buffer.position(), 8u);

	buffer.dropRead();
	EXPECT_EQ(buffer.read(2), "ab");
	// The cursor stands on the c, so writing replaces it and then extends the content.
	buffer.write("CDE");
	EXPECT_EQ(buffer.content(), "abCDE");
}

TEST(PackedRecords, WalksWholeRecordsOnly)
{
	// Eight bytes make two records of three; the rest, 03 00, is too short for a third.
	const Value gems = Bytes{std::string("\x01\x00\x05\x02\xFF\xFF\x03\x00", 8)};
	std::vector<std::vector<int>> seen;
	for (const PackedRecord& gem : PackedRecords(gems, 3)) {
		// A record of three bytes has no room for an int32, which therefore reads as 0.
		seen.push_back({gem.number(), gem.byte(0), gem.int16(1), gem.int32(0)});
	}
	EXPECT_EQ(seen, (std::vector<std::vector<int>>{{1, 1, 5, 0}, {2, 2, -1, 0}}));
	EXPECT_EQ(PackedRecords(gems, 3, 1).size(), 1);
	EXPECT_EQ(PackedRecords(gems, 3)[3].byte(0), 0);
	EXPECT_EQ(PackedRecords({}, 3).size(), 0);
}

TEST(PackedRecords, APushedRecordStaysInItsPlace)
{
	PackedRecords gems("aaabbb", 3, 5);
	EXPECT_TRUE(gems.overwrite(2, "XY", 1));
	EXPECT_TRUE(gems.overwrite(4, "ddd"));
	// Record 4 starts at the tenth byte, so the unwritten record 3 is filled with zeros.
	const std::string expected("aaabXY\0\0\0ddd", 12);
	EXPECT_EQ(gems.bytes(), Bytes{expected});
	// Cut to 32 bits, the last number would become 1, a valid record.
	for (const std::int64_t outside :
	     {std::int64_t{-1}, std::int64_t{0}, std::int64_t{6}, (std::int64_t{1} << 32) + 1}) {
		EXPECT_FALSE(gems.overwrite(outside, "xxx"));
	}
	EXPECT_FALSE(gems.overwrite(1, "long"));
	EXPECT_FALSE(gems.overwrite(1, "xx", 2));
	EXPECT_EQ(gems.bytes(), Bytes{expected});
	EXPECT_EQ(gems.bytes().kind(), Value::Kind::Bytes);
}
