/*
 * Lets the player choose between two lords and then starts the first fight. The table of lords
 * names the controls, effects and sounds of each, and the methods loop over it to treat both sides
 * alike. ChooseSex holds the choice: choose() changes it and runs the swap, while showFigures()
 * and showButtons() set the panels from it. Both buttons also feed a tap sequence that makes
 * create() open the name window instead of the fight.
 */
#include "kq/component/dialog/WaitingBar.h"
#include "kq/component/frame/Windows.h"
#include "kq/model/HotConfig.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/Scene.h"
#include "kq/scene/SceneManager.h"
#include "kq/sdk/Editions.h"
#include "kq/util/Globals.h"
#include "vtk/em/EMRoleType.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Particles.h"
#include "engine/Timeline.h"

#include <iterator>
#include <string>

using engine::Point;
using engine::TouchPhase;
using engine::Widget;

namespace {

// The timelines are filed under the layout's name too, so dtor() releases what choose() has
// played.
constexpr const char* layout = "LoginUI_CreatRole";

struct Lord {
	int em_roleType;
	const char* panel;
	const char* figurePanel;
	const char* skeleton;
	const char* effectPanel;
	const char* effect;
	const char* button;
	const char* voice;
	const char* timeline;
	double outwards; // the direction to the edge of the window
};

// The first entry matches the initial ChooseSex, and its voice is heard when the scene opens. A
// change of order must keep the two in step.
constexpr Lord lords[] = {
    {EMRoleType::MALE, "T_Panel_RoleMaleContainer", "Panel_RoleMaleContainer", "nanzhujiao",
     "Panel_RoleMaleEffectContainer", "honghuo", "T_Btn_rolemale", "jq_60", "AnimationMaleChosen", -1},
    {EMRoleType::FEMALE, "T_Panel_RoleFemaleContainer", "Panel_RoleFemaleContainer", "nvzhujiao",
     "Panel_RoleFemaleEffectContainer", "lanhuo", "T_Btn_rolefemale", "jq_61", "AnimationFemaleChosen", 1},
};

void addFigure(Widget& panel, const char* skeleton)
{
	const auto figure = ZKCreatureDisplayAPI::createWithName(skeleton);
	figure->setPosition({panel.contentSize().width / 2, 0});
	panel.addChild(figure);
}

// An account without a player chooses between two lords. The chosen one stands in front, the other one in the shade.
class SceneRole : public Scene {
public:
	SceneRole();

private:
	void dtor() override;
	void createLayerRole();
	void choose(int em_roleType);
	void showFigures();
	void showButtons(bool areLocked);
	void doClick(int em_roleType);
	void create();

	int ChooseSex = EMRoleType::MALE;
	int clickCount = 0;
};

} // namespace

SceneRole::SceneRole()
{
	load({[this] { createLayerRole(); }});
}

void SceneRole::dtor()
{
	SoundManager::getInstance().stopMusic();
	engine::timelines().release(layout);
}

void SceneRole::createLayerRole()
{
	addLayout(layout);
	engine::coverWindow(control("Mountains"));
	for (const Lord& lord : lords) {
		addFigure(control(lord.figurePanel), lord.skeleton);
		const std::string effect = std::string("editor/particle/stage/") + lord.effect + ".plist";
		control(lord.effectPanel).addChild(engine::make<engine::Particles>(effect));
		// The reference stays valid, since the table outlives the scene.
		onRelease(lord.button, ClickSound::None, [this, &lord] {
			doClick(lord.em_roleType);
			choose(lord.em_roleType);
		});
		// A touch on either panel swaps the lords, whichever of them is in front.
		control(lord.panel).onTouch([this](Widget&, TouchPhase phase) {
			if (phase != TouchPhase::Began) {
				choose(ChooseSex == EMRoleType::MALE ? EMRoleType::FEMALE : EMRoleType::MALE);
			}
		});
	}
	addFigure(control("Panel_RoleFemaleWeaponContainer"), "nvzhujiaodao");
	onRelease("T_Btn_CreateRole", ClickSound::None, [this] { create(); });
	showFigures();
	showButtons(false);
	SoundManager::getInstance().playMusic("bg_role_select");
	SoundManager::getInstance().playEffect(lords[0].voice);
}

