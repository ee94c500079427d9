/*
 * Checks item icons, hero cards, discount labels and the choice of beauties against the controls
 * that the player would see. Each test starts with a fixture that loads the design tables and
 * fills the shared InteractUser with a player of level 60, so no test depends on what an earlier
 * one did to that player. Most tests build a widget from an ItemVO or a cell description and read
 * its texts and visibility back by control name. Others put widgets into the scene and tap or hold
 * them. The strings in the checks are names from the layouts and must change together with them.
 */
#include "tests/Play.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/BeautySelect.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/hero/PropUnit.h"
#include "kq/component/item/Discount.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "kq/vo/ItemSigns.h"
#include "practice/SamplePlayer.h"
#include "vtk/em/EMHeroQuality.h"
#include "vtk/em/EMPropType.h"
#include "vtk/packed/Item.h"

#include "host/ZKGameDataCache.h"

#include "engine/Controls.h"
#include "engine/Lists.h"
#include "engine/Picture.h"
#include "engine/Text.h"

using engine::make;
using engine::Panel;
using engine::Size;
using engine::Widget;
using Kind = EMProperties;

namespace {

// Icons and cards in the hands of a player of level 60.
class ItemIcons : public Play {
public:
	ItemIcons()
	{
		// The tables come first because busyPlayer is given the design to build its player from.
		PubModel& design = PubModel::getInstance();
		for (const std::string& table : PubModel::tables()) {
			EXPECT_EQ(design.load(table), "");
		}
		player.updateUser(practice::busyPlayer(60, design, 0).toValue(0));
	}

	// The scene keeps the new widget alive, so the reference is good as long as the widget stays
	// in the scene.
	template <class T = Panel>
	T& add(Size size)
	{
		const auto added = make<T>();
		added->setContentSize(size);
		scene->addChild(added);
		return *added;
	}

	// What the icon writes on the item, and "" for a hidden text.
	static std::string written(Widget& icon, const char* name)
	{
		// A missing control also gives "", so a check for "" can't tell a hidden text from a
		// misspelt name.
		const Widget* const text = engine::findControl(icon, name);
		return text && text->isVisible() ? text->text() : "";
	}

	static std::string amount(const packed::Item& item, bool isShowNum = true)
	{
		// The icon is a temporary that lives until the end of this statement, which is long enough
		// because the text is returned as a copy.
		return written(*make<ItemDrop>(ItemVO(item), ItemLook{.isShowNum = isShowNum}), "T_ValueItemAmount");
	}

	InteractUser& player = InteractUser::getInstance();
};

} // namespace

TEST_F(ItemIcons, IconsShowTheAmountOfWhatIsCounted)
{
	EXPECT_EQ(amount({.em_properties = Kind::COIN, .count = 99999}), "99999");
	// Amounts are written in full up to 99999. From 100000 on they are counted in units of 万,
	// which is ten thousand, so 100000 becomes 10万.
	EXPECT_EQ(amount({.em_properties = Kind::COIN, .count = 100000}), "10万");
	EXPECT_EQ(amount({.em_properties = Kind::COIN, .count = 5}, false), "");
	EXPECT_EQ(amount({.em_properties = Kind::HERO_FRAGMENT, .id = 101, .count = 7}), "7");
	EXPECT_EQ(amount({.em_properties = Kind::EQUIP, .id = 17}), "");
	EXPECT_EQ(amount({.em_properties = Kind::STYLE_TICKET, .count = 3}), "") << "an unknown kind";
}

TEST_F(ItemIcons, FilesThatAreMissingArePaintedLikeTheirItems)
{
	paintItemSigns();
	for (const char* file :
	     {"equip/17_equip", "prop/89_prop", "cimelia/3_cimelia", "wear/8_wear", "treasurebox/2_box"}) {
		EXPECT_TRUE(engine::pictures().find("texture/icon/" + std::string(file) + ".png")) << file;
	}
	EXPECT_FALSE(engine::pictures().find("texture/icon/prop/9999_prop.png"));
}

TEST_F(ItemIcons, IconsShowLevelsOnlyWhereTheyAreWanted)
{
	// The hero brings experience instead of a level, and his icon has to work out level 3 from 207
	// points. The sword brings its level directly.
	const ItemVO hero({.em_properties = Kind::HERO, .id = 105, .quality = EMHeroQuality::PURPLE_1, .exp = 207});
	const ItemVO sword({.em_properties = Kind::EQUIP, .id = 17, .level = 10});
	const ItemVO newSword({.em_properties = Kind::EQUIP, .id = 17});
	constexpr ItemLook withLevel{.isShowLevel = true};
	EXPECT_EQ(written(*make<ItemDrop>(hero, withLevel), "T_strengthen"), "3");
	EXPECT_EQ(written(*make<ItemDrop>(hero), "T_strengthen"), "");
	EXPECT_EQ(written(*make<ItemDrop>(sword, withLevel), "T_strengthen"), "10");
	EXPECT_EQ(written(*make<ItemDrop>(sword), "T_strengthen"), "");
	// A sword without a level stays without a text even if levels are wanted, so no "0" appears on
	// new equipment.
	EXPECT_EQ(written(*make<ItemDrop>(newSword, withLevel), "T_strengthen"), "");
}

