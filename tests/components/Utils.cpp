/*
 * Pins down the helpers for texts, times, pictures, qualities, costumes and logging, mostly by
 * comparing results with fixed values. Boundaries matter most here: the last value before a
 * change, the first one after it, and input outside the known range. Some tests set shared state
 * first, such as the device clock, the time zone, the player's data or the costumes, so the order
 * of their lines counts. Helpers that write to the log are checked by collecting the logged lines,
 * after earlier ones have been thrown away.
 */
#include "kq/dm/HeroFashionDM.h"
#include "kq/interact/Activities.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "kq/model/TimeManager.h"
#include "kq/rules/GameDay.h"
#include "kq/rules/Quality.h"
#include "kq/util/Icons.h"
#include "kq/util/Labels.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "kq/util/Trace.h"
#include "tests/Screen.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMQuality.h"
#include "vtk/packed/StarSpirit.h"

#include "engine/Clock.h"
#include "engine/Director.h"

using engine::Color;
using engine::Value;

namespace {

class UtilsTest : public Screen {};

using Lines = std::vector<std::string>;

// Times are counted in seconds.
constexpr std::int64_t minute = 60;
constexpr std::int64_t hour = 60 * minute;
constexpr std::int64_t day = 24 * hour;

} // namespace

TEST_F(UtilsTest, TextsAreCutByCharacters)
{
	// A wide character stays if it begins before the limit. At size 20 the characters begin at 0,
	// 20 and 40, so the limits 30 and 40 both keep two of them.
	EXPECT_EQ(Utils::getStringByWidth("刘关张", 30, 20), "刘关");
	EXPECT_EQ(Utils::getStringByWidth("刘关张", 40, 20), "刘关");
	EXPECT_EQ(Utils::getStringByWidth("刘关张", 0, 20), "");
	EXPECT_EQ(Utils::getStringByWidth("a关", 500, 20), "a关");
	// Positions count characters, not bytes, and begin at 1.
	EXPECT_EQ(Utils::utf8sub("刘关abc", 2, 3), "关ab");
	EXPECT_EQ(Utils::utf8sub("abc", 5, 2), "");
	EXPECT_EQ(Utils::utf8sub("abc", 1, 0), "");
	EXPECT_EQ(Utils::DelS(" \t刘 备\n"), "刘 备");
	EXPECT_EQ(Utils::DelS("  "), "");
	EXPECT_EQ(Utils::convertBigNum(99999), "99999");
	// From 100000 on, numbers are given in units of 10000 and the rest is cut off, so 1234567
	// becomes 123万.
	EXPECT_EQ(Utils::convertBigNum(100000), "10万");
	EXPECT_EQ(Utils::convertBigNum(1234567), "123万");
}

TEST_F(UtilsTest, AnnouncementsAreParsedIntoChatElements)
{
	// Only complete colour tags shape a run. Percent signs, dots and other brackets such as [c]
	// have to survive as plain text.
	const auto runs = Utils::parseStr("[fontColor=ffe92a fontSize=25]100% (a.b) [c][/fontColor]"
	                                  "[fontColor=x0ffff fontSize=25]关羽[/fontColor]");
	ASSERT_EQ(runs.size(), 2u);
	EXPECT_EQ(runs[0].text, "100% (a.b) [c]");
	EXPECT_EQ(runs[0].fontColor, (Color{255, 233, 42}));
	// The size isn't taken over as written: 25 arrives as 20.
	EXPECT_EQ(runs[0].fontSize, 20);
	EXPECT_EQ(runs[1].text, "关羽");
	// A colour that can't be read as six hexadecimal digits falls back to white.
	EXPECT_EQ(runs[1].fontColor, (Color{255, 255, 255}));

	const auto plain = Utils::parseStr("[3]级");
	ASSERT_EQ(plain.size(), 1u);
	EXPECT_EQ(plain[0].text, "[3]级");
	// Text outside a tag leaves colour and size unset, so whoever shows it can use its own.
	EXPECT_FALSE(plain[0].fontColor || plain[0].fontSize);

	// Incomplete runs.
	for (const char* broken : {"[fontColor=", "[fontColor=ff0000 fontSize=2", "[fontColor=ff0000 fontSize=25]"}) {
		// A tag that breaks off or is never closed must still end the parsing with one run.
		EXPECT_EQ(Utils::parseStr(broken).size(), 1u) << broken;
	}
}

