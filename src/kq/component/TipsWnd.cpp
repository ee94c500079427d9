/*
 * Shows modal questions of four kinds, each described by a constant with its layout and control
 * names. showDialog removes the kind's open dialog, builds the new one, lets fill set the texts
 * and answer wire the buttons, and then adds it to the parent or the running scene. A tapped
 * button shrinks the box, runs its function and removes the layer; the cleanup that follows runs
 * whenGone, which undoes the guide's lock or asks again. The dialogs share one map of weak
 * pointers, keyed by the addresses of the constants.
 */
#include "kq/component/TipsWnd.h"

#include "kq/component/WaitingBar.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/util/SceneManager.h"

#include "host/ZKGameDataCache.h"

#include "engine/Director.h"
#include "engine/Single.h"

#include <map>

using engine::control;
using engine::Node;

namespace {

struct Kind {
	const char* layout;
	const char* okButton;
	const char* cancelButton;
	// Names the control for the text; `amount` may be null where the kind has no separate sum, and
	// `cancelButton` where it has only one button.
	const char* text;
	const char* amount;
	// After this button the dialog that is shrinking away is no longer the kind's open one: the next one opens beside
	// it.
	bool okForgets;
	bool keepsTitle = false;
};

constexpr Kind question{"TipsUi", "T_Btn_Commit", "T_Btn_Cancel", "T_Text", nullptr, false};
constexpr Kind notice{"TipsUi_Highest", "T_Btn_Commit", nullptr, "T_Text", nullptr, true};
constexpr Kind spending{"TipsUi_Consumption", "T_Btn_Commit", "T_Btn_Cancel", "T_Text", "T_Text_Number", false};
constexpr Kind price{"HeroesMainUI_Buy", "Btn_Buy", "T_Btn_Cancel", "T_Text_Content", "T_Text_Money", true, true};

// The open dialog of each kind.
std::weak_ptr<Node>& openDialog(const Kind& kind)
{
	// The address is the key, so a kind must be passed on by reference: a copy would get an entry
	// of its own. The pointer is weak, since the parent owns the dialog; a closed one simply fails
	// to lock.
	return engine::single<std::map<const Kind*, std::weak_ptr<Node>>>()[&kind];
}

void fill(const Kind& kind, Node& layer, const Question& asked)
{
	// An empty title keeps the layout's own only for `price`; for the other kinds it clears the
	// control.
	if (!kind.keepsTitle || !asked.title.empty()) {
		control(layer, "T_Title").setText(asked.title);
	}
	control(layer, kind.text).setText(asked.text);
	if (kind.amount) {
		control(layer, kind.amount).setText(asked.amount);
	}
	if (Node* numberPanel = layer.find("Panel_Treasure")) {
		numberPanel->setVisible(asked.showNumberPanel);
		// The number takes the place of the ordinary text, which is set above but hidden here.
		if (asked.showNumberPanel) {
			control(*numberPanel, "T_Text_Number").setText(asked.text);
			control(layer, kind.text).setVisible(false);
		}
	}
}

// What a button does: once, and the function after the dialog has shrunk away.
void answer(const Kind& kind, Node& layer, const char* button, ClickSound sound, bool forgets,
            std::function<void()> function)
{
	// The layer is held by reference, so `life` must be tested after the function has run. If OK
	// of a `question` opens another `question`, showDialog removes this layer, and a second
	// removal would touch a destroyed object.
	const auto act = [&kind, &layer, life = layer.life(), forgets, function = std::move(function)] {
		// Both buttons go dead at once, so that a second tap during the shrinking can't run a
		// function again.
		for (const char* each : {kind.okButton, kind.cancelButton}) {
			if (each) {
				control(layer, each).setTouchEnabled(false);
			}
		}
		// With the entry emptied, a dialog that opens during the shrinking doesn't remove this
		// one, and this one's function still runs.
		if (forgets) {
			openDialog(kind).reset();
		}
		AnimationManager::smallOut(control(layer, "Panel_TextBox"), [&layer, life, function] {
			if (function) {
				function();
			}
			if (life) {
				layer.removeFromParent();
			}
		});
	};
	ScreenBase::onRelease(control(layer, button), sound, act);
}

void showDialog(const Kind& kind, Question asked);

void whenGone(const Kind& kind, const Node& layer, const Question& asked)
{
	if (asked.beforeGuide) {
		GuideHandler::getInstance().setWidgetTouchEnabled(true);
	}
	// Without a parent of its own the dialog lies on the scene. If that no longer runs, the scene
	// is going, and not just the dialog.
	const bool wentWithScene = !asked.parent && !layer.parent()->isRunning();
	// Who returns to the login begins anew.
	if (asked.insists && wentWithScene && SceneManager::isChanging()) {
		// The scenes are still changing here, so this call only schedules the question for later.
		showDialog(kind, asked);
	}
}

void showDialog(const Kind& kind, Question asked)
{
	// The scheduled call tests this again, so the question waits as long as the change lasts.
	if (!asked.parent && SceneManager::isChanging()) {
		// It would go with the old scene, and nobody would have read it.
		engine::scheduler().once(0, [&kind, asked = std::move(asked)] { showDialog(kind, asked); });
		return;
	}
	WaitingBar::CloseWaiting();
	// The old dialog must go before the guide's touches are switched off below, because its
	// whenGone switches them on again.
	if (const auto old = openDialog(kind).lock()) {
		old->removeFromParent();
	}
	Node* const parent = asked.parent ? asked.parent : engine::director().runningScene();
	// Without a scene the question is dropped, and neither function runs.
	if (!parent) {
		return;
	}
	const auto layer = engine::make<engine::Layer>();
	layer->addChild(ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/" + std::string(kind.layout) + ".json"));
	fill(kind, *layer, asked);
	answer(kind, *layer, kind.okButton, ClickSound::Button, kind.okForgets, asked.onOk);
	if (kind.cancelButton) {
		answer(kind, *layer, kind.cancelButton, ClickSound::Close, true, asked.onCancel);
	}
	openDialog(kind) = layer;
	if (asked.beforeGuide) {
		GuideHandler::getInstance().setWidgetTouchEnabled(false);
	}
	// The handler holds the layer by reference, as a shared pointer would make the layer keep
	// itself alive. The question is copied, so that whenGone can ask it again.
	layer->onNodeEvent([&kind, &layer = *layer, asked](engine::NodeEvent event) {
		if (event == engine::NodeEvent::Cleanup) {
			whenGone(kind, layer, asked);
		}
	});

	constexpr int inParent = 100;
	constexpr int inScene = 1000;
	asked.parent ? parent->addChild(layer, inParent) : parent->addChild(layer, inScene, inScene);
	AnimationManager::bigBack(control(*layer, "Panel_TextBox"));
}

} // namespace

void TipsLayer::show(Question asked)
{
	showDialog(question, std::move(asked));
}

void TipsWndSingle::show(Question asked)
{
	asked.showNumberPanel = false;
	showDialog(notice, std::move(asked));
}

void TipsBuyWnd::show(Question asked)
{
	showDialog(spending, std::move(asked));
}

void TipBuyMoneyWnd::show(Question asked)
{
	showDialog(price, std::move(asked));
}
