/*
 * Shows the details of another player from a single record, without asking the server again. The
 * constructor decodes the record into heroes, wears, beauties, cimelias and equips, fills the part
 * about the lord, and sets up five tabs. Each tab clears the common panel, then creates its
 * layout, has one of the show methods fill it, and adds it. Heroes, wears and equips share a
 * layout: their methods turn the objects into a list of Card, which showCards draws. The decoded
 * members are const, so a page shows the same each time it is opened.
 */
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LevelHeroDMUnit.h"
#include "kq/component/hero/LordProperties.h"
#include "kq/component/item/Accessory.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/LevelBeautyDM.h"
#include "kq/dm/LevelCimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/rules/Lords.h"
#include "kq/rules/Quality.h"
#include "kq/util/Quality.h"
#include "kq/util/Text.h"
#include "kq/util/Titles.h"
#include "vtk/em/EMPropType.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/RankUserVO.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Text.h"

#include <algorithm>
#include <map>

using engine::control;
using engine::Value;
using engine::Widget;

namespace {

// Another player: the lord with his properties, and pages with his heroes, his best beauty, and what he wears. A tap on
// any of these opens its card, on which nothing can be changed.
class RoleRankInfo : public PopUp {
public:
	// The record that the server sends for the details of a player (RankUserVO).
	explicit RoleRankInfo(const Value& rankUserVO);

private:
	using Page = void (RoleRankInfo::*)(Widget& panel);

	void fillRoleInfo();
	void showPage(const char* layout, const char* panel, Page fill, bool hasContent);
	void showHeroes(Widget& panel);
	void showBeauty(Widget& panel);
	void showCimelias(Widget& panel);
	void showWears(Widget& panel);
	void showEquips(Widget& panel);

	// Members are initialised in the order of their declaration, and these depend on each other:
	// sources is decoded from user, while heroes, wears and beauty are taken from sources. Moving
	// one above what it reads would make it use an object that is not constructed yet.
	const RankUserVO user;
	const RoleSources sources = lords::decodeRole(user, true);
	const std::vector<HeroPtr> heroes = sources.team.mainHeroes();
	const std::vector<WearPtr> wears;
	// Null if the lord has lingered with none. The second tab then shows no page, so showBeauty
	// may rely on it.
	const BeautyPtr beauty;
	Tabs tabs;
};

// A text of the layout and the property whose value it shows.
struct Label {
	const char* name;
	int em_propType;
};

constexpr Label attributes[] = {
    {"T_Text_Attack", EMPropType::ATTACK_PHYSICS},
    {"T_Text_Spell", EMPropType::ATTACK_MAGIC},
    {"T_Text_Life", EMPropType::HP},
    {"T_Text_Defense", EMPropType::DEFENCE_PHYSICS},
    {"T_Text_Resistance", EMPropType::DEFENCE_MAGIC},
};

// A cimelia whose basic property is missing here is still drawn, but its value appears in none of
// the sums.
constexpr Label cimeliaSums[] = {
    {"T_Text_Life", EMPropType::HP},
    {"T_Text_Attack", EMPropType::ATTACK_PHYSICS},
    {"T_Text_Spell", EMPropType::ATTACK_MAGIC},
    {"T_Text_Defense", EMPropType::DEFENCE_PHYSICS},
    {"T_Text_Resistance", EMPropType::DEFENCE_MAGIC},
    {"T_Text_Double", EMPropType::SHUANGBEI},
    {"T_Text_Excellence", EMPropType::ZHUOYUE},
    {"T_Text_Vertigo", EMPropType::DIZZINESS},
    {"T_Text_Ignore", EMPropType::WUSHI},
    {"T_Text_Lucky", EMPropType::LUCKY},
    {"T_Text_StunResist", EMPropType::UNDIZZINESS},
};

// The one who is hardest to win, among those with whom the lord has lingered.
BeautyPtr bestBeauty(const std::vector<BeautyPtr>& beauties)
{
	// Pairs compare by their first number and use the second only to break a tie, so (3, 10) beats
	// (2, 50). The pair of -1 puts those without any lingering behind the others as long as VIP
	// and level are not negative.
	const auto rank = [](const BeautyPtr& beauty) {
		return beauty->lingerTimes > 0 ? std::pair(beauty->beautyDM->call_vip, beauty->beautyDM->call_level)
		                               : std::pair(-1, -1);
	};
	const auto best = std::ranges::max_element(beauties, {}, rank);
	// The first test covers an empty list, where there is nothing to dereference. If even the best
	// has no lingering, none of them has.
	return best == beauties.end() || (*best)->lingerTimes == 0 ? nullptr : *best;
}

// A map is walked in the order of its keys, so the wears always appear sorted by kind.
std::vector<WearPtr> listOf(const std::map<int, WearPtr>& byKind)
{
	std::vector<WearPtr> wears;
	for (const auto& [em_wear, wear] : byKind) {
		wears.push_back(wear);
	}
	return wears;
}

// The quality is used twice, for the form of the name and for its colour, so both must come from
// the same value.
void showName(Widget& text, const std::string& name, int quality)
{
	text.setText(Utils::getNameByquality(quality, name));
	text.setTextColor(Utils::getColorByquality(quality));
}

// Something in the pages of the layout TaskUI_Hero.
struct Card {
	std::string name;
	int quality;
	// Two lines about it.
	std::string level;
	// Left out by heroes and wears, which makes it an empty text; equips put their stage here.
	std::string more;
	// Called at once, while the card is being drawn.
	std::function<void(Widget& place)> showIcon;
	// Called on a tap, long after the card itself is gone. It must hold what it needs by value, or
	// reach it through the screen.
	std::function<void()> open;
};

void showCards(Widget& panel, const std::vector<Card>& cards)
{
	// The layout has this many cells. Further cards are dropped without notice, and cells without
	// a card are hidden. With three cards, the cells 1 to 3 are filled and 4 and 5 disappear.
	constexpr int places = 5;
	for (int place = 1; place <= places; ++place) {
		const std::string number = std::to_string(place);
		Widget& cell = control(panel, "Panel_Props_" + number);
		cell.setVisible(place <= std::ssize(cards));
		// Guards the access below: a hidden cell has no card at its index.
		if (cell.isVisible()) {
			const Card& card = cards[place - 1];
			card.showIcon(control(cell, "T_Panel_Icon_" + number));
			showName(control(cell, "T_Text_Name_" + number), card.name, card.quality);
			control(cell, "T_Text_Lv_" + number).setText(card.level);
			control(cell, "T_Text_Quality_" + number).setText(card.more);
			// The handler belongs to the cell and goes with it when the next tab clears the panel.
			ScreenBase::onRelease(cell, card.open);
		}
	}
}

} // namespace

