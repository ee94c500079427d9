/*
 * Runs four kinds of dialog through the same functions, with at most one tracked as open per kind.
 * showDialog decides whether a question is shown, waits or replaces the open one; open builds the
 * layer, and answer connects its buttons. When a layer is cleaned up, whenGone frees the place and
 * showWaiting brings the next question a frame later. The state of each kind lives in its Dialogs
 * entry.
 */
#include "kq/component/dialog/TipsWnd.h"

#include "kq/component/dialog/WaitingBar.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/SoundManager.h"
#include "kq/scene/SceneManager.h"

#include "host/ZKGameDataCache.h"

#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "engine/Widget.h"

#include <deque>
#include <map>

using engine::control;
using engine::Node;

namespace {

// Describes a layout by the names of its controls. A null cancelButton or amount means that the
// layout has none.
struct Kind {
	const char* layout;
	const char* okButton;
	const char* cancelButton;
	const char* text;
	const char* amount;
	// While a dialog shrinks away after OK, the next one opens beside it in place of replacing it.
	bool okForgets;
	// An empty title then leaves the one from the layout in place.
	bool keepsTitle = false;
};

constexpr Kind question{"TipsUi", "T_Btn_Commit", "T_Btn_Cancel", "T_Text", nullptr, false};
constexpr Kind notice{"TipsUi_Highest", "T_Btn_Commit", nullptr, "T_Text", nullptr, true};
constexpr Kind spending{"TipsUi_Consumption", "T_Btn_Commit", "T_Btn_Cancel", "T_Text", "T_Text_Number", false, true};
constexpr Kind price{"HeroesMainUI_Buy", "Btn_Buy", "T_Btn_Cancel", "T_Text_Content", "T_Text_Money", true, true};

// The dialogs of one kind.
struct Dialogs {
	// Weak, because the parent node owns the layer. An expired pointer means that the place is
	// free.
	std::weak_ptr<Node> open;
	// A copy of what the open dialog asks, needed to put it back into the queue when another one
	// replaces it.
	Question question;
	// Must be answered, but another dialog or a change of scene has taken their place.
	std::deque<Question> waiting;
};

Dialogs& dialogsOf(const Kind& kind)
{
	// The key is the address, so pass on the constants above by reference: a copy of a Kind would
	// get a separate, empty entry.
	return engine::single<std::map<const Kind*, Dialogs>>()[&kind];
}

void fill(const Kind& kind, Node& layer, const Question& asked)
{
	if (!kind.keepsTitle || !asked.title.empty()) {
		control(layer, "T_Title").setText(asked.title);
	}
	control(layer, kind.text).setText(asked.text);
	if (kind.amount) {
		control(layer, kind.amount).setText(asked.amount);
	}
	// Not each layout needs this panel. If it is shown, it takes over the text, and the usual text
	// control is hidden.
	if (Node* numberPanel = layer.find("Panel_Treasure")) {
		numberPanel->setVisible(asked.showNumberPanel);
		if (asked.showNumberPanel) {
			control(*numberPanel, "T_Text_Number").setText(asked.text);
			control(layer, kind.text).setVisible(false);
		}
	}
}

// The button works once, and calls the function when the dialog has shrunk away.
void answer(const Kind& kind, Node& layer, const char* button, ClickSound sound, bool forgets,
            std::function<void()> function)
{
	// `layer` is a plain reference, so `life` is kept along with it to tell whether the layer
	// still exists.
	const auto act = [&kind, &layer, life = layer.life(), sound, forgets, function = std::move(function)] {
		SoundManager::getInstance().play(sound);
		// Both buttons are switched off, or a tap on the other one during the shrinking would give
		// a second answer.
		for (const char* each : {kind.okButton, kind.cancelButton}) {
			if (each) {
				control(layer, each).setTouchEnabled(false);
			}
		}
		if (forgets) {
			dialogsOf(kind).open.reset();
		}
		AnimationManager::smallOut(control(layer, "Panel_TextBox"), [&layer, life, function] {
			if (function) {
				function();
			}
			// The function may have opened a dialog of the same kind, which removes this layer, so
			// it is checked again before use.
			if (life) {
				layer.removeFromParent();
			}
		});
	};
	control(layer, button).onClick(act);
}

void showDialog(const Kind& kind, Question asked);

// Shows the next waiting dialog as soon as no other one of its kind is open.
void showWaiting(const Kind& kind)
{
	// Waits a frame so that the removal that led here can finish. Several pending calls do no
	// harm, since each checks the state anew.
	engine::scheduler().once(0, [&kind] {
		Dialogs& dialogs = dialogsOf(kind);
		std::erase_if(dialogs.waiting, [](const Question& question) { return !question.insists; });
		if (dialogs.waiting.empty() || !dialogs.open.expired()) {
			return;
		}
		// Tries again each frame until the scene change is over.
		if (SceneManager::isChanging()) {
			return showWaiting(kind);
		}
		// Taken out of the queue first, because showDialog may itself add to it.
		const Question next = std::move(dialogs.waiting.front());
		dialogs.waiting.pop_front();
		showDialog(kind, next);
	});
}

void whenGone(const Kind& kind, const Node& layer, const Question& asked)
{
	Dialogs& dialogs = dialogsOf(kind);
	// Another dialog may already have the place, which must then stay taken.
	if (dialogs.open.lock().get() == &layer) {
		dialogs.open.reset();
	}
	// Only dialogs without a parent of their own count here. A layer removed from a running scene
	// was answered or replaced.
	const bool wentWithScene = !asked.parent && !layer.parent()->isRunning();
	if (wentWithScene && !SceneManager::isChanging()) {
		// The player returns to the login, where everything begins anew.
		dialogs.waiting.clear();
	} else if (wentWithScene && asked.insists) {
		// At the front, because it was asked before those that wait.
		dialogs.waiting.push_front(asked);
	}
	showWaiting(kind);
}

void open(const Kind& kind, const Question& asked, Node& parent)
{
	const auto layer = engine::make<engine::Layer>();
	layer->addChild(ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/" + std::string(kind.layout) + ".json"));
	fill(kind, *layer, asked);
	answer(kind, *layer, kind.okButton, ClickSound::Button, kind.okForgets, asked.onOk);
	if (kind.cancelButton) {
		answer(kind, *layer, kind.cancelButton, ClickSound::Close, true, asked.onCancel);
	}
	// The handler captures a reference to the layer. A shared pointer stored in the layer itself
	// would keep it alive forever.
	layer->onNodeEvent([&kind, &layer = *layer, asked](engine::NodeEvent event) {
		if (event == engine::NodeEvent::Cleanup) {
			whenGone(kind, layer, asked);
		}
	});
	Dialogs& dialogs = dialogsOf(kind);
	dialogs.open = layer;
	dialogs.question = asked;

	constexpr int inParent = 100;
	constexpr int inScene = 1000;
	asked.parent ? parent.addChild(layer, inParent) : parent.addChild(layer, inScene, inScene);
	AnimationManager::bigBack(control(*layer, "Panel_TextBox"));
	engine::input().screenChanges(*layer);
}

void showDialog(const Kind& kind, Question asked)
{
	Dialogs& dialogs = dialogsOf(kind);
	if (!asked.parent && SceneManager::isChanging()) {
		// It would go with the old scene, and nobody would have read it.
		if (asked.insists) {
			dialogs.waiting.push_back(std::move(asked));
			showWaiting(kind);
		} else {
			// Asks again each frame until the change is over, so the question isn't lost.
			engine::scheduler().once(0, [&kind, asked = std::move(asked)] { showDialog(kind, asked); });
		}
		return;
	}
	WaitingBar::CloseWaiting();
	if (const auto old = dialogs.open.lock()) {
		// If both insist, the new one queues up. Otherwise it replaces the old one, which returns
		// later if it insists: with A insisting and B not, B is shown at once and A comes back
		// when B is gone.
		if (dialogs.question.insists && asked.insists) {
			dialogs.waiting.push_back(std::move(asked));
			return;
		}
		if (dialogs.question.insists) {
			// Must happen before open, which overwrites the stored question.
			dialogs.waiting.push_front(dialogs.question);
		}
		old->removeFromParent();
	}
	Node* const parent = asked.parent ? asked.parent : engine::director().runningScene();
	// Without a running scene or a given parent, the question is dropped.
	if (parent) {
		open(kind, asked, *parent);
	}
}

} // namespace

void TipsLayer::show(Question asked)
{
	showDialog(question, std::move(asked));
}

void TipsWndSingle::show(Question asked)
{
	// Whatever the caller has set, the text of a notice stays in its usual control.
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
