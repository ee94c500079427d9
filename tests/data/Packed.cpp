/*
 * Checks how records are read from and written to byte strings, and how pushes change such strings
 * inside a User. Numbers have their high byte first, and records have a fixed length and are
 * counted from 1. unpack() and pack() handle whole lists, packed::read() and packed::write()
 * single records, and packed::overwrite() replaces bytes in place. applyPush() picks the field by
 * the name of the push.
 */
#include "vtk/PlayerField.h"
#include "vtk/dp/User.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Charge.h"
#include "vtk/packed/Cimelia.h"
#include "vtk/packed/Gem.h"
#include "vtk/packed/Hero.h"
#include "vtk/packed/HeroId.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Item.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/SlimRoom.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/StyleHero.h"
#include "vtk/packed/Wear.h"
#include "vtk/pub/PubDesign.h"

#include <gtest/gtest.h>

#include <algorithm>

using engine::Bytes;
using engine::Value;

namespace {

Value bytes(std::initializer_list<int> numbers)
{
	// A number above 127 keeps its bits as a char, so 255 becomes the byte FF. Zeros are kept,
	// because the string is built from a range and not from a terminated literal.
	return Bytes{std::string(numbers.begin(), numbers.end())};
}

} // namespace

TEST(Packed, RecordsHaveTheLengthsOfTheProtocol)
{
	using Design = PubDesign;
	const std::pair<int, int> lengths[] = {
	    {packed::Item::length, Design::ITEM_BYTE_LENGTH},
	    {packed::Slot::length, Design::EQUIP_ITEM_BYTE_LENGTH},
	    {packed::Hero::length, Design::HERO_BYTE_LENGTH},
	    {packed::HeroId::length, Design::HERO_ID_BYTE_LENGTH},
	    {packed::HeroStars::length, Design::HERO_STAR_BYTE_LENGTH},
	    {packed::StyleHero::length, Design::HERO_STYLE_PACKAGE_HERO_BYTE_LENGTH},
	    {packed::Wear::length, Design::WEAR_BYTE_LENGTH},
	    {packed::Cimelia::length, Design::CIMELIA_BYTE_LENGTH},
	    {packed::Gem::length, Design::GEM_BYTE_LENGTH},
	    {packed::Beauty::length, Design::BEAUTY_BYTE_LENGTH},
	    {packed::SlimRoom::length, Design::BEAUTY_SLIM_BYTE_LENGTH},
	    {packed::Charge::length, Design::ONE_CHARGE_PRODUCT_RECORD_LENGTH},
	};
	for (const auto& [length, expected] : lengths) {
		EXPECT_EQ(length, expected);
	}
}

TEST(Packed, WholeRecordsAreReadWithTheirNumbers)
{
	// Three whole records of 3 bytes and a rest of 2 bytes, which is dropped. The id is unsigned,
	// as 200 shows, while the count is signed: 255, 255 is -1.
	const Value gems = bytes({200, 0, 5, 0, 0, 0, 2, 255, 255, 3, 0});
	const auto read = unpack<packed::Gem>(gems);
	ASSERT_EQ(read.size(), 3u);
	EXPECT_EQ(read[0], (packed::Gem{.id = 200, .count = 5}));
	// The number of a record takes no part in the comparison: this one has number 3 and still
	// equals a Gem built without it.
	EXPECT_EQ(read[2], (packed::Gem{.id = 2, .count = -1}));
	const auto second = std::ranges::find(read, 2, &packed::Gem::id);
	EXPECT_EQ(second->number, 3) << "the empty record counts";
	EXPECT_EQ(unpack<packed::Gem>(gems, 1).size(), 1u);
	EXPECT_TRUE(unpack<packed::Gem>({}).empty());
	EXPECT_EQ(pack(read), gems.text().substr(0, 9));
}