TEST_F(UtilsTest, GameDaysBeginAtFiveAlsoWhenSummerTimeBegins)
{
	// This rule moves the clocks on the last Sundays of March and October. Without a zone of its
	// own, the clock below follows it, and tzset makes the change known.
	setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
	tzset();
	engine::deviceClock().setZone(std::nullopt);
	const auto at = [](engine::Calendar date) { return engine::deviceClock().seconds(date); };
	for (const engine::Calendar sunday : {engine::Calendar{2024, 3, 31}, engine::Calendar{2024, 10, 27}}) {
		const std::int64_t begins = at({sunday.year, sunday.month, sunday.day, 5});
		const std::int64_t saturday = at({sunday.year, sunday.month, sunday.day - 1, 5});
		// From five to five it is 23 hours in March and 25 in October. Adding 24 hours would
		// therefore miss the start of the next game day by an hour.
		EXPECT_NE(begins - saturday, day);
		EXPECT_EQ(Utils::getGameNextDayTime(saturday), begins);
		EXPECT_EQ(Utils::getGameNextDayTime(at(sunday)), begins);
		EXPECT_EQ(Utils::daysLater(saturday, 1), begins);
		EXPECT_EQ(Utils::daysLater(begins, -1), saturday);
	}
	// The variable belongs to the whole process, so later tests would otherwise run in this zone.
	unsetenv("TZ");
	tzset();
}

TEST_F(UtilsTest, TimesAndDates)
{
	const auto at = [](engine::Calendar date) { return engine::deviceClock().seconds(date); };
	const std::int64_t march = at({2015, 3, 7, 9, 5, 0});
	EXPECT_EQ(Utils::formatTimeYMDH(march), "2015年3月7日9时");
	EXPECT_EQ(Utils::formatTimeYMDHM(march), "2015年3月7日9时5分");
	EXPECT_EQ(Utils::formatMonthAndDay(march), "03月07日09时");
	EXPECT_EQ(Utils::formatMonthAndDay2(march), "03月07日");
	EXPECT_EQ(Utils::formatYearAndMonthAndDay(march), "2015年03月07日");
	EXPECT_EQ(Utils::formatSimpleYearAndMonthAndDay(march), "2015/03/07");

	const std::int64_t five = at({2015, 3, 7, 5, 0, 0});
	// The next day lies strictly after the given time: at five o'clock sharp it is a full day
	// away, a second earlier just that second.
	EXPECT_EQ(Utils::getGameNextDayTime(five), five + day);
	EXPECT_EQ(Utils::getGameNextDayTime(five - 1), five);
	EXPECT_EQ(Utils::getGameNextDayTime(five - 5 * hour), five);
	EXPECT_EQ(Utils::getGameNextDayTime(at({2015, 3, 7, 23, 30, 15})), five + day);

	engine::deviceClock().set(static_cast<double>(march));
	// The game's time is the device's plus this offset, here march + 100. So march + 101 is one
	// second ahead, and march + 99, already past, gives 0 instead of -1.
	TimeManager::getInstance().timeOffset = 100;
	EXPECT_EQ(Utils::getLeftTime(march + 101), 1);
	EXPECT_EQ(Utils::getLeftTime(march + 99), 0);
	// Less than a minute, or a time in the future, counts as one minute. Days stop at 15 until a
	// month of 30 days is full. 389 days make 12 months, but 390 would make 13 and fall back to 15
	// days.
	const std::pair<std::int64_t, const char*> cases[] = {
	    {-50, "1分钟前"},     {59, "1分钟前"},     {hour, "1小时前"},     {day - 1, "23小时前"}, {day, "1日前"},
	    {29 * day, "15日前"}, {30 * day, "1月前"}, {389 * day, "12月前"}, {390 * day, "15日前"},
	};
	for (const auto& [elapsed, expected] : cases) {
		EXPECT_EQ(Utils::getLsatLoginTime(march + 100 - elapsed), expected) << elapsed;
	}

	// 360000 seconds are 100 hours, which don't wrap into days. The other 65 become one minute and
	// five seconds, padded to two digits.
	const auto clock = Utils::formatTime(360000 + 65);
	EXPECT_EQ(clock.hour + ":" + clock.min + ":" + clock.sec, "100:01:05");
	// 90061 is 86400 + 3600 + 60 + 1, so one of each unit, and the last second is dropped.
	const auto [days, hours, minutes] = Utils::formatTimeDHM(90061);
	EXPECT_EQ((std::vector{days, hours, minutes}), (std::vector<std::int64_t>{1, 1, 1}));
}

