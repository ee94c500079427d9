#include "kq/layer/city/BeforeFight.h"

#include "kq/component/frame/Windows.h"
#include "kq/dm/StyleDM.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/SharedValues.h"
#include "vtk/em/EMBeforeFight.h"

void autoOpenBeforeFightView()
{
	const SharedValues& shared = SharedValues::getInstance();
	switch (shared.BeforeFightViewType) {
	case EMBeforeFight::COPY:
		if (!shared.isClickMission) {
			openScreen("MissionMainLayer");
		}
		return;
	case EMBeforeFight::ELITE_COPY: openScreen("MissionMainLayer"); return openScreen("EliteMissionMainLayer");
	case EMBeforeFight::SEARCH: return openScreen("NewExploreLayer");
	case EMBeforeFight::PVP: return openScreen("ArenaLayer");
	case EMBeforeFight::GUILD: {
		constexpr int beast = 2;
		return openScreen("GuildLayer", beast);
	}
	case EMBeforeFight::HEROFIGHT:
	case EMBeforeFight::ATTACK_CASTLE:
	case EMBeforeFight::DEFENCE_CASTLE:
	case EMBeforeFight::ENDLESSS: return openScreen("DailymissionLayer");
	case EMBeforeFight::SEIGE: return openScreen("SeigeLayer");
	case EMBeforeFight::STYLE:
		return openScreen("StyleFightAndWakeLayer", PubModel::getInstance().getStyle(shared.last_style_id));
	case EMBeforeFight::CHAOS: return openScreen("ActivityMeleeLayer");
	default: return;
	}
}
