/*
 * Shows the pot of the daily meals and lets the player eat. The state of the meal is worked out
 * when the screen opens and again every second, and texts, button and pot follow when it has
 * changed. A tap judges the state anew and asks the server only while a meal is served.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/dm/ActivityDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/Meals.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/rules/Meals.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivity.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Clock.h"
#include "engine/Single.h"

#include <optional>

namespace {

// The lid comes off the pot once in a run of the client. Later the meal is on the table at once.
struct Lid {
	bool isOff = false;
};

// The meals at noon and in the evening, which bring stamina.
class ActivityFoodLayer : public Layer {
public:
	// Takes the arguments of an activity's panel but uses neither, so the entry below needs no
	// examples.
	ActivityFoodLayer(const Found<ActivityDM>&, const engine::Value&);

private:
	enum class Meal { Cooking, Served, Eaten };

	static Meal currentMeal();
	void update();
	void showPot(std::string_view action, bool loops, std::string_view endEvent = "");
	void serve();
	void eat();

	// Empty until the first update(), which therefore sets up the screen in whatever state the
	// meal is.
	std::optional<Meal> shown;
};

// When the next meal is served, or the current one.
std::string mealTime()
{
	const auto& [noon, evening] = Utils::meals;
	const int hour = engine::deviceClock().calendar(Utils::getServerTime()).hour;
	// From the hour in which the noon meal ends up to and including evening.end, this is the
	// evening meal. At other hours, also late at night, it is the noon meal.
	const Utils::Meal& meal = hour >= noon.end && hour <= evening.end ? evening : noon;
	return std::to_string(meal.begin) + "-" + std::to_string(meal.end);
}

constexpr std::string_view lidIsOff = "ui_effect_kaiguo";

ActivityFoodLayer::ActivityFoodLayer(const Found<ActivityDM>&, const engine::Value&)
{
	addLayout("ActivityUi_Food");
	onRelease("T_Btn_Eat", ClickSound::None, [this] { eat(); });
	// Passes no end event, so showPot() also enables the button again.
	listen(lidIsOff, [this] { showPot("meishi", true); });
	showDuring("Text_Double", EMActivity::GET_DAILY_LIFE_DOUBLE);
	every(1, [this] { update(); });
	update();
}

ActivityFoodLayer::Meal ActivityFoodLayer::currentMeal()
{
	// A meal time in which the player can't eat counts as eaten.
	return Utils::canEat() ? Meal::Served : Utils::getCurrentMeal() ? Meal::Eaten : Meal::Cooking;
}

void ActivityFoodLayer::update()
{
	control("T_Text_Time").setText(LocaleGlobal::WATINGFORTIME(mealTime()));
	const Meal meal = currentMeal();
	// Without this, the effect would start again every second.
	if (shown == meal) {
		return;
	}
	const bool isServed = meal == Meal::Served;
	control("T_Text_GoToEat").setVisible(isServed);
	control("T_Text_Fasting").setVisible(!isServed);
	control("T_Btn_Eat").setBright(isServed);
	if (isServed) {
		serve();
	} else if (meal == Meal::Cooking || !shown) {
		// When Served turns into Eaten, the pot is left alone, so that the effect started by eat()
		// goes on. A screen opened after the meal has no pot yet and gets the waiting one.
		showPot("dengdai", true);
	}
	shown = meal;
}

void ActivityFoodLayer::showPot(std::string_view action, bool loops, std::string_view endEvent)
{
	control("Panel_Food").removeAllChildren();
	Utils::addEffect(control("Panel_Food"), "ui_tilihuifu", action, loops, true, endEvent);
	// Nobody eats before the lid is off.
	control("T_Btn_Eat").setEnabled(endEvent != lidIsOff);
}

void ActivityFoodLayer::serve()
{
	// Yields the old value, so the first call plays the opening and later ones skip it.
	if (std::exchange(engine::single<Lid>().isOff, true)) {
		showPot("meishi", true);
	} else {
		showPot("kaiguo", false, lidIsOff);
	}
}

void ActivityFoodLayer::eat()
{
	// Outside the meals the button is only dimmed, so taps still arrive and get an answer.
	switch (currentMeal()) {
	case Meal::Cooking: return showCommonTip(LocaleGlobal::WATINGFORFOOD);
	case Meal::Eaten: return showCommonTip(LocaleGlobal::ALREADYEATEN);
	case Meal::Served: break;
	}
	const auto tell = [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		showPot("kaichi", false);
	};
	// Also after a refusal: the meal may have been eaten on another device.
	ask(InteractActivity::getInstance().getDailyLife(),
	    {.onSuccess = tell, .onEnd = [] { InteractActivity::getInstance().loadActivityDatas().send(); }});
}

const ScreenEntry<ActivityFoodLayer, Found<ActivityDM>, engine::Value> entry("ActivityFoodLayer");

} // namespace