TEST_F(UtilsTest, PicturesAndColoursDependOnQuality)
{
	// Besides ordinary qualities, the rows hold exceptions: qualities 7 and 0 fall back to a
	// default frame, and zhenluo uses the picture of another name.
	const std::pair<std::string, const char*> pictures[] = {
	    {Utils::getQualityFrameName(EMHeroQuality::PURPLE_1), "texture/HeroCommon/ItemFrame_4.png"},
	    {Utils::getQualityFrameName(7), "texture/HeroCommon/ItemFrame_1.png"},
	    {Utils::getQualityItemFrameLVBG(EMHeroQuality::ORANGE_2), "texture/HeroCommon/ItemFrameLVBG_5.png"},
	    {Utils::getQualityItemFrameLVBG(0), "texture/HeroCommon/ItemFrameLVBG_0.png"},
	    {Utils::getQualityItemFrameSoul(EMHeroQuality::PURPLE_1), "texture/HeroCommon/FrameSoul1.png"},
	    {Utils::getQualityStyleFrame(EMQuality::ORANGE), "texture/HeroCommon/FrameH5.png"},
	    {Utils::getHeroIconName("zhenluo"), "texture/icon/hero/zhenji.jpg"},
	    {Utils::getHeroPicName("guanyu"), "texture/heropic/guanyu.png"},
	    {Utils::getGemsTexture(3, 5), "texture/icon/gemstone/Gems_3_5_s.png"},
	    {Utils::getBuffIcon(EMPropType::HP_BUFF, "s"), "texture/icon/AdvanceSkill/hp_buff_s.png"},
	    {Utils::getBuffIcon(EMPropType::HP, "m"), "texture/icon/AdvanceSkill/attack_magic_buff_m.png"},
	};
	for (const auto& [picture, expected] : pictures) {
		EXPECT_EQ(picture, expected);
	}

	// A rate belongs to the higher colour from its boundary on, so 0.2 is green and 0.1999 still
	// white. Rates below 0 or above 1 get the colour at that end.
	const std::pair<Color, Color> colors[] = {
	    {Utils::getColorByquality(EMHeroQuality::PURPLE_2), DataWarehouse::ColorPurple},
	    {Utils::getColorByquality(0), DataWarehouse::ColorWhite},
	    {Utils::getPreColorByquality(EMHeroQuality::PURPLE_1), DataWarehouse::ColorPurple},
	    {Utils::getPreColorByquality(EMHeroQuality::ORANGE), DataWarehouse::ColorPurple},
	    {Utils::getPreColorByquality(EMHeroQuality::WHITE), DataWarehouse::ColorWhite},
	    {Utils::getBeatyColorByquality(EMQuality::ORANGE), DataWarehouse::beautyColorOrange},
	    {Utils::getColorByRate(0.1999), DataWarehouse::ColorWhite},
	    {Utils::getColorByRate(0.2), DataWarehouse::ColorGreen},
	    {Utils::getColorByRate(1.5), DataWarehouse::ColorOrange},
	    {Utils::getColorByRate(-0.1), DataWarehouse::ColorWhite},
	};
	for (const auto& [color, expected] : colors) {
		EXPECT_EQ(color, expected) << &color - &colors[0].first;
	}
	EXPECT_STREQ(Utils::getFontColorByquality(EMHeroQuality::ORANGE_1), DataWarehouse::fontColorOrange);
}

TEST_F(UtilsTest, HeroQualitiesAreOrdered)
{
	const std::vector<int> grades = EMHeroQuality::ems();
	for (std::size_t place = 1; place < grades.size(); ++place) {
		EXPECT_EQ(Utils::getHeroQualityNext(grades[place - 1]), grades[place]);
		EXPECT_EQ(Utils::getHeroQualityPre(grades[place]), grades[place - 1]);
		EXPECT_LT(Utils::compHeroQuality(grades[place - 1], grades[place]), 0);
	}
	// The two ends of the scale have no neighbour and return themselves, while an unknown quality
	// such as 43 yields no value at all.
	EXPECT_EQ(Utils::getHeroQualityNext(EMHeroQuality::ORANGE_2), EMHeroQuality::ORANGE_2);
	EXPECT_EQ(Utils::getHeroQualityPre(EMHeroQuality::WHITE), EMHeroQuality::WHITE);
	EXPECT_EQ(Utils::getHeroQualityNext(43), std::nullopt);

	Lines now;
	Lines before;
	// The name carries the step within a colour, and the second list shows the grade before. So 5
	// gives "关" now and "关+2" before, because 42 comes right ahead of it.
	for (const int grade : {4, 41, 42, 5, 51, 52}) {
		now.push_back(Utils::getNameByquality(grade, "关"));
		before.push_back(Utils::getPreNameByquality(grade, "关"));
	}
	EXPECT_EQ(now, (Lines{"关", "关+1", "关+2", "关", "关+1", "关+2"}));
	EXPECT_EQ(before, (Lines{"关", "关", "关+1", "关+2", "关", "关+1"}));
}

