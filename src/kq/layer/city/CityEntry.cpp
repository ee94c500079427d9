/*
 * Holds the table that ties each button of the city to its feature, its action, its red dot and
 * its name in the guide. FeatureButtons goes through it to wire the taps and to decide which
 * buttons are there. Most actions just open a screen; the few that need a check or a reset first
 * have a function of their own above the table.
 */
#include "kq/layer/city/CityEntry.h"

#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/hub/Offers.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMFunction.h"

namespace {

void openCampaign()
{
	// After a fight of the kind COPY, autoOpenBeforeFightView() opens the missions only while this
	// flag is false, so entering from here has to clear it.
	SharedValues::getInstance().isClickMission = false;
	openScreen("MissionMainLayer");
}

void openChat()
{
	InteractUser::getInstance().resetChatTip();
	openScreen("ChatLayer");
}

void openMelee()
{
	// The screen opens only if FunctionOpenTips() returns false; otherwise the tap ends with that
	// call.
	if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::melee)) {
		openScreen("ActivityMeleeLayer");
	}
}

void openRanks()
{
	if (!FunctionManager::getInstance().FunctionOpenTips(EMFunction::list)) {
		openScreen("RankMainLayer");
	}
}

// Shows what each of the first seven days brings.
void openGifts()
{
	// The row of this button has feature 0, so it is there before the pack is unlocked. That is
	// why the tap itself has to tell the two states apart.
	if (FunctionManager::getInstance().isFunctionOpened(EMFunction::activity_7days_pack)) {
		openScreen("FuliMainLayer", EMActivityViewType::SEVEN_DAYS_PACKS);
	} else {
		openWindow("SevenDaysTipsLayer", true);
	}
}

// The actions are plain function pointers, so a lambda here can't capture anything. FeatureButtons
// looks up every button name in the layout, and finds a feature by its first row, but never by 0,
// which several rows share. A row without an action gets no tap from the table;
// FeatureButtons::onTap() can add one, as it does for btnSocial. That button and btnGuild have the
// same dot, so the dot can still be seen while the guild's button is folded away.
constexpr CityEntry entries[] = {
    {"btnTerritories", EMFunction::seige, [] { openScreen("SeigeLayer"); }, dots::siege},
    {"btnDailyFight", EMFunction::shilian, [] { openScreen("DailymissionLayer"); }, dots::trials},
    {"btnFairy", EMFunction::activity, [] { openScreen("FuliMainLayer"); }, dots::welfareHub},
    {"btnBar", EMFunction::bar, [] { openScreen("BarLayer"); }, dots::recruiting},
    {"btnSearch", EMFunction::research, [] { openScreen("NewExploreLayer"); }},
    {"btnPvp", EMFunction::pvp, [] { openScreen("ArenaLayer"); }, dots::arena},
    {"btnDungeons", EMFunction::fight, openCampaign, dots::campaign},

    {"btnShop", EMFunction::shop, [] { openScreen("ShopMainLayer"); }},
    {"btnFund", 0, [] { openWindow("ActicityMainLayer", EMActivityViewType::SEVEN_DAYS_FUNDS); }, dots::activityHub},
    {"btnActivity", 0, [] { openWindow("ActicityMainLayer"); }, dots::activityHub},
    {"Panel_recharge", EMFunction::recharge, [] { Offers::getInstance().offerRecharge(); }},

    {"btnChat", EMFunction::chat, openChat},
    {"btnReward", EMFunction::reward, [] { openWindow("RewardMainLayer"); }, dots::rewardBox},
    {"btnList", EMFunction::list, openRanks},
    {"btnAnnouncement", EMFunction::announcement, [] { openScreen("NoticeLayer"); }},

    {"T_Panel_Giving", 0, openGifts},
    {"btnMelee", EMFunction::melee, openMelee},
    {"activityChangAn", EMFunction::activityChangAn},
    {"activitySupremacy", EMFunction::activitySupremacy, [] { openScreen("GuildFightEmperorLayer"); }},

    {"btnRole", EMFunction::role, [] { openScreen("RoleLayer"); }, dots::wears},
    {"btnSkills", EMFunction::skill, [] { openScreen("RoleSkillLayer"); }, dots::skills},
    {"btnEnchantress", EMFunction::beauty, [] { openScreen("BeautyMainLayer"); }, dots::beauties},
    {"btnHero", EMFunction::hero, [] { openScreen("HeroesLayer"); }, dots::heroes},
    {"btnEquip", EMFunction::equip, [] { openScreen("EquipsLayer"); }, dots::equipment},
    {"btnStyle", EMFunction::style, [] { openScreen("StyleMainView"); }, dots::styles},

    {"btnDailyMission", EMFunction::dailytask, [] { openScreen("DailyTaskLayer"); }, dots::dailyTasks},
    {"btnSocial", EMFunction::society, nullptr, dots::guild, "btnSociety"},
    {"btnTreasure", EMFunction::cimelia, [] { openScreen("CimeliaLayer"); }, dots::cimelias},

    {"btnSuperMerchant", EMFunction::activity_secret_shop,
     [] { openScreen("FuliMainLayer", EMActivityViewType::SUPER_MYSTERY_SHOP); }},
    {"btnTransformation", EMFunction::morph, [] { openScreen("MorphLayer"); }},
    {"btnElves", EMFunction::protoss, [] { openScreen("starSpriteMainLayer"); }},

    {"btnEmperor", EMFunction::battleSupremacy, [] { openScreen("GuildFightEmperorLayer"); }, nullptr, "btnHuangcheng"},
    {"btnChangAn", EMFunction::battleChangAn},
    {"btnGuild", EMFunction::guild, [] { openScreen("GuildLayer"); }, dots::guild},
};

} // namespace

std::span<const CityEntry> CityEntry::all()
{
	// The table is constant and lives as long as the program, so callers may keep the span and
	// pointers to its rows.
	return entries;
}

std::string CityEntry::guideKey() const
{
	// btnBar gives "MainScene+btnBar", while btnSocial has a name of its own for the guide and
	// gives "MainScene+btnSociety". Renaming a button in the layout therefore changes its key,
	// unless the row sets guideName.
	return "MainScene+" + std::string(guideName.empty() ? button : guideName);
}