// The lords swing aside and change places. Nothing can be chosen meanwhile.
void SceneRole::choose(int em_roleType)
{
	constexpr double apart = 0.3;
	constexpr double together = 0.2;
	ChooseSex = em_roleType;
	showButtons(true);
	SoundManager::getInstance().playBtnClick();
	for (const Lord& lord : lords) {
		const bool isChosen = lord.em_roleType == ChooseSex;
		// If the male lord is chosen, he moves by (-200, -20) and then (200, -20), which leaves
		// him 40 lower, while the female lord ends 40 higher. The next swap reverses this.
		// Choosing the same lord twice running would shift both panels further, which is why
		// showButtons() disables the button of the chosen one.
		const Point aside{200 * lord.outwards, isChosen ? -20.0 : 20.0};
		control(lord.panel).run(sequence(engine::moveBy(apart, aside), engine::moveBy(together, {-aside.x, aside.y})));
		if (isChosen) {
			SoundManager::getInstance().playEffect(lord.voice);
			engine::timelines().play(layout, lord.timeline);
		}
	}
	// The figures change after 0.3 seconds, when the panels are furthest apart, and the buttons
	// are free again after 0.5, when both moves are done. These waits must match the times of the
	// moves.
	run(sequence(engine::wait(apart), engine::call([this] { showFigures(); }), engine::wait(together),
	             engine::call([this] { showButtons(false); })));
}

void SceneRole::showFigures()
{
	for (const Lord& lord : lords) {
		const bool isChosen = lord.em_roleType == ChooseSex;
		Widget& panel = control(lord.panel);
		panel.setZ(isChosen ? 1 : 0);
		control(lord.figurePanel).setVisible(isChosen);
		control(lord.effectPanel).setVisible(isChosen);
		// Both panels have a control of this name, so it is looked up inside the panel and not in
		// the whole layout.
		engine::control(panel, "RoleMale").setVisible(!isChosen);
	}
}

void SceneRole::showButtons(bool areLocked)
{
	for (const Lord& lord : lords) {
		const bool isChosen = lord.em_roleType == ChooseSex;
		control(lord.button).setSelected(isChosen);
		control(lord.button).setTouchEnabled(!areLocked && !isChosen);
		control(lord.panel).setTouchEnabled(!areLocked);
	}
}

// Testers skip the first fight by tapping the buttons in this order. The wider button tells that it worked.
void SceneRole::doClick(int em_roleType)
{
	// The button of the chosen lord is disabled, so the two MALE taps in a row need a swap by
	// touching a panel in between. Such touches are not counted.
	constexpr int clickSeqs[] = {EMRoleType::FEMALE, EMRoleType::MALE, EMRoleType::MALE, EMRoleType::FEMALE};
	constexpr double wider = 1.2;
	// The test for a complete sequence comes first and keeps the index inside the array. A wrong
	// tap resets the count and is not taken as a new beginning, and a tap after completion resets
	// it too, but SKIP_NEWBIE stays set.
	if (clickCount == std::ssize(clickSeqs) || em_roleType != clickSeqs[clickCount]) {
		clickCount = 0;
	} else if (++clickCount == std::ssize(clickSeqs)) {
		globals().SKIP_NEWBIE = true;
		control("T_Btn_CreateRole").setScale(wider, 1);
	}
}

// The lord gets his name after his first fight.
void SceneRole::create()
{
	// These editions steer the lord in fights by swiping and not with a joystick.
	if (isZh_TX()) {
		// Switched off before the fight scene is requested.
		HotConfig::getInstance().switchOff("virtualBoard");
	}
	if (globals().SKIP_NEWBIE) {
		return openWindow("RoleName", ChooseSex);
	}
	SoundManager::getInstance().playEffect("ui_login_click");
	WaitingBar::create(this);
	SceneManager::relpaceScene("SceneNewbieFight", engine::Value::list({"NewBee_1"}), ChooseSex);
}

// Registers the scene by name, which is how SceneLogin reaches it although the class is local to
// these lines.
static const ScreenEntry<SceneRole> entry("SceneRole");
