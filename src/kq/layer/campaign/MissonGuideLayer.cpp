/*
 * Offers the one stage that the player's current mission points to, as a map with a single target.
 * The constructor looks up mission, level and boss in turn; where one is not found the next stays
 * null, so the screen still gets a title and its buttons. Tapping the boss opens the start panel,
 * whose button passes the stage to the base class.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/campaign/StageStart.h"
#include "kq/model/PubModel.h"
#include "kq/util/Icons.h"

namespace {

// A map with nothing but the stage of the current main mission.
class MissonGuideLayer : public StageStart {
public:
	MissonGuideLayer()
	{
		const PubModel& design = PubModel::getInstance();
		const auto mission = design.getMission(InteractUser::getInstance().getMissionId());
		const auto stage = mission ? design.getLevel(mission->level_id) : nullptr;
		const auto boss = stage ? design.getHero(stage->boss_id) : nullptr;
		addLayout("MissonGuideUI");
		CommonTitleLayer::addTo(*this, {.title = stage ? stage->name : "", .isAboveLayout = true});
		if (boss) {
			control("T_Btn_1").setPicture(Utils::getHeroIconName(boss->skeleton));
		}
		control("Panel_Start").setVisible(false);
		onRelease("T_Btn_1", [this] { control("Panel_Start").setVisible(true); });
		onRelease("T_Btn_back", {ClickSound::Close}, [this] { control("Panel_Start").setVisible(false); });
		// The stage is captured by value, because the local is gone by the time of the tap. A null
		// one is ignored by `startFight`.
		onRelease("T_E_Btn_Go", [this, stage] { startFight(stage); });
	}
};

} // namespace

static const ScreenEntry<MissonGuideLayer> entry("MissonGuideLayer");
