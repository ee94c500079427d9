/*
 * Maps the kind of fight kept in SharedValues to the windows that open in the city: four kinds
 * share DailymissionLayer, and a kind without a case opens nothing.
 */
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
			openWindow("MissionMainLayer");
		}
		return;
	// Both windows open, the elite missions after the main ones.
	case EMBeforeFight::ELITE_COPY: openWindow("MissionMainLayer"); return openWindow("EliteMissionMainLayer");
	case EMBeforeFight::SEARCH: return openWindow("NewExploreLayer");
	case EMBeforeFight::PVP: return openWindow("ArenaLayer");
	// The braces end the scope of the constant here; without them the later cases would jump past
	// its initialisation, which does not compile.
	case EMBeforeFight::GUILD: {
		constexpr int beast = 2;
		return openWindow("GuildLayer", beast);
	}
	case EMBeforeFight::HEROFIGHT:
	case EMBeforeFight::ATTACK_CASTLE:
	case EMBeforeFight::DEFENCE_CASTLE:
	case EMBeforeFight::ENDLESSS: return openWindow("DailymissionLayer");
	case EMBeforeFight::SEIGE: return openWindow("SeigeLayer");
	case EMBeforeFight::STYLE:
		return openWindow("StyleFightAndWakeLayer", PubModel::getInstance().getStyle(shared.last_style_id));
	case EMBeforeFight::CHAOS: return openWindow("ActivityMeleeLayer");
	default: return;
	}
}
