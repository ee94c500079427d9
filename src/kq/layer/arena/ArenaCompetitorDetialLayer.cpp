/*
 * Fills one panel with a lord's figure, level, fight value, worn items and main heroes, for a
 * competitor from his record or for the player from his own data. The constructor builds the
 * layout and the two tabs, then leaves the rest to setCompetitorDetial, which can be called again
 * for another lord. That method stores the worn items before showSlots draws those of the selected
 * tab.
 */
#include "kq/layer/arena/ArenaCompetitorDetialLayer.h"

#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/LordSlots.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/rules/Lords.h"
#include "vtk/dp/PVPRank.h"
#include "vtk/em/EMFunction.h"

#include "engine/Text.h"

using engine::Value;

ArenaCompetitorDetialLayer::ArenaCompetitorDetialLayer(int kind, const Value& record, bool isShaded)
{
	addLayout("ArenaUI_CompetitorDetail");
	onRelease("T_Bnt_Cancel", ClickSound::Close, [this] { removeFromParent(); });
	// Both tabs run the same method, which asks the tabs which one is selected.
	contents.init(*this, {{.button = "T_Btn_Accessory", .show = [this] { showSlots(); }},
	                      {.button = "T_Btn_Equipment",
	                       .show = [this] { showSlots(); },
	                       .em_function = EMFunction::equip,
	                       .sound = ClickSound::Button}});
	setCompetitorDetial(kind, record, isShaded);
}

void ArenaCompetitorDetialLayer::setCompetitorDetial(int kind, const Value& record, bool isShaded)
{
	constexpr double besideTheList = -270;
	// The shade and the close button come together with the middle position. Without them the
	// panel is moved 270 to the left and whoever holds it has to remove it.
	setPosition({isShaded ? 0 : besideTheList, 0});
	control("Panel_Shade").setVisible(isShaded);
	control("T_Bnt_Cancel").setVisible(isShaded);

	const InteractUser& player = InteractUser::getInstance();
	const bool isPlayer = kind == Player;
	const PVPRank lord(record);
	const LordPlace shown = isPlayer ? LordPlace::own(0) : LordPlace::of(lord, 0);
	showLord(*this, shown);
	control("T_Value_Level").setText("LV." + std::to_string(shown.level));
	const double fightValue =
	    isPlayer ? RoleProp::getRoleProperties().fightValue : RoleProp::userRankInfo2RolePropertiesVO(lord).fightValue;
	control("T_Value_Combat").setText(engine::numberText(fightValue));

	// Level 0 goes with the player's own items, a competitor's real level with his.
	ownerLevel = isPlayer ? 0 : lord.user_level.toInt();
	wears = isPlayer ? player.getUsedWears() : lords::decodeWashedWearsByData(lord.user_usedWears);
	equips = isPlayer ? player.getUsedEquips()
	                  : lords::getUsedEquipsByData(lord.user_usedEquips, lord.user_equipEnchantments);
	// Each new lord starts on the accessories. The items and the level must be stored by now,
	// since showSlots reads them.
	contents.select(1);
	showSlots();

	const std::vector<HeroPtr> heroes =
	    (isPlayer ? player.getLineUp() : lords::decodeLineUp(lord.user_usedHeroes, lord.user_affilicateHeroes))
	        .mainHeroes();
	const Value heroStars = isPlayer ? player.record().heroStars : lord.heroStars;
	// The lambda keeps its own copies of the heroes and stars, because it runs after this method
	// has returned. Places count from 1, so place 1 opens heroes[0].
	showOtherTeam(*this, heroes, lords::getHeroStarsInfoByData(heroStars), [heroes, heroStars](int place) {
		openWindow("HeroDetailLayer", heroes[place - 1], heroes, heroStars);
	});
}

void ArenaCompetitorDetialLayer::showSlots()
{
	if (contents.selected() == 1) {
		showWornAccessories(*this, wears, ownerLevel);
	} else {
		showWornEquipment(*this, equips, ownerLevel);
	}
}

static const ScreenEntry<ArenaCompetitorDetialLayer, int, Value, bool>
    entry("ArenaCompetitorDetialLayer", ArenaCompetitorDetialLayer::Player, Value(), true);
