/*
 * Calculates what a treasure gains by eating others and sends the request for devouring a whole
 * collection. growthOf() works on the client alone and changes none of the treasures, so it serves
 * previews and plain cards alike. devourAll() leaves the result to the server and just reports it
 * by a sound or a tip.
 */
#include "kq/layer/cimelia/Devouring.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/layer/AskFor.h"
#include "kq/model/SoundManager.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/NearestInt.h"

#include <algorithm>

using Design = PubDesignGlobal;

namespace {

std::string valueText(const LevelCimeliaDM& cimelia)
{
	return "+" + cimelia.getProperties().first()->getPropertiesValueString();
}

} // namespace

Growth growthOf(const LevelCimeliaDM& cimelia, const std::vector<CimeliaPtr>& eaten)
{
	Growth growth;
	for (const CimeliaPtr& each : eaten) {
		const double offered = Design::cimelia_upgrade_exp_offer(each->cimeliaDM->exp, each->exp);
		// The cast drops the fraction of each offer before adding: two offers of 10.9 give 20, not
		// 21.
		engine::increase(growth.expGet, static_cast<std::int64_t>(offered));
	}
	int exp = cimelia.exp;
	engine::increase(exp, growth.expGet);
	// A temporary treasure with the raised experience, so that levels and values after eating come
	// from the same methods as those before.
	const LevelCimeliaDM grown(cimelia.cimeliaDM, cimelia.index, exp);
	growth.level = cimelia.getLevel();
	growth.nextLevel = grown.getLevel();
	growth.exp = static_cast<int>(grown.getCurExp());
	// The need is that of the level after the reached one: at level 4 it is that of level 5. At
	// the highest level there is none after it, so the limit keeps its own.
	growth.neededExp =
	    static_cast<int>(Design::cimelia_level_exp(std::min(growth.nextLevel + 1, Design::MAX_CIMELIA_LEVEL)));
	// valueText() reads the first property without a check, so treasures without properties must
	// be left out. Their three texts stay empty.
	if (cimelia.cimeliaDM->properties) {
		growth.property = cimelia.cimeliaDM->properties.first()->name;
		growth.value = valueText(cimelia);
		growth.nextValue = valueText(grown);
	}
	return growth;
}

void devourAll(engine::Node& screen, bool canDevour, Request request)
{
	const auto refuse = [] { showCommonTip(LocaleGlobal::cimelia_lack_devour); };
	// A refusal known beforehand saves the request. The server may still refuse, and then the
	// player gets the same tip.
	if (!canDevour) {
		return refuse();
	}
	askFor(screen, std::move(request),
	       {.onSuccess = [](const Event&) { SoundManager::getInstance().playEffect("ui_compose_success"); },
	        .onRefusal = [refuse](const Event&) { refuse(); },
	        .refusal = Refusal::Silence});
}