TEST_F(ItemIcons, TappedIconsOpenTheirTips)
{
	Panel& panel = add({84, 84});
	int tapsOnPanel = 0;
	panel.onClick([&] { ++tapsOnPanel; });
	// Each call shows another item in the same panel and taps at half of its 84 by 84 size, where
	// the icon lies.
	const auto tapIcon = [&](const packed::Item& item, bool canclick = true) {
		showItem(panel, ItemVO(item), {.canclick = canclick});
		tapAt({42, 42});
	};
	tapIcon({.em_properties = Kind::PROP, .id = 8}, false);
	EXPECT_EQ(tapsOnPanel, 1) << "the touch goes to what lies below the icon";
	tapIcon({.em_properties = Kind::PROP, .id = 8});
	EXPECT_TRUE(exists("ItemTips"));
	// The tips were added to the scene last. They have to go before the next tap, or they would
	// lie above the icon.
	scene->children().back()->removeFromParent();
	tapIcon({.em_properties = Kind::CIMELIA, .id = 1});
	EXPECT_TRUE(exists("CimeliaDetailLayer"));
	// Still one tap, because icons that can be clicked keep the touch from the panel.
	EXPECT_EQ(tapsOnPanel, 1);
}

TEST_F(ItemIcons, IconsFitIntoTheirPanel)
{
	for (const Size size : {Size{400, 84}, Size{300, 60}, Size{500, 180}}) {
		for (const std::size_t count : {1, 4, 9, 30}) {
			Panel& panel = add(size);
			showItems(panel, std::vector(count, ItemVO({.em_properties = Kind::COIN, .count = 5})));
			ASSERT_EQ(panel.children().size(), count);
			// Icons are expected in reading order. Each one has to start to the right of the one
			// before it or lie completely below it. As y grows upwards, the bottom of an icon is
			// its area.y, and the first icon starts from the upper left corner of the panel.
			double lastRight = 0;
			double lastBottom = size.height;
			for (const engine::NodePtr& icon : panel.children()) {
				const engine::Rect area = icon->boundingBox();
				EXPECT_GT(area.width, 0);
				// The hundredth allows for rounding when the icons are scaled to fit.
				EXPECT_GE(area.y, -0.01);
				EXPECT_LE(area.x + area.width, size.width + 0.01);
				EXPECT_TRUE(area.x >= lastRight || area.y + area.height <= lastBottom) << "icons overlap";
				lastRight = area.x + area.width;
				lastBottom = area.y;
			}
		}
	}
	auto& list = add<engine::ListView>({200, 60});
	list.setDirection(engine::ScrollView::Direction::Horizontal);
	showItems(list, std::vector(9, ItemVO({.em_properties = Kind::COIN, .count = 5})));
	// Nine icons keep the full height of 60 and need 9 * 60 = 540, far more than the 200 that are
	// visible.
	EXPECT_EQ(list.innerSize().width, 9 * 60) << "a list scrolls instead";
}

TEST_F(ItemIcons, MarksAreShownAndHidden)
{
	const auto icon = make<ItemDrop>(ItemVO({.em_properties = Kind::PROP, .id = 8}));
	Unit::setMark(*icon, false);
	// Hiding a mark that was never shown creates nothing. Once created, the container stays in the
	// icon and only its visibility changes, so find() still returns it at the end.
	EXPECT_EQ(icon->find("Panel_DrawContainer"), nullptr);
	Unit::setMark(*icon, true);
	Unit::setMark(*icon, true);
	EXPECT_TRUE(icon->find("Panel_DrawContainer")->isVisible());
	Unit::setMark(*icon, false);
	EXPECT_FALSE(icon->find("Panel_DrawContainer")->isVisible());
}

TEST_F(ItemIcons, DiscountsAreWrittenInTenths)
{
	// A trailing zero is dropped, so 0.8 gives 8 but 0.85 gives 85. The last three values guard
	// the rounding: 0.29 * 100 is slightly less than 29 as a double, and cutting off the fraction
	// would give 28.
	const std::pair<double, int> numbers[] = {{0.8, 8}, {0.85, 85}, {0.5, 5}, {0.29, 29}, {0.57, 57}, {0.58, 58}};
	for (const auto& [discount, number] : numbers) {
		EXPECT_EQ(Discount::discountPoint2Int(discount), number);
	}
	EXPECT_EQ(written(*Discount::create(0.8), "T_Text_Discount"), "8折");
}

