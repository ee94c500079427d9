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
	if (FunctionManager::getInstance().isFunctionOpened(EMFunction::activity_7days_pack)) {
		openScreen("FuliMainLayer", EMActivityViewType::SEVEN_DAYS_PACKS);
	} else {
		openWindow("SevenDaysTipsLayer", true);
	}
}

constexpr CityEntry entries[] = {
    {"btnTerritories", EMFunction::seige, [] { openScreen("SeigeLayer"); }},
    {"btnDailyFight", EMFunction::shilian, [] { openScreen("DailymissionLayer"); }},
    {"btnFairy", EMFunction::activity, [] { openScreen("FuliMainLayer"); }},
    {"btnBar", EMFunction::bar, [] { openScreen("BarLayer"); }},
    {"btnSearch", EMFunction::research, [] { openScreen("NewExploreLayer"); }},
    {"btnPvp", EMFunction::pvp, [] { openScreen("ArenaLayer"); }},
    {"btnDungeons", EMFunction::fight, openCampaign},

    {"btnShop", EMFunction::shop, [] { openScreen("ShopMainLayer"); }},
    {"btnFund", 0, [] { openWindow("ActicityMainLayer", EMActivityViewType::SEVEN_DAYS_FUNDS); }},
    {"btnActivity", 0, [] { openWindow("ActicityMainLayer"); }},
    {"Panel_recharge", EMFunction::recharge, [] { Offers::getInstance().offerRecharge(); }},

    {"btnChat", EMFunction::chat, openChat},
    {"btnReward", EMFunction::reward, [] { openWindow("RewardMainLayer"); }},
    {"btnList", EMFunction::list, openRanks},
    {"btnAnnouncement", EMFunction::announcement, [] { openScreen("NoticeLayer"); }},

    {"T_Panel_Giving", 0, openGifts},
    {"btnMelee", EMFunction::melee, openMelee},
    {"activityChangAn", EMFunction::activityChangAn},
    {"activitySupremacy", EMFunction::activitySupremacy, [] { openScreen("GuildFightEmperorLayer"); }},

    {"btnRole", EMFunction::role, [] { openScreen("RoleLayer"); }},
    {"btnSkills", EMFunction::skill, [] { openScreen("RoleSkillLayer"); }},
    {"btnEnchantress", EMFunction::beauty, [] { openScreen("BeautyMainLayer"); }},
    {"btnHero", EMFunction::hero, [] { openScreen("HeroesLayer"); }},
    {"btnEquip", EMFunction::equip, [] { openScreen("EquipsLayer"); }},
    {"btnStyle", EMFunction::style, [] { openScreen("StyleMainView"); }},

    {"btnDailyMission", EMFunction::dailytask, [] { openScreen("DailyTaskLayer"); }},
    {"btnSocial", EMFunction::society, nullptr, "btnSociety"},
    {"btnTreasure", EMFunction::cimelia, [] { openScreen("CimeliaLayer"); }},

    {"btnSuperMerchant", EMFunction::activity_secret_shop,
     [] { openScreen("FuliMainLayer", EMActivityViewType::SUPER_MYSTERY_SHOP); }},
    {"btnTransformation", EMFunction::morph, [] { openScreen("MorphLayer"); }},
    {"btnElves", EMFunction::protoss, [] { openScreen("starSpriteMainLayer"); }},

    {"btnEmperor", EMFunction::battleSupremacy, [] { openScreen("GuildFightEmperorLayer"); }, "btnHuangcheng"},
    {"btnChangAn", EMFunction::battleChangAn},
    {"btnGuild", EMFunction::guild, [] { openScreen("GuildLayer"); }},
};

} // namespace

std::span<const CityEntry> CityEntry::all()
{
	return entries;
}

std::string CityEntry::guideKey() const
{
	return "MainScene+" + std::string(guideName.empty() ? button : guideName);
}