RoleRankInfo::RoleRankInfo(const Value& rankUserVO)
    : PopUp("TaskUI_Information", "Panel_Player", "T_Btn_Cancel", ClickSound::None), user(rankUserVO),
      wears(listOf(sources.wears)), beauty(bestBeauty(sources.beauties))
{
	fillRoleInfo();
	// Makes the callback of a tab. The inner lambda copies the arguments, since it runs when the
	// tab is chosen and they are gone by then.
	const auto page = [this](const char* layout, const char* panel, Page fill, bool hasContent) {
		return [this, layout, panel, fill, hasContent] {
			control("Text_Nothing").setVisible(!hasContent);
			// The pages share one panel, so the old one has to go even if the new tab has nothing
			// to show.
			control("Panel_Information").removeAllChildren();
			// A page without content is never filled. The show methods therefore need not deal
			// with an empty list, nor showBeauty with a null pointer.
			if (hasContent) {
				// Created anew on each choice of the tab and filled before it is added to the
				// panel.
				const auto content = Unit::create(layout, panel);
				(this->*fill)(*content);
				control("Panel_Information").addChild(content);
			}
		};
	};
	// The first, fourth and fifth tab use the same layout and differ only in the method that fills
	// it. Whether there is content is settled here once, which is enough because the record does
	// not change.
	tabs.init(
	    *this,
	    {{.button = "CheckBox_1",
	      .show = page("TaskUI_Hero", "Panel_Hero", &RoleRankInfo::showHeroes, !heroes.empty())},
	     {.button = "CheckBox_2",
	      .show = page("TaskUI_Beauty", "Panel_Beauty", &RoleRankInfo::showBeauty, beauty != nullptr)},
	     {.button = "CheckBox_3",
	      .show = page("TaskUI_Treasure", "Panel_Treasure", &RoleRankInfo::showCimelias, !sources.cimelias.empty())},
	     {.button = "CheckBox_4", .show = page("TaskUI_Hero", "Panel_Hero", &RoleRankInfo::showWears, !wears.empty())},
	     {.button = "CheckBox_5",
	      .show = page("TaskUI_Hero", "Panel_Hero", &RoleRankInfo::showEquips, !sources.equips.empty())}});
}

