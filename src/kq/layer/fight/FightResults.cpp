/*
 * Builds the screens that follow a fight, on a common base with curtain, layout and title effect.
 * FightReport adds time, combo and rewards, and leaves what it found in three fields for its
 * subclasses. Control then passes from the constructor through an animation or a pause to
 * letLeave(), and from there through a touch to leave(). A victory with cards to draw turns off
 * before letLeave() and opens another screen instead.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/LevelDM.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/fight/Curtain.h"
#include "kq/model/GameOverManager.h"
#include "kq/model/PubModel.h"
#include "kq/model/SoundManager.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/util/Effects.h"
#include "kq/util/Time.h"
#include "vtk/em/EMProperties.h"

#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/Timeline.h"

using engine::Value;

namespace {

// Covers a fight that has ended. A touch anywhere leads into the city.
class FightResult : public Layer {
protected:
	FightResult(const char* layout, const char* titlePanel, const char* title);

	// From now on, a touch leads into the city.
	void letLeave();
	virtual void leave() { GameOverManager::replaceScene(); }
	void play(const char* action, std::function<void()> ended) { engine::timelines().play(layout, action, ended); }

private:
	// The timeline may still hold callbacks that use this screen, so it is released together with
	// it.
	void dtor() override { engine::timelines().release(layout); }

	// Just the pointer is kept, not the text. The subclasses pass literals, which stay valid.
	const char* const layout;
};

// Also tells how the fight went and what the player has won.
class FightReport : public FightResult {
protected:
	FightReport(const char* layout, const char* title, double time, double combo, const Value& rewards);

	// The constructor of FightReport fills these three from the rewards, so the constructors of
	// subclasses can already use them to hide empty parts.
	bool hasItems = false;
	int coin = 0;
	int exp = 0;
};

class MissionResultLayer : public FightReport {
public:
	// A stage of the campaign also brings stars; with the first three of them come rewards, which the player draws from
	// the stage's five.
	MissionResultLayer(double time, double combo, const Value& rewards, const Value& starCount, Found<LevelDM> stage,
	                   const Value& first_star3_rewards);

private:
	void showStars(const Value& starCount);
};

class MissionFailedResultLayer : public FightResult {
public:
	MissionFailedResultLayer();

private:
	void leave() override;
};

// A fight against the clock, which is neither won nor lost.
class MissionOverLayer : public FightReport {
public:
	MissionOverLayer(double time, double combo, const Value& rewards)
	    : FightReport("fightUI_SettleFinish", "ui_zhandoujieshu", time, combo, rewards)
	{
		control("List_items").setVisible(hasItems);
		control("EXP").setVisible(exp > 0);
		play("AnimationFightEnd", [this] { letLeave(); });
	}
};

// After a melee only the number of defeated players counts.
class MeleeOverLayer : public FightResult {
public:
	explicit MeleeOverLayer(int kills) : FightResult("fightUI_SettleKill", "T_Panel_Victory", "ui_zhandoujieshu")
	{
		control("T_Value_MaxCombo").setText(std::to_string(kills));
		play("AnimationFightEnd", [this] { letLeave(); });
	}
};

} // namespace

FightResult::FightResult(const char* layout, const char* titlePanel, const char* title) : layout(layout)
{
	// The curtain is added first so that the layout lies in front of it.
	addCurtain(*this);
	addLayout(layout);
	Utils::addEffect(control(titlePanel), title, "animation", false);
}

// To be called once per screen, when its opening is over, because each call adds another listener.
void FightResult::letLeave()
{
	constexpr int beforeControls = -1;
	play("AnimationActiveExit", nullptr);
	// leave() is virtual and runs long after construction, so a lost fight reaches its own version
	// here.
	const auto onTouch = [this](engine::Point) {
		leave();
		return false;
	};
	// The priority is negative so that this listener hears a touch before the controls do. It is
	// tied to the life of the screen, which the lambda uses.
	engine::input().listenTouch(beforeControls, {.began = onTouch}, life());
}

FightReport::FightReport(const char* layout, const char* title, double time, double combo, const Value& rewards)
    : FightResult(layout, "T_Panel_Victory", title)
{
	// The cast drops the fraction: 127.9 seconds are shown as 127.
	control("T_Value_Time").setText(Utils::formatTime(static_cast<std::int64_t>(time)).all());
	control("T_Value_MaxCombo").setText(engine::numberText(combo));
	std::vector<engine::NodePtr> icons;
	// Coins and experience become numbers, and everything else becomes an icon. A second entry for
	// coins or experience would replace the first and not be added to it.
	for (const ItemVO& item : Rewards::decode(rewards)) {
		if (item.em_properties == EMProperties::COIN) {
			coin = item.count;
		} else if (item.em_properties == EMProperties::EXP) {
			exp = item.count;
		} else {
			// This kind has neither a number nor a reaction to taps.
			const bool isPlain = item.em_properties == EMProperties::STYLE_HERO;
			icons.push_back(engine::make<ItemDrop>(item, ItemLook{.isShowNum = !isPlain, .canclick = !isPlain}));
		}
	}
	hasItems = !icons.empty();
	Unit::showAll(control("Panel_ItemContainer"), icons);
	engine::input().showLate(control("Panel_ItemContainer"));
	// Zero leaves the text empty instead of showing a 0.
	control("T_Value_Money").setText(coin ? std::to_string(coin) : "");
	control("T_Value_EXP").setText(exp ? std::to_string(exp) : "");
}

MissionResultLayer::MissionResultLayer(double time, double combo, const Value& rewards, const Value& starCount,
                                       Found<LevelDM> stage, const Value& first_star3_rewards)
    : FightReport("fightUI_SettleAccounts", "ui_zhansheng", time, combo, rewards)
{
	control("List_items").setVisible(hasItems);
	control("List_Money").setVisible(coin > 0);
	control("EXP").setVisible(exp > 0);
	if (starCount) {
		showStars(starCount);
	}
	SoundManager::getInstance().playVictory();
	// The lambda copies stage and rewards, because it runs after the constructor has returned and
	// its references may be gone.
	play("AnimationFightEnd", [this, stage, first_star3_rewards] {
		// With cards to draw, letLeave() is not called, so a touch on this screen does not lead
		// into the city; the card screen takes over from here.
		if (!first_star3_rewards.text().empty()) {
			control("Text_Attention").setVisible(false);
			addChild(createScreen("MissionChooseCardLayer", stage, first_star3_rewards));
		} else {
			letLeave();
		}
	});
}

// The number picks the animation: 2 stars play "xing2". A count outside 1 to 3 has none, so it is
// logged and the screen goes on without stars.
void MissionResultLayer::showStars(const Value& starCount)
{
	const std::string action = "xing" + engine::numberText(starCount.number());
	if (starCount.number() >= 1 && starCount.number() <= 3) {
		Utils::addEffect(control("T_List_Stars"), "ui_jiesuanxingji", action, false, true, action);
	} else {
		engine::log("[ERROR]<MissionResultLayer>starCount=" + engine::numberText(starCount.number()));
	}
}

// Waits for a pause where the other results wait for their animation to end.
MissionFailedResultLayer::MissionFailedResultLayer() : FightResult("fightUI_Lose", "T_Panel_Lose", "ui_zhanbai")
{
	SoundManager::getInstance().playFail();
	// Who has been tapping all the time reads it, too.
	once(1, [this] { letLeave(); });
}

void MissionFailedResultLayer::leave()
{
	// Set before the scene is replaced, so that the next scene can already find it.
	SharedValues::getInstance().showFightAdvance = true;
	FightResult::leave();
}

static Found<LevelDM> someStage()
{
	return PubModel::getInstance().getLevel(1);
}

// Passed below as a function, like someStage(), so the model need not be ready when the static
// entries are created.
static Value someRewards()
{
	return pack(Rewards::decode(someStage()->drops));
}

// Example values in the order of the constructor: 127 seconds, a combo of 86, the drops of a
// stage, 2 stars and that stage.
static const ScreenEntry<MissionResultLayer, double, double, Value, Value, Found<LevelDM>, Value>
    victory("MissionResultLayer", 127, 86, someRewards, 2, someStage);
static const ScreenEntry<MissionFailedResultLayer> defeat("MissionFailedResultLayer");
static const ScreenEntry<MissionOverLayer, double, double, Value> over("MissionOverLayer", 60, 240, someRewards);
static const ScreenEntry<MeleeOverLayer, int> melee("MeleeOverLayer", 12);
