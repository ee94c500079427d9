/*
 * Prepares a fight for one city of the siege. The constructor turns the raw city data into a
 * GCLDCityData, looks up the design row, and fills both sides through the same show function, with
 * Side naming the controls of each. A city below the player's current one is shown as taken and
 * can't be fought again. Otherwise either the team's fight callback or the button leads to
 * hdFight, which asks the server and changes to the battle scene on success.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/hero/TeamSlots.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/siege/Siege.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Lords.h"
#include "kq/rules/Siege.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Icons.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/SiegeDay.h"

#include "engine/Text.h"

#include <cmath>

using engine::control;
using engine::Value;
using engine::Widget;

namespace {

// A city of the siege: the player and his team beside those of the player who holds it.
class SeigeOpenLayer : public Layer {
public:
	SeigeOpenLayer(const Value& data, int myRank);

private:
	void showDefenders();
	void hdFight();

	// The order of these fields matters, because members are initialised in the order of
	// declaration: cityNum is read from gcldData, and dm is looked up by cityNum.
	const Value data;
	const GCLDCityData gcldData;
	const int cityNum;
	const Found<SeigeLevelDM> dm;
};

// The names of the controls that show a lord.
struct Side {
	const char* panel;
	const char* level;
	const char* vipSign;
	const char* vip;
	const char* name;
	const char* fightValue;
};
constexpr Side mine{"Panel_TeamInfo_2", "T_Text_MyGuildName", "Image_VIP",
                    "T_Text_Number",    "T_Text_MyName",      "T_Num_user_combat"};
constexpr Side theirs{"Panel_TeamInfo_P_2", "T_Text_MyGuildName_P", "Image_VIP_0",
                      "T_Text_Number_0",    "T_Text_MyName_P",      "T_Num_Suggest_combat"};

// Both panels have a T_Icon_user, so the controls are searched within the side's own panel and not
// on the whole screen.
void show(engine::Node& screen, const Side& side, const LordPlace& lord, double fightValue)
{
	Widget& panel = control(screen, side.panel);
	control(panel, "T_Icon_user").setPicture(Utils::getPortrait(lord.em_roleType));
	control(panel, side.level).setText("Lv." + engine::numberText(lord.level));
	control(panel, side.name).setText(lord.name);
	control(panel, side.vip).setText(engine::numberText(lord.vip));
	// The VIP number and its sign are hidden together in the zh_TW edition, for both lords.
	control(panel, side.vip).setVisible(!isZh_TW());
	control(panel, side.vipSign).setVisible(!isZh_TW());
	control(panel, side.fightValue).setText(engine::numberText(fightValue));
}

// What the city yields grows with the player's level.
std::vector<ItemVO> dropsOf(const SeigeLevelDM& city)
{
	// The level is read when the screen is built. Each count is scaled by the item's kind and this
	// level, so the design row holds base amounts, not what is shown.
	const int level = InteractUser::getInstance().record().level;
	std::vector<ItemVO> items = Rewards::decode(city.drops);
	for (ItemVO& item : items) {
		item.count = siegeDropCount(item.em_properties, item.count, level);
	}
	return items;
}

SeigeOpenLayer::SeigeOpenLayer(const Value& data, int myRank)
    : data(data), gcldData(data), cityNum(gcldData.city_num.toInt()),
      dm(PubModel::getInstance().getAllSeigeLevels()[cityNum])
{
	addLayout("DailyMission_OpenUI");
	CommonTitleLayer::addTo(*this, {.title = dm ? dm->name : "", .onBack = [this] { removeFromParent(); }});
	control("T_text_Percent")
	    .setText(std::to_string(cityNum) + "/" + std::to_string(PubModel::getInstance().getAllSeigeLevels().size()));
	// A city without a design row gets an empty title and no drops, while the rest of the screen
	// is still filled.
	if (dm) {
		showItems(control("T_Panel_ItemContainer"), dropsOf(*dm));
	}
	const auto title = PubModel::getInstance().getPvpRankInfoByRank(myRank);
	// A rank to which no title belongs leaves the text empty.
	control("T_Text_MyTitle").setText(title ? LocaleGlobal::pvpTitle(title->title) : "");
	show(*this, mine, LordPlace::own(0), RoleProp::getRoleProperties().fightValue);
	show(*this, theirs, LordPlace::of(gcldData, 0), RoleProp::userRankInfo2RolePropertiesVO(gcldData).fightValue);
	showDefenders();

	// If the siege stands at city 3, city 2 is taken and city 3 is open. A taken city gets a
	// TeamFight without onFight and a disabled button, so both ways into hdFight are closed.
	const bool isTaken = cityNum < InteractUser::getInstance().getSeigeDay().city;
	showBattleTeam(*this, isTaken ? TeamFight() : TeamFight{.onFight = [this] { hdFight(); }});
	control("T_Panel_Dead").setVisible(isTaken);
	control("T_Btn_Fight").setEnabled(!isTaken);
	onRelease("T_Btn_Fight", {ClickSound::Button, "DailyMission_OpenUI+T_Btn_Fight"}, [this] { hdFight(); });
}

void SeigeOpenLayer::showDefenders()
{
	const std::vector<HeroPtr> heroes =
	    lords::decodeLineUp(gcldData.user_usedHeroes, gcldData.user_affilicateHeroes).mainHeroes();
	// Places count from 1 and the vector from 0, so place 1 opens heroes[0]. The handler captures
	// its own copy of the list, which outlives this method, and passes it on whole beside the
	// chosen hero.
	showOtherTeam(*this, heroes, lords::getHeroStarsInfoByData(gcldData.heroStars), [this, heroes](int place) {
		openWindow("HeroDetailLayer", heroes[place - 1], heroes, gcldData.heroStars);
	});
}

void SeigeOpenLayer::hdFight()
{
	// The hit points are read once and captured, so the request and the scene work from the same
	// values even if the player's data changes before the reply. The server gets them rounded
	// down, the scene gets them as they are.
	const SiegeHp hp = SiegeHp::ofPlayer();
	ask(InteractActivity::getInstance().startGCLDfight(cityNum, std::floor(hp.left), std::floor(hp.maximum)),
	    [this, hp](const Event& reply) {
		    SceneManager::relpaceScene("SceneSeigeFight", data, dm->stage_levels, reply["rewards"], cityNum, hp.left,
		                               hp.maximum);
	    });
}

} // namespace

static const ScreenEntry<SeigeOpenLayer, Value, int> entry("SeigeOpenLayer");
