/*
 * Maps each known place to the screen that opens it, through one constant table. A Way pairs a
 * pointer to a row of this table with a number, such as a stage, and its methods hand that number
 * to the functions of the row. Names, pictures, unlocking and opening all come from the row, so a
 * new place needs a new row and no change to the methods. Screens are added to the running scene
 * under a fixed tag, by which they are found again for closing.
 */
#include "kq/component/item/Ways.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/PropFromDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/Missions.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/em/EMDropLocation.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Director.h"

#include <algorithm>
#include <iterator>

using Location = EMDropLocation;
using Feature = EMFunction;

// One row of the table. The functions are plain pointers, which lets the table be constant, and a
// Way can point to its row for as long as the program runs.
struct Way::Place {
	struct Names {
		std::string group;
		std::string name;
	};

	int em_dropLocation;
	int em_function;
	const char* picture;
	void (*open)(int value);
	// By default, the place has the name of its feature.
	Names (*names)(int value) = nullptr;
	// By default, players can enter the place as soon as they have its feature.
	bool (*isReached)(int value) = nullptr;
	// The value is the number of a part of the feature, which missions unlock on its own.
	bool hasParts = false;

	// The numbers of the parts follow that of the feature: value 2 gives em_function + 2. With
	// value 0 or without parts, the result is the feature itself.
	int partOf(int value) const { return em_function + (hasParts ? value : 0); }
};

namespace {

using Place = Way::Place;
using Names = Place::Names;

// Finding the screen by its tag spares keeping a pointer, which would dangle once the screen has
// been closed in another way.
constexpr int openedTag = 91;

template <class... Arguments>
void show(const char* screen, Arguments... arguments)
{
	// The arguments are copied because the function must not depend on the parameters of show. The
	// running scene is looked up only when the transition calls it.
	showTransitionFade([screen, arguments...] {
		engine::Node& scene = *engine::director().runningScene();
		scene.addChild(createScreen(screen, arguments...), windows::Window, openedTag);
	});
}

// 0 stands for no particular stage. For any other number the flag keeps its value.
void openCampaign(int stage)
{
	if (stage == 0) {
		// The map opens where the player has left it, and not at the current mission.
		SharedValues::getInstance().isClickMission = false;
	}
	show("MissionMainLayer", stage);
}

Names stage(int id)
{
	// An unknown id gives empty names, and Way::name then falls back to the name of the feature.
	const auto level = PubModel::getInstance().getLevel(id);
	return level ? Names{LocaleGlobal::MissionIndex(level->copyId) + "-" + LocaleGlobal::FUBEN, level->name} : Names();
}

// The number is that of a chapter, not of a stage. Chapters without an elite level get empty
// names, like unknown ones.
Names eliteStage(int chapterId)
{
	const auto chapter = PubModel::getInstance().getCopy(chapterId);
	return chapter && chapter->elite_level
	           ? Names{LocaleGlobal::openMissionById(chapterId) + "-" + LocaleGlobal::JINGYING,
	                   chapter->elite_level->name}
	           : Names();
}

Names trial(int em_activityCopy)
{
	// The same sum as in partOf, so the name belongs to the feature whose unlocking is checked.
	return {LocaleGlobal::ActivityFuben, LocaleGlobal::getFunctionName(Feature::shilian + em_activityCopy)};
}

// Each pair of texts makes a function of its own that fits the plain pointer in the table. As the
// texts are passed by reference, they are read at the call and not when the table is built.
template <const char* const& group, const char* const& name>
Names fixed(int)
{
	return {group, name};
}

bool isStageReached(int stage)
{
	// Relies on ids that rise in the order of play: with a levelId of 12, stage 12 is reached and
	// stage 13 is not.
	return stage <= InteractUser::getInstance().record().levelId;
}

constexpr int itemTab = 2;
constexpr int guildShopTab = 4;
constexpr auto& SHOP = LocaleGlobal::SHOP;

// The fields are given by position, so a row that needs a late one must fill those before it, as
// the trials do with nullptr for isReached. The lookup takes the first row with a location; a
// second one would never be found.
constexpr Place places[] = {
    {Location::COPY, Feature::fight, "CommonFiles/Icon_EliteDungeon", openCampaign, stage, isStageReached},
    {Location::ELITE_COPY, Feature::fight_pveElite, "CommonFiles/Icon_CopyElite",
     [](int chapter) { show("EliteMissionMainLayer", chapter); }, eliteStage, Utils::isEliteStageOpen},
    {Location::SEARCH, Feature::research, "CommonFiles/Icon_Explore", [](int) { show("NewExploreLayer"); }},
    {Location::SHOP_PROP, Feature::shop, "CommonFiles/Icon_Store", [](int) { show("ShopMainLayer", itemTab); },
     fixed<SHOP, LocaleGlobal::SHOPPROP>},
    {Location::SHOP_SECRET, Feature::activity_secret_shop, "CommonFiles/Icon_Activity",
     [](int) { show("FuliMainLayer"); }, fixed<SHOP, LocaleGlobal::SHOPSECRET>},
    {Location::SHOP_MOVE, Feature::activity_secret_shop, "CommonFiles/Icon_Activity",
     [](int) { show("FuliMainLayer"); }, fixed<SHOP, LocaleGlobal::SHOPMOVE>},
    {Location::SHOP_GUILD, Feature::guild, "CommonFiles/Friends", [](int) { show("GuildLayer", guildShopTab); },
     fixed<SHOP, LocaleGlobal::SHOPGUILD>},
    {Location::ACTIVITY_COPY, Feature::shilian, "CommonFiles/Icon_Trial", [](int) { show("DailymissionLayer"); }, trial,
     nullptr, true},
    {Location::GCLD, Feature::seige, "CommonFiles/Icon_Territories", [](int) { show("SeigeLayer"); }},
    {Location::SHOP_PVP, Feature::pvp, "CommonFiles/Icon_PVP", [](int) { show("ArenaLayer"); },
     fixed<SHOP, LocaleGlobal::SHOPPVP>},
    {Location::BAR, Feature::bar, "CommonFiles/Icon_Pub", [](int) { show("BarLayer"); }},
    {Location::BEAUTYL, Feature::beauty_xiushen, "CommonFiles/Icon_Enchantress", [](int) { show("BeautyMainLayer"); },
     fixed<LocaleGlobal::BEAUTY, LocaleGlobal::BEAUTYL>},
    {Location::DAILY_TASK, Feature::dailytask, "CommonFiles/DailyMission", [](int) { show("DailyTaskLayer"); }},
    {Location::CASH_COW, Feature::cashcow, "texture/icon/MainScene/Btn_CashCow", [](int) { show("CashCowLayer"); }},
};

} // namespace

