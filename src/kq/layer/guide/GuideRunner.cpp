/*
 * Takes guides from a list and carries out their steps, showing at most one layer at a time.
 * doSteps() moves to the next step and doStep() starts it; then the runner waits until an event
 * reaches happened() and matches the step's completeCondition, which leads back to doSteps(). When
 * the steps run out, or a layer's patience does, endGuide() clears guide and step and goes on to
 * the next guide. Both must be cleared first, since startDoGuideOneByOne() returns at once while
 * guide is set.
 */
#include "kq/layer/guide/GuideRunner.h"

#include "kq/component/item/ItemUnEnough.h"
#include "kq/dm/GuideDM.h"
#include "kq/dm/GuideStepDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/layer/guide/GuideNpcTalkLayer.h"
#include "kq/layer/guide/GuideWidgetClickLayer.h"
#include "kq/model/FunctionManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/scene/SceneManager.h"

#include "host/City.h"

#include "engine/Actions.h"
#include "engine/Log.h"
#include "engine/Text.h"

#include <string>
#include <utility>

using engine::Value;

namespace {

// The numbers of both enums are compared with guideCommand and guideCondition in the guide data,
// so they can't be changed on one side alone.
enum Command { Click = 1, Talk = 2, Wait = 3, Sound = 6 };
enum Condition { Clicked = 1, TalkOver = 2, TimeOver = 3, Done = 4, AnimationOver = 5 };

struct Report {
	std::string_view event;
	Condition condition;
	std::string_view what; // the field that tells what has happened
};

constexpr Report reports[] = {{GuideHandler::EVENT_WIDGET_CLICK, Clicked, "widget"},
                              {GuideHandler::EVENT_TALK_OVER, TalkOver, ""},
                              {GuideHandler::EVENT_TIME_OVER, TimeOver, ""},
                              {GuideHandler::EVENT_DONE, Done, "done"},
                              {GuideHandler::EVENT_ANIMATION_OVER, AnimationOver, "animation"}};

// In seconds. What a guide waits for comes much earlier if it comes at all.
constexpr double patienceWithControls = 5;
constexpr double patienceWithEvents = 30;

} // namespace

GuideRunner::GuideRunner(std::vector<int> guideIds) : guideIds(std::move(guideIds))
{
	for (const auto& [name, condition, what] : reports) {
		listen(GuideHandler::getInstance(), name,
		       [this, condition, what](const Event& event) { happened(condition, event[what].text()); });
	}
	for (const std::string_view event :
	     {ZK_GAME_EVENT_WALK_TO_COMPLETE, ZK_GAME_EVENT_FOCUS_COMPLETE, ZK_GAME_EVENT_UNFOCUS_COMPLETE}) {
		// These events count as Done, with their own name as what was done. A step awaits one by
		// giving that name in its completeCondition.
		listen(event, [this, event] { happened(Done, event); });
	}
}

void GuideRunner::startDoGuideOneByOne()
{
	if (guide) {
		return;
	}
	ItemUnEnough::Close();
	// The loop passes over guides that are pointless now or aren't found. guideIndex moves on for
	// them too, so they aren't tried again.
	while (!guide && guideIndex < guideIds.size()) {
		const int id = guideIds[guideIndex++];
		const bool isPointless = id == GuideHandler::NEW_EQUIP_GUIDE && !GuideHandler::hasNewEquip();
		guide = isPointless ? nullptr : PubModel::getInstance().getGuide(id);
	}
	// The last tap may have led to another scene. The other guides then wait until the player is back in the city.
	if (!guide || SceneManager::isChanging()) {
		return removeFromParent();
	}
	stepIndex = 0;
	doSteps();
}

void GuideRunner::doSteps()
{
	show(nullptr);
	// Steps count from 1. After the last one, the index finds no step, which ends the guide.
	step = guide->steps[++stepIndex];
	if (!step) {
		return endGuide();
	}
	// A step marked as complete has the guide reported before its own action starts, so the report
	// doesn't depend on the steps that follow.
	if (step->complete) {
		finishGuide();
	}
	doStep();
}

void GuideRunner::doStep()
{
	const Value& values = step->command["stringValues"];
	const std::string& first = values[1].text();
	switch (step->command["guideCommand"].integer()) {
	case Click:
		if (first == "MainScene+btnGuild") {
			SharedValues::getInstance().societysShow = true;
		}
		return show(engine::make<GuideWidgetClickLayer>(first, patienceWithControls,
		                                                [this, first] { giveUp("找不到按钮" + first + " == nil"); }));
	// A talk without lines shows nothing and counts as over at once.
	case Talk: return values.size() > 0 ? show(engine::make<GuideNpcTalkLayer>(values)) : happened(TalkOver, "");
	case Wait: return waitForEvent(step->command["numValues"][1].number());
	// A sound has no condition to wait for, so the next step starts immediately.
	case Sound: SoundManager::getInstance().playEffect(first); return doSteps();
	default: return waitForEvent();
	}
}

void GuideRunner::happened(int guideCondition, std::string_view what)
{
	// Between guides there is no step, and events that come then are ignored.
	if (!step) {
		return;
	}
	const Value& awaits = step->completeCondition;
	// For a click, the expected name is the control's key in the command; for the other
	// conditions, it stands in completeCondition.
	const Value& names = guideCondition == Clicked ? step->command : awaits;
	if (awaits["guideCondition"] == guideCondition && names["stringValues"][1].text() == what) {
		doSteps();
	} else if (guideCondition == TalkOver) {
		waitForEvent();
	}
}

void GuideRunner::endGuide()
{
	finishGuide();
	const bool announces = guide->id >= GuideHandler::firstAnnouncing;
	guide = nullptr;
	step = nullptr;
	// If that call doesn't come within patienceWithEvents, the layer makes it instead, so the
	// remaining guides still run.
	if (announces && FunctionManager::getInstance().start()) {
		// The city calls startDoGuideOneByOne() after the announcement.
		show(engine::make<GuideWidgetClickLayer>("", patienceWithEvents, [this] { startDoGuideOneByOne(); }));
	} else {
		startDoGuideOneByOne();
	}
}

void GuideRunner::giveUp(const std::string& reason)
{
	engine::log("[ERROR]<GuideWidgetClickLayer :" + reason + "> endGuide");
	endGuide();
}

void GuideRunner::finishGuide() const
{
	const int id = guide->id;
	// Guides from firstAnnouncing on are not reported to the server.
	if (id < GuideHandler::firstAnnouncing) {
		engine::log("向服务器记录引导#" + std::to_string(id));
		InteractInfo::getInstance().finishGuide(id).send();
	}
}

// Nothing can be tapped meanwhile.
void GuideRunner::waitForEvent(double seconds)
{
	// The patience comes on top of the wait: a step of 3 seconds sends EVENT_TIME_OVER after 3 and
	// is given up after 33.
	show(engine::make<GuideWidgetClickLayer>("", seconds + patienceWithEvents, [this] {
		giveUp("the event " + step->completeCondition["stringValues"][1].text() + " does not come");
	}));
	if (seconds > 0) {
		const auto tell = [] { GuideHandler::getInstance().dispatchEvent({GuideHandler::EVENT_TIME_OVER}); };
		layer->run(sequence(engine::wait(seconds), engine::call(tell)));
	}
}

void GuideRunner::show(engine::NodePtr next)
{
	if (layer) {
		layer->removeFromParent();
	}
	layer = std::move(next);
	if (layer) {
		addChild(layer);
	}
}