void RoleRankInfo::fillRoleInfo()
{
	const auto figure =
	    ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton(user.user_heroRingHeroId, user.user_em_roleType));
	Unit::showIn(control("Panel_Portrait"), figure);
	// Two texts take turns: one with the name of the guild, the other for a player without any.
	const bool hasGuild = !user.guildName.text().empty();
	control("T_Text_Guild").setVisible(hasGuild);
	control("T_Text_Guild_1").setVisible(!hasGuild);
	control("T_Text_Guild").setText(user.guildName.text());
	control("T_Text_ID").setText(user.user_name.text());
	control("T_Text_LV").setText(Utils::textOf(user.user_level));
	control("T_Text_Power").setText(Utils::textOf(user.user_fightValue));
	control("T_Text_Ranking").setText(engine::numberText(user.sportRank.number()));
	control("T_Text_Title").setText(Utils::getPvpRankName(user.sportRank));
	control("T_Text_Reputation").setText(Utils::getSiegeName(user.gcldCityCount));
	// The properties are worked out from the record of this player. Those that RoleProp keeps for
	// the client's own lord are not used.
	const RolePropertiesVO lord = RoleProp::userRankInfo2RolePropertiesVO(user, true);
	for (const auto& [name, em_propType] : attributes) {
		control(name).setText(engine::numberText(shownProperty(lord, em_propType)));
	}
}

void RoleRankInfo::showHeroes(Widget& panel)
{
	std::vector<Card> cards;
	for (const HeroPtr& hero : heroes) {
		const auto stars = sources.heroStars.find(hero->id);
		// A hero without an entry has no stars. The lookup uses find, as the sources are const and
		// operator[] of a map would have to insert.
		const int count = stars == sources.heroStars.end() ? 0 : stars->second;
		// Both callbacks copy the shared pointer and not the reference of the loop, which ends
		// before a tap. The window gets the whole list of heroes as well as the one that was
		// tapped.
		cards.push_back({.name = hero->name(),
		                 .quality = hero->qualityLevel,
		                 .level = LocaleGlobal::fightValue_is(hero->getHeroFightValueByHeroDM()),
		                 .showIcon = [=](Widget& place) { Unit::showIn(place, LevelHeroDMUnit::create(*hero, count)); },
		                 .open = [this, hero] { openWindow("HeroDetailLayer", hero, heroes, user.heroStars); }});
	}
	showCards(panel, cards);
}

void RoleRankInfo::showBeauty(Widget& panel)
{
	// Looks at the next step, but not past the last one. After 3 of 10 times this is 4, after 10
	// of 10 it stays 10.
	const int next = std::min(beauty->lingerTimes + 1, beauty->getAllLingerTimes());
	const auto properties = beauty->getPropertyByCurLingerTime(next);
	showName(engine::control(panel, "T_Text_BeautyName"), beauty->beautyDM->name, beauty->emQuality);
	engine::control(panel, "T_Text_Grade")
	    .setText(LocaleGlobal::getQualityName(Utils::getMainQuality(beauty->emQuality)));
	engine::control(panel, "T_Text_Grade").setTextColor(Utils::getColorByquality(beauty->emQuality));
	engine::control(panel, "T_Text_2").setText(std::to_string(beauty->lingerTimes));
	// The step serves only to find out which property the beauty raises. The value shown is the
	// sum of what she has brought so far, taken from addPropertiesTo, not that of the next step.
	if (properties.size() > 0) {
		// Each quality has raised the property by other steps.
		const int em_propType = properties.first()->em_propType;
		zkLevelCreatureVO sum;
		beauty->addPropertiesTo(sum);
		engine::control(panel, "Text_information_1").setText(LocaleGlobal::getPropertyName(em_propType));
		engine::control(panel, "T_Text_1").setText("+" + engine::numberText(sum.getEmProp(em_propType)));
	}
	Unit::showIn(engine::control(panel, "T_Panel_Beauty"),
	             ZKCreatureDisplayAPI::createWithName(beauty->beautyDM->skeleton));
}