TEST(Packed, TheFieldsOfAnItemDependOnItsKind)
{
	// The first byte chooses the layout of the rest. For COIN, the bytes 0, 1, 0, 2 are one count:
	// 65536 + 2 = 65538.
	const struct {
		Value bytes;
		packed::Item item;
	} cases[] = {
	    {bytes({1, 0, 1, 0, 2}), {.em_properties = EMProperties::COIN, .count = 65538}},
	    {bytes({6, 1, 0, 0, 0, 0, 7, 0, 8, 41, 1}),
	     {.em_properties = EMProperties::HERO, .id = 256, .quality = 41, .exp = 7, .fragments = 8, .owned = 1}},
	    {bytes({7, 0, 101, 0, 0, 0, 20, 0, 0, 1}),
	     {.em_properties = EMProperties::HERO_FRAGMENT, .id = 101, .owned = 1, .count = 20}},
	    {bytes({8, 200, 10, 4, 2, 0, 0, 1, 2, 3, 4}),
	     {.em_properties = EMProperties::EQUIP,
	      .id = 200,
	      .level = 10,
	      .quality = 4,
	      .advance = 2,
	      .gems = {1, 2, 3, 4}}},
	    {bytes({9, 89, 0, 0, 0, 3, 0, 0, 0, 0, 101}),
	     {.em_properties = EMProperties::PROP, .id = 89, .count = 3, .hero = 101}},
	    {bytes({24, 0, 9, 5, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 6, 255, 254}),
	     {.em_properties = EMProperties::WEAR, .id = 9, .extras = {{{5, 1}, {}, {}, {}, {}, {6, -2}}}}},
	    {bytes({28, 0, 101, 200}), {.em_properties = EMProperties::STYLE_HERO, .id = 101, .count = 200}},
	    {bytes({12}), {.em_properties = EMProperties::FASHION}},
	};
	for (const auto& [bytes, item] : cases) {
		SCOPED_TRACE(item.em_properties);
		std::string whole = bytes.text();
		// Fills up with zeros, since write() must give the full length for every kind, even for
		// FASHION with its single byte.
		whole.resize(packed::Item::length);
		EXPECT_EQ(packed::write(item), whole);
		// The second of two copies is compared, so reading must advance by the full length and not
		// by the bytes that the kind uses.
		EXPECT_EQ(unpack<packed::Item>(Bytes{whole + whole}).back(), item);
	}
}

TEST(Packed, FieldsBehindTheEndAreZero)
{
	// The 1 at the end belongs to a field that is cut short. Such a field reads as zero, not as a
	// number made of the bytes that are there.
	const std::string cut("\0\x7B\0\0\1", 5);
	EXPECT_EQ(packed::read<packed::Hero>(cut), (packed::Hero{.id = 123}));
	EXPECT_EQ(packed::read<packed::Mission>(""), packed::Mission());
}

TEST(Packed, ARecordIsReplacedInItsPlace)
{
	Value records = Bytes{"aaabbb"};
	const auto overwrite = [&](std::int64_t number, std::string_view bytes, int offset = 0) {
		return packed::overwrite(records, {.number = number, .length = 3, .most = 5, .offset = offset}, bytes);
	};
	EXPECT_TRUE(overwrite(2, "XY", 1));
	// Number 4 follows number 2 directly, so the missing third record is filled with zeros.
	EXPECT_TRUE(overwrite(4, "ddd"));
	const Value expected = Bytes{std::string("aaabXY\0\0\0ddd", 12)};
	EXPECT_EQ(records, expected);
	// The last number would become 1 if it were cut to 32 bits, and would then overwrite the first
	// record.
	for (const std::int64_t outside :
	     {std::int64_t{-1}, std::int64_t{0}, std::int64_t{6}, (std::int64_t{1} << 32) + 1}) {
		EXPECT_FALSE(overwrite(outside, "xxx"));
	}
	EXPECT_FALSE(overwrite(1, "long"));
	// Two bytes from offset 2 would end at 4, behind the 3 bytes of the record.
	EXPECT_FALSE(overwrite(1, "xx", 2));
	EXPECT_EQ(records, expected);
	EXPECT_EQ(records.kind(), Value::Kind::Bytes);

	// In a list of single bytes, a push can bring several.
	Value ids = Bytes{"abc"};
	EXPECT_TRUE(packed::overwrite(ids, {.number = 3, .length = 1, .most = 5}, "xyz"));
	// Three entries from number 4 would reach number 6, above the most of 5. From number 3 they
	// just fit.
	EXPECT_FALSE(packed::overwrite(ids, {.number = 4, .length = 1, .most = 5}, "xyz"));
	EXPECT_EQ(ids, Value(Bytes{"abxyz"}));
}

TEST(Packed, PushesChangeThePlayersRecord)
{
	User user;
	user.gems = bytes({1, 0, 5, 2, 0, 6});
	EXPECT_TRUE(applyPush(user, "pushUpdateGemByIndex", Value::list({2, bytes({9, 0, 7})})));
	EXPECT_EQ(user.gems, bytes({1, 0, 5, 2, 0, 7})) << "only the count changes";
	// True means that the push is one for the record, not that something has changed: a number out
	// of range and an empty record are accepted and ignored.
	EXPECT_TRUE(applyPush(user, "pushUpdateGemByIndex", Value::list({56, bytes({9, 0, 7})})));
	EXPECT_TRUE(applyPush(user, "pushUpdateGemByIndex", Value::list({1, ""})));
	EXPECT_EQ(user.gems, bytes({1, 0, 5, 2, 0, 7}));
	EXPECT_TRUE(applyPush(user, "pushUpdateLife", Value::list({20, 360})));
	EXPECT_EQ(user.life, 20);
	EXPECT_EQ(user.lifeUpdateTime, 360);
	EXPECT_FALSE(applyPush(user, "pushChatMessage", Value::list({1})));
}
