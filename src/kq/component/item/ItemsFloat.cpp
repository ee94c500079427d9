/*
 * Shows gained items as notices that rise and fade, one after another. The free functions hand
 * their items to one shared queue, where counted items of the same kind are merged while they
 * wait. A repeating timer looks at the front item on each tick, lets a new hero be celebrated
 * first and then shows the notice. The timer cancels itself on the first tick that finds the queue
 * empty, and the next items start it again.
 */
#include "kq/component/item/ItemsFloat.h"

#include "kq/component/dialog/ShowNewHeroLayer.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Quality.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Actions.h"
#include "engine/NearestInt.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <deque>
#include <utility>

using engine::control;
using engine::scheduler;

namespace {

constexpr double ITEM_CREATE_INTERVAL = 0.4;
constexpr double ITEM_VIEW_NUM = 3;
constexpr double ITEM_FADEOUT_TIME = 0.4;
constexpr double ITEM_FADEIN_TIME = 0.8;

class ItemsFloat : public engine::Living {
public:
	void insertFloatItems(const std::vector<ItemVO>& items);

private:
	void ticker();
	// Returns whether the item's notice has to wait for the end of a celebration.
	bool celebrate(const ItemVO& item);

	std::deque<ItemVO> Rewardfloats;
	engine::Handle tick;
	// A celebration is on the screen.
	bool stopAction = false;
	// The first item in the queue has been celebrated.
	bool isCelebrated = false;
};

void showNotice(const ItemVO& item)
{
	// A notice rises 3 * 70 = 210 in 3 * 0.4 = 1.2 seconds, which is exactly one row in the 0.4
	// seconds before the next notice appears.
	constexpr double rowHeight = 70;
	const auto notice = Unit::create("Explore_ItemUnit", "Panel_ItemUnit");
	showItem(control(*notice, "Panel_Item"), item, {.isShowNum = false, .canclick = false});
	engine::Widget& text = control(*notice, "T_Text_GainDetail");
	text.setText(item.fullName() + " x " + engine::numberText(item.count));
	text.setTextColor(Utils::getColorByquality(item.quality));
	// The fade-in of 0.8 seconds runs beside the move of 1.2 seconds, so the notice is fully
	// visible for the last 0.4 seconds of its way. The fade-out follows the move, and the notice
	// is gone after 1.6 seconds.
	notice->setOpacity(0);
	notice->run(engine::fadeIn(ITEM_FADEIN_TIME));
	// At a steady pace, so that the notices never cover each other.
	notice->run(engine::sequence(engine::moveBy(ITEM_CREATE_INTERVAL * ITEM_VIEW_NUM, {0, ITEM_VIEW_NUM * rowHeight}),
	                             engine::fadeOut(ITEM_FADEOUT_TIME), engine::removeSelf()));
	windows::open(notice, windows::Reward);
	SoundManager::getInstance().playEffect("ui_item_get");
}

} // namespace

void ItemsFloat::insertFloatItems(const std::vector<ItemVO>& items)
{
	for (const ItemVO& item : items) {
		// Who opens many boxes in a row reads how much they have brought together.
		const auto waiting = std::ranges::find_if(Rewardfloats, [&item](const ItemVO& each) {
			// The front item stays in the queue during its celebration, so it can still grow until
			// its notice is created.
			return item.isCounted() && each.em_properties == item.em_properties && each.id == item.id;
		});
		if (waiting != Rewardfloats.end()) {
			engine::increase(waiting->count, item.count);
		} else if (item.count > 0) {
			// An item with a count of 0 or less that matches nothing in the queue gets no notice.
			Rewardfloats.push_back(item);
		}
	}
	// The direct call shows the first item without a delay of one interval. While the timer runs,
	// new items just join the queue, because an extra tick would put two notices closer together
	// than a row.
	if (!scheduler().runs(tick)) {
		tick = scheduler().every(
		    ITEM_CREATE_INTERVAL, [this] { ticker(); }, life());
		ticker();
	}
}

void ItemsFloat::ticker()
{
	// The timer runs one tick longer than the queue has items. What arrives in that interval
	// therefore still keeps its distance from the last notice.
	if (Rewardfloats.empty()) {
		return scheduler().cancel(tick);
	}
	// A notice would go with the old scene.
	if (stopAction || SceneManager::isChanging()) {
		return;
	}
	// The flag is set before the celebration starts, so later ticks for the same item skip this
	// check and go on to the notice. Otherwise the same hero would be celebrated again and again.
	if (!std::exchange(isCelebrated, true) && celebrate(Rewardfloats.front())) {
		return;
	}
	showNotice(Rewardfloats.front());
	Rewardfloats.pop_front();
	isCelebrated = false;
}

bool ItemsFloat::celebrate(const ItemVO& item)
{
	if (const auto hero = newHeroIn(item)) {
		// Set before the call: if the callback runs within showNewHero, the flag is false again on
		// return and the notice follows in the same tick.
		stopAction = true;
		showNewHero(*hero, engine::whileAlive(life(), [this] { stopAction = false; }));
	}
	return stopAction;
}

void floatRewards(const engine::Value& rewards)
{
	floatRewards(Rewards::decode(rewards));
}

void floatRewards(const std::vector<ItemVO>& items)
{
	engine::single<ItemsFloat>().insertFloatItems(items);
}

void floatRewards(const engine::Value& rewards, const std::vector<ItemVO>& expected)
{
	// Items in the reply take precedence, even if they differ from the expected ones.
	const std::vector<ItemVO> items = Rewards::decode(rewards);
	if (items.empty() && expected.empty()) {
		return showCommonTip(LocaleGlobal::tipGet);
	}
	floatRewards(items.empty() ? expected : items);
}