void RoleRankInfo::showCimelias(Widget& panel)
{
	// The layout has this many places; further cimelias are neither drawn nor counted in the sums.
	constexpr int places = 8;
	// Collects the texts by basic property, so that a flat value and a percentage of the same
	// property end up in one line.
	std::map<int, std::string> sums;
	for (int place = 1; place <= places; ++place) {
		const std::string number = std::to_string(place);
		Widget& cell = engine::control(panel, "T_Panel_Treasure_" + number);
		cell.setVisible(place <= std::ssize(sources.cimelias));
		if (!cell.isVisible()) {
			continue;
		}
		const CimeliaPtr& cimelia = sources.cimelias[place - 1];
		// The icon is shown with canclick off; the tap is handled by the whole cell, which opens
		// the detail window.
		showItem(engine::control(cell, "T_Panel_Icon_" + number),
		         ItemVO({.em_properties = EMProperties::CIMELIA, .id = cimelia->id, .exp = cimelia->exp}),
		         {.isShowLevel = true, .canclick = false});
		showName(engine::control(cell, "T_Text_Treasure_" + number), cimelia->cimeliaDM->name, cimelia->quality);
		onRelease(cell, [cimelia] { openWindow("CimeliaDetailLayer", cimelia); });
		// Only the first property counts towards the sums. A cimelia without properties still has
		// its picture and name.
		if (const auto properties = cimelia->getProperties(); properties.size() > 0) {
			const auto property = properties.first();
			const int em_propType = property->em_propType;
			// The space in front separates the parts of a sum, and the first one is cut off at the
			// end.
			const std::string value = " +" + property->getPropertiesValueString();
			// A new entry starts as an empty text. A percentage of 5 and then a flat 120 give "
			// +5%" and then " +120 +5%"; in the other order the result is the same. Values are
			// placed side by side, not added: two flat ones of 120 and 80 read "+80 +120".
			std::string& sum = sums[basicProperty(em_propType)];
			// Percentages stand behind what they raise.
			sum = basicProperty(em_propType) == em_propType ? value + sum : sum + value;
		}
	}
	for (const auto& [name, em_propType] : cimeliaSums) {
		// Drops the leading space. Each stored text starts with one, so substr has something to
		// cut, and properties without an entry read "+0".
		engine::control(panel, name).setText(sums.contains(em_propType) ? sums[em_propType].substr(1) : "+0");
	}
}

void RoleRankInfo::showWears(Widget& panel)
{
	std::vector<Card> cards;
	for (const WearPtr& wear : wears) {
		// Name, quality and bonus are looked up through the id alone, while the icon and the
		// detail window get the wear itself.
		const ItemVO item({.em_properties = EMProperties::WEAR, .id = wear->id});
		cards.push_back({.name = item.name,
		                 .quality = item.quality,
		                 .level = item.bonus,
		                 .showIcon = [wear](Widget& place) { showAccessoryIcon(place, *wear, false); },
		                 .open = [wear] { openWindow("WearDetail", wear); }});
	}
	showCards(panel, cards);
}

void RoleRankInfo::showEquips(Widget& panel)
{
	std::vector<Card> cards;
	for (const EquipPtr& equip : sources.equips) {
		// The level is limited both by the lord and by the equip. With a lord of level 60 and an
		// equip that allows 80, an equip at 45 reads "Lv.45/60"; if it allows only 50, it reads
		// "Lv.45/50".
		const int highest = std::min(sources.level, equip->getRequireStrengthLevel());
		cards.push_back({.name = equip->name(),
		                 .quality = equip->quality,
		                 .level = "Lv." + std::to_string(equip->level) + "/" + std::to_string(highest),
		                 .more = std::to_string(equip->advace) + LocaleGlobal::JIE,
		                 .showIcon = [equip](Widget& place) { fillEquipSlot(place, equip); },
		                 .open = [this, equip] { openWindow("EquipDetail", equip, sources.level); }});
	}
	showCards(panel, cards);
}

// The one argument is the record of the player, from which the user member is built.
static const ScreenEntry<RoleRankInfo, Value> entry("RoleRankInfo");