TEST_F(UtilsTest, ThePlayersFigureWearsTheCostume)
{
	auto& player = InteractUser::getInstance();
	player.updateUser(Value::record({{"em_roleType", 2}}));
	EXPECT_EQ(Utils::getRoleSkeleton(), "woman");
	player.user->em_roleType = 1;
	EXPECT_EQ(Utils::getRoleSkeleton(), "man");

	const auto costume = std::make_shared<HeroFashionDM>();
	costume->skeleton = "lvbu";
	// The costume must be registered under 3 before the player wears number 3. Its skeleton then
	// replaces the one for the role type.
	PubModel::getInstance().heroFashions.put(3, costume);
	player.user->usedheroFashion = 3;
	EXPECT_EQ(Utils::getRoleSkeleton(), "lvbu");

	player.user->heroFashions = engine::Bytes{{3, 5}};
	EXPECT_TRUE(Utils::isHeroFashionHave(5));
	EXPECT_FALSE(Utils::isHeroFashionHave(4));
	EXPECT_FALSE(Utils::isHasProtoss());
	// Spirit 2 has a level and spirit 1 has none, and that isn't enough. The answer changes once
	// spirit 1 reaches level 1.
	player.user->starSpirits = pack(std::vector<packed::StarSpirit>{{.id = 2, .level = 1}, {.id = 1, .level = 0}});
	EXPECT_FALSE(Utils::isHasProtoss());
	player.user->starSpirits = pack(std::vector<packed::StarSpirit>{{.id = 1, .level = 1}});
	EXPECT_TRUE(Utils::isHasProtoss());
}

TEST_F(UtilsTest, ActivityPanels)
{
	EXPECT_EQ(Utils::getEMActivityViewType(EMActivity::BUY_TOTAL_MONEY), EMActivityViewType::ACTIVITY_TOTAL_MONEY);
	EXPECT_EQ(Utils::getEMActivityViewType(EMActivity::COPY), 0);
}

TEST_F(UtilsTest, UnderlinedTextsCanBeTapped)
{
	int taps = 0;
	const auto button = Utils::createFuncBtn("注册", [&taps] { ++taps; });
	EXPECT_EQ(button->contentSize(), (engine::Size{40, 24}));
	button->setPosition({300, 300});
	scene->addChild(button);
	frames(2);
	tapText("注册");
	EXPECT_EQ(taps, 1);
}

TEST_F(UtilsTest, TheLogOverlayShowsTheLatestLines)
{
	for (int line = 1; line <= 51; ++line) {
		showLog(std::to_string(line));
	}
	const std::string shown = dynamic_cast<engine::Widget&>(*engine::director().overlayNode()).text();
	EXPECT_TRUE(shown.starts_with("\n2\n3\n"));
	EXPECT_TRUE(shown.ends_with("\n51"));
}

TEST_F(UtilsTest, LoggedTablesHideSecrets)
{
	// This call discards what was logged so far, so the comparison below sees the table alone.
	logged();
	logFields(Value::record({{"name", "刘%s"},
	                         {"heroes", Value::list({7, Value::record({{"id", 3}}), true})},
	                         {"new_pwd", "taoyuan"},
	                         {"accessToken", 7}}));
	// Fields are sorted by name, and list entries are numbered from 1. Passwords and tokens are
	// masked whatever their type, and the %s in the name must come out unchanged.
	EXPECT_EQ(logged(), (Lines{"accessToken=***", "heroes={", "    1=7", "    2={", "        id=3", "        }",
	                           "    3=true", "    }", "name=\"刘%s\"", "new_pwd=***", "}"}));
}

TEST_F(UtilsTest, SnapshotsFindLeakedNodes)
{
	// A frame passes first so that released nodes can go, and old log lines are discarded. The
	// first and last lines frame the report and are cut off, which needs at least two lines.
	const auto leaks = [this] {
		frames(1);
		logged();
		snapshot();
		const Lines lines = logged();
		return Lines(lines.begin() + 1, lines.end() - 1);
	};
	EXPECT_EQ(leaks(), Lines{});
	const auto held = Utils::createFuncBtn("held");
	scene->addChild(held);
	Utils::createFuncBtn("freed");
	// The button called "freed" has no owner and is gone by now. What remains is the one text and
	// one underline of the button in the scene.
	EXPECT_EQ(leaks(), (Lines{"leak:engine::Line 1", "leak:engine::Text 1"}));
	held->removeFromParent();
	EXPECT_EQ(leaks(), Lines{});
}