std::optional<Way> Way::to(int em_dropLocation, int value)
{
	const auto* const place = std::ranges::find(places, em_dropLocation, &Place::em_dropLocation);
	return place == std::end(places) ? std::nullopt : std::optional(Way(*place, value));
}

std::vector<Way> Way::in(const Found<PropFromDM>& sources)
{
	std::vector<Way> ways;
	if (sources) {
		for (const engine::Value& from : sources->froms.items()) {
			const auto way = to(from["em_location"].toInt(), from["numValues1"].toInt());
			// The limit counts only places that have a row. If the first two of five sources have
			// none, the other three are all returned.
			if (way && ways.size() < most) {
				ways.push_back(*way);
			}
		}
	}
	return ways;
}

int Way::em_dropLocation() const
{
	return place->em_dropLocation;
}

std::string Way::group() const
{
	return place->names ? place->names(number).group : "";
}

std::string Way::name() const
{
	// The own name can be empty even where the row has a function for it, for example for an
	// unknown stage.
	const std::string own = place->names ? place->names(number).name : "";
	return own.empty() ? LocaleGlobal::getFunctionName(place->em_function) : own;
}

std::string Way::picture() const
{
	return place->picture;
}

bool Way::isOpen() const
{
	const FunctionManager& features = FunctionManager::getInstance();
	// A trial with number 2 needs both its feature and that feature's number + 2. Without parts,
	// both checks ask for the same feature.
	return features.isFunctionOpened(place->em_function) && features.isFunctionOpened(place->partOf(number)) &&
	       isReached();
}

bool Way::isLocked() const
{
	const FunctionManager& features = FunctionManager::getInstance();
	// The part is only asked about if the feature itself isn't locked, so the player gets one
	// message at most.
	return features.FunctionOpenTips(place->em_function) || features.FunctionOpenTips(place->partOf(number));
}

void Way::open() const
{
	// Only progress is checked here, not whether a mission has unlocked the feature; isOpen and
	// isLocked answer that.
	isReached() ? place->open(number) : showCommonTip(LocaleGlobal::FUNNOTOPEN);
}

bool Way::isReached() const
{
	// 0 means the place as a whole and needs no progress. It is tested first, so the function of
	// the row never gets 0.
	return number == 0 || !place->isReached || place->isReached(number);
}

void Way::closeOpened()
{
	if (engine::Node* const opened = engine::director().runningScene()->childByTag(openedTag)) {
		opened->removeFromParent();
	}
}
