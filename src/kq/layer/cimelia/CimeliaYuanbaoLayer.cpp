/*
 * Runs the melting for yuanbao and holds the new treasures back until their animation has ended.
 * melt() checks money and room and sends the request; the reply first calls end() and, on success,
 * reveal(). Meanwhile the pool may change in the record, but refresh() skips drawing as long as
 * isMelting is set. The flag must therefore be cleared on each way out, and a refresh must follow.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/Costs.h"
#include "kq/interact/InteractCimelia.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/layer/cimelia/MeltingLayer.h"
#include "kq/model/SoundManager.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Timeline.h"

#include <string>

namespace {

using Design = PubDesignGlobal;

// The timelines are played and released under this name, so it must be the same as that of the
// layout.
constexpr const char* layout = "CimeliaUI_Make_RMB";

// Melts treasures for yuanbao, once or ten times at a lower price.
class CimeliaYuanbaoLayer : public MeltingLayer {
public:
	CimeliaYuanbaoLayer();

private:
	void dtor() override;
	void melt(const Request& request, int times, int price);
	void refresh();
	void reveal();
	void end();

	// From the request to the end of the animation, the pool doesn't show the new treasures yet.
	bool isMelting = false;
};

CimeliaYuanbaoLayer::CimeliaYuanbaoLayer()
    : MeltingLayer(layout,
                   {.cimelias = [] { return InteractUser::getInstance().getMoneyPoolCimelias(); },
                    .pickUp = [](int place) { return InteractCimelia::getInstance().pickupOneMoneyPool(place); },
                    .pickUpAll = [] { return InteractCimelia::getInstance().pickupAllMoneyPool(); }})
{
	control("T_RMBNeed_1").setText(std::to_string(Design::CIMELIA_MELTING_ONE_MONEY));
	control("T_RMBNeed_2").setText(std::to_string(Design::CIMELIA_MELTING_TEN_MONEY));
	onRelease("T_Btn_Make_RMB_Once", [this] {
		melt(InteractCimelia::getInstance().meltingOneByMoney(), 1, Design::CIMELIA_MELTING_ONE_MONEY);
	});
	onRelease("T_Btn_Make_RMB_Ten", [this] {
		melt(InteractCimelia::getInstance().meltingTenByMoney(), 10, Design::CIMELIA_MELTING_TEN_MONEY);
	});
	follow({&User::cimeliaMoneyPool}, [this] { refresh(); });
	engine::timelines().play(layout, "AnimationActive");
}

void CimeliaYuanbaoLayer::dtor()
{
	// This screen's own timelines go first, then the base class cleans up.
	engine::timelines().release(layout);
	MeltingLayer::dtor();
}

void CimeliaYuanbaoLayer::refresh()
{
	// A change that is skipped here isn't lost, because both end() and the end of the animation
	// call refresh() again.
	if (!isMelting) {
		showPool();
	}
}

void CimeliaYuanbaoLayer::melt(const Request& request, int times, int price)
{
	if (!Costs().money(price).cover()) {
		return;
	}
	const int room = Design::MAX_CIMELIA_MONEY_POOL_PACK_NUM - InteractUser::getInstance().getMoneyPoolCount();
	// With room for 8, melting once goes ahead and melting ten times is refused. A single melting
	// fails just when no place is left, hence the different tips.
	if (room < times) {
		return showCommonTip(times > 1 ? LocaleGlobal::metingTenPackageShort : LocaleGlobal::cimeliaMoneyPoolFull);
	}
	// The result is added with |=, so that a false from ask() doesn't clear the flag while an
	// earlier melting is still being shown.
	isMelting |=
	    ask(request,
	        {.onSuccess = [this](const Event&) { reveal(); }, .onEnd = [this] { end(); }, .refusal = Refusal::Silence});
}

// Comes before the success, which starts the animation.
void CimeliaYuanbaoLayer::end()
{
	isMelting = false;
	// The delay lets reveal() run first and set the flag again, so after a success this refresh
	// draws nothing. After a failure the flag stays clear and the pool is drawn.
	once(0, [this] { refresh(); });
}

void CimeliaYuanbaoLayer::reveal()
{
	isMelting = true;
	SoundManager::getInstance().playEffect("ui_new_hero");
	// The new treasures appear here. Clearing the flag must come before refresh(), which would
	// otherwise skip the drawing.
	engine::timelines().play(layout, "AnimationTreasure_Hunt", whileHere([this] {
		                         isMelting = false;
		                         refresh();
	                         }));
}

const ScreenEntry<CimeliaYuanbaoLayer> entry("CimeliaYuanbaoLayer");

} // namespace