TEST_F(ItemIcons, CardsTellHowGoodAHeroIs)
{
	const auto card = Unit::create("ItemUnitUI_Hero", "Panel_Item");
	fillHeroCell(*card, {.icon = "a.png", .quality = EMHeroQuality::PURPLE_2, .level = 12, .stars = 2, .country = 1});
	EXPECT_EQ(engine::control(*card, "T_IconFrame").picture(), "texture/HeroCommon/ItemFrameLVBG_4.png");
	EXPECT_EQ(engine::control(*card, "T_Icon_ItemFrame").picture(), "texture/HeroCommon/ItemFrameLVBG_42.png");
	// Both texts are checked as one string: level 12 followed by 2 stars gives "122".
	EXPECT_EQ(written(*card, "T_strengthen") + written(*card, "T_Text_Nuber"), "122");
	EXPECT_FALSE(engine::control(*card, "T_Icon_Special").isVisible());
	// Lists use their cells for other heroes.
	fillHeroCell(*card, {.icon = "b.png", .quality = EMHeroQuality::BLUE});
	// The second description has no level, stars or country. Whatever the first hero left in the
	// card must be hidden again, or a reused cell would show his values.
	EXPECT_FALSE(engine::control(*card, "T_Icon_ItemFrame").isVisible());
	EXPECT_FALSE(engine::control(*card, "Image_Star").isVisible());
	EXPECT_EQ(written(*card, "T_strengthen") + written(*card, "T_Text_Nuber"), "");
}

TEST_F(ItemIcons, FiguresStandOnTheColourOfTheirQuality)
{
	// Steps of a quality such as PURPLE_1 share the panel of their colour. The last entry, 0,
	// belongs to no colour and must hide all five panels.
	const std::pair<int, std::string> stands[] = {{EMHeroQuality::BLUE, "Blue"},
	                                              {EMHeroQuality::PURPLE_1, "Purple"},
	                                              {EMHeroQuality::ORANGE_2, "Orange"},
	                                              {0, ""}};
	HeroShowUnit unit(EMHeroQuality::WHITE, "guanyu");
	for (const auto& [quality, stand] : stands) {
		unit.ChangeToQuality(quality);
		// Collects the names of all visible panels, so a panel left over from the previous quality
		// fails the check too.
		std::string visible;
		for (const char* name : {"Gray", "Green", "Blue", "Purple", "Orange"}) {
			visible += engine::control(unit, std::string("Panel_HeroProperty_") + name).isVisible() ? name : "";
		}
		EXPECT_EQ(visible, stand);
	}
}

TEST_F(ItemIcons, PropertiesAreDescribedWhileTheirButtonIsHeld)
{
	const auto unit = PropUnit::create(EMPropType::LUCKY, 0);
	// Close to the upper right corner of the window, where a detail panel that opened to the right
	// or upwards would be cut off.
	unit->setPosition({900, 600});
	scene->addChild(unit);
	hold("T_Btn_Skill");
	EXPECT_EQ(text("T_Text_Name"), "幸运");
	const engine::Rect window{0, 0, 960, 640};
	const Widget& detail = control("Panel_Detail");
	// The point is given in the coordinates of the detail panel, close to its far corner, and must
	// still lie inside the window.
	EXPECT_TRUE(window.contains(detail.toWorld() * engine::Point{299, 99}));
	move({1, 0});
	EXPECT_FALSE(exists("Panel_Detail"));
}

TEST_F(ItemIcons, UpToThreeIdleBeautiesCanBeChosen)
{
	const auto rooms = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/EnchantressUI_Lingering.json");
	scene->addChild(rooms);
	const BeautySelect picker(*rooms);
	std::string answer;
	InteractBeauty::getInstance().addEventListener(InteractBeauty::CHOOSEBUEATYLING, [&](const Event& event) {
		// The answer becomes one string, such as "ok 3 5 8" after a commit, or "back".
		answer = event["ifClickOk"].flag() ? "ok" : "back";
		for (const engine::Value& number : event["beautyselect"].items()) {
			answer += " " + engine::numberText(number.number());
		}
	});
	wait(0.3);
	// The beauties that may be chosen are those that are called and in no room. The checks below
	// rely on the cells having the same order as this list.
	std::vector<std::string> numbers;
	const auto& cells = control("T_HeroList_Container").children();
	for (const auto& beauty : player.getAllLevelBeautyDMs()) {
		if (beauty->isCalled && player.getBeautyRoomId(beauty->beautyIndex) == 0) {
			numbers.push_back(std::to_string(beauty->beautyIndex));
		}
	}
	// Two rounds of three different beauties need at least six. There must also be more cells than
	// idle beauties, so that the taps hit some who are busy and must not be chosen.
	ASSERT_GE(numbers.size(), 6) << "too few for this test";
	ASSERT_GT(cells.size(), numbers.size()) << "nobody is in a room";
	const auto tapAll = [&] {
		for (const engine::NodePtr& cell : cells) {
			tapAt(cell->toWorld() * engine::Point{42, 42});
		}
	};
	tapAll();
	tap("T_Btn_Commit");
	// Every cell was tapped, but only the first three idle beauties are taken. Taps on busy ones
	// and those beyond the third have no effect.
	EXPECT_EQ(answer, "ok " + numbers[0] + " " + numbers[1] + " " + numbers[2]);
	// The first three are taken back, so the next three fit in.
	tapAll();
	tap("T_Btn_Commit");
	EXPECT_EQ(answer, "ok " + numbers[3] + " " + numbers[4] + " " + numbers[5]);
	tap("T_Btn_Back");
	EXPECT_EQ(answer, "back");
}
