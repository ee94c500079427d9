/*
 * Shows the level of the guild's beast and lets the player train or fight it. How many free
 * trainings and fights are left is worked out from the counters in the player's membership record,
 * and the same functions serve the display and the checks before a request. Both requests load the
 * guild again when they end. The page is drawn anew from InteractGuild when InteractUser reports a
 * changed record.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Rights.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/guild/GuildBuilding.h"
#include "kq/model/reddots/Marks.h"
#include "kq/rules/Attempts.h"
#include "kq/rules/Levels.h"
#include "kq/scene/SceneManager.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMRankType.h"
#include "vtk/em/EmVipRight.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Item.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Text.h"

#include <algorithm>

using Design = PubDesignGlobal;

namespace {

// The beast of the guild. All members train it, and fight it for coins: the more damage, the more of them.
class GuildMonsterLayer : public Layer {
public:
	GuildMonsterLayer();

private:
	void refresh();
	void train();
	void train(bool isPaid);
	void fight();
};

// Tells the shared GuildBuilding what is special about this house. The level and the upgrade are
// pointers to members, so the building can read the current guild and make the request itself.
const GuildBuilding::Kind beastHouse{.name = "神兽殿",
                                     .level = &Guild::petHouseLevel,
                                     .cost = Design::guild_upgrade_pet_house_wealth_cost,
                                     .upgrade = &AbsInteractGuild::upgradePetHouse,
                                     .upgraded = LocaleGlobal::MOSTERTEMPLEUP};

// Needs a membership record, as the pointer isn't checked. `refresh` makes sure of it before it
// counts anything.
const UserGuild& membership()
{
	return *InteractGuild::getInstance().userGuild;
}

// Not below 0, because `refresh` shows one panel for more than 0 and the other for exactly 0. At
// -1, neither would be visible.
int trainingsLeft()
{
	const double allowedByVip = Utils::calAddRigtLevelAndnum(EmVipRight::train_pet_num).current.times;
	return std::max(0, freeTrainingsLeft(membership().feedTimes.toInt(), allowedByVip));
}

// Not below 0, because `fight` turns the player away only at exactly 0.
int fightsLeft()
{
	return std::max(0, beastFightsLeft(membership().attackPetTimes.toInt()));
}

void loadGuild()
{
	InteractGuild::getInstance().loadMyGuild().send();
}

void enterFight()
{
	// The player may have been expelled from the guild meanwhile.
	if (const auto& guild = InteractGuild::getInstance().guild) {
		// The scene gets the level that follows from the beast's experience at this moment, not
		// the one last drawn on the page.
		SceneManager::relpaceScene("SceneMonster", Utils::getGuildBeastLevel(guild->petExp.number()).level);
	}
}

GuildMonsterLayer::GuildMonsterLayer()
{
	addLayout("GuildUI_Monster");
	Unit::showIn(control("Panel_Building"), engine::make<GuildBuilding>(beastHouse));
	Unit::showIn(control("Panel_Heroimg"), ZKCreatureDisplayAPI::createWithName("jinchan"));
	control("Value_RMBCost").setText(std::to_string(Design::GUILD_MONEY_TRAIN_PET));
	onRelease("T_Btn_Train", [this] { train(); });
	onRelease("T_Btn_Challenge", [this] { fight(); });
	onRelease("Button_Monster", [] {
		openWindow("RankMainLayer", EMRankType::HurtPetRank, InteractGuild::getInstance().guild->name.text());
	});
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void GuildMonsterLayer::refresh()
{
	const auto& guild = InteractGuild::getInstance().guild;
	// Both records are needed: the guild holds the beast's experience, the membership the
	// counters.
	const bool isMember = guild && InteractGuild::getInstance().userGuild;
	control("Panel_Beast").setVisible(isMember);
	control("Panel_Deeds").setVisible(isMember);
	if (!isMember) {
		return;
	}
	// `exp` and `needed` belong to the same level. With 50 and 200, the bar stands at 25 percent.
	const auto [level, exp] = Utils::getGuildBeastLevel(guild->petExp.number());
	const double needed = Design::guild_pet_level_exp(level);
	control("T_Text_Level").setText(LocaleGlobal::LEVELS + std::to_string(level));
	control("T_Value_EXP").setText(engine::numberText(exp) + "/" + engine::numberText(needed));
	control("T_EXPProgressBar").setPercent(100 * exp / needed);

	const int trainings = trainingsLeft();
	control("Panel_FreeTimes").setVisible(trainings > 0);
	control("Panel_FreeTimes/T_Value_Times").setText(std::to_string(trainings));
	// Takes the place of the free times as soon as none are left.
	control("Panel_RMB").setVisible(trainings == 0);
	// The dot stands for free trainings only; a training that costs money doesn't raise it.
	Utils::setReddot(control("T_Btn_Train"), trainings > 0);
	control("T_Btn_Challenge/T_Value_Times").setText(std::to_string(fightsLeft()));
	Utils::setReddot(control("T_Btn_Challenge"), fightsLeft() > 0);
}

// Free trainings are used up first and start without a question. After that, each one has to be
// confirmed with its price.
void GuildMonsterLayer::train()
{
	if (trainingsLeft() > 0) {
		return train(false);
	}
	constexpr int price = Design::GUILD_MONEY_TRAIN_PET;
	// The money is compared when the player confirms, not when the dialog opens, since it may
	// change in between.
	const auto pay = whileHere([this] {
		if (InteractUser::getInstance().record().money < price) {
			return showCommonTip(LocaleGlobal::lackMoney);
		}
		train(true);
	});
	TipsBuyWnd::show({.text = LocaleGlobal::tip_buy_guildPet(price), .amount = std::to_string(price), .onOk = pay});
}

void GuildMonsterLayer::train(bool isPaid)
{
	// The contribution isn't taken from the reply. It is added from the design data, so that it
	// floats up together with the rewards of the server.
	const auto reward = [](const Event& reply) {
		floatRewards(reply["rewards"], {ItemVO({.em_properties = EMProperties::GUILD_CONTRIBUTION,
		                                        .count = Design::GUILD_TRAIN_PET_CONTRIBUTION_GET})});
	};
	// The usual message for a refusal is silenced because `onRefusal` shows its own. `changes`
	// names the counter that this request moves, the one behind `trainingsLeft`.
	ask(InteractGuild::getInstance().trainPet(isPaid),
	    {.onSuccess = reward,
	     .onRefusal = [](const Event&) { showCommonTip(LocaleGlobal::GUILDMOSTERFAILD); },
	     .onEnd = loadGuild,
	     .refusal = Refusal::Silence,
	     .changes = [](const User&) { return membership().feedTimes; }});
}

void GuildMonsterLayer::fight()
{
	if (fightsLeft() == 0) {
		return showCommonTip(LocaleGlobal::MAXGUILDMOSTER);
	}
	// The scene changes only when the server has agreed to the fight. The counter named here is
	// the one behind `fightsLeft`.
	ask(InteractGuild::getInstance().startGuildPet(),
	    {.onSuccess = [](const Event&) { enterFight(); },
	     .onEnd = loadGuild,
	     .changes = [](const User&) { return membership().attackPetTimes; }});
}

const ScreenEntry<GuildMonsterLayer> entry("GuildMonsterLayer");

} // namespace
