#pragma once

#include "engine/Node.h"

#include <functional>
#include <string>
#include <string_view>

// Dialogs that ask a question, confirm a purchase or report a problem. At most one of each kind is open: a new one
// replaces the old one, whose functions are then never called.
//
//	TipsLayer::show({.text = LocaleGlobal::GAME_EXIT_COMFIRM, .onOk = [] { exitGame(); }});
struct Question {
	// The running scene if none is given.
	engine::Node* parent = nullptr;
	// A kind with a title of its own keeps it if none is given.
	std::string title = "";
	std::string text = "";
	// The price, in dialogs that show one.
	std::string amount = "";
	// Called when the dialog has shrunk away. They may open the next one.
	std::function<void()> onOk = nullptr;
	std::function<void()> onCancel = nullptr;
	// While this life lasts, the dialog must be answered: when another dialog or a new scene has replaced it, it comes
	// back. The default has ended already.
	engine::Life insists = {};
	// Shows the text, a number, in a panel of its own.
	bool showNumberPanel = false;
};

// A question with OK and Cancel.
class TipsLayer {
public:
	static void show(Question question);
};

// A message with OK only.
class TipsWndSingle {
public:
	static void show(Question question);
};

// Asks before something is spent.
class TipsBuyWnd {
public:
	static void show(Question question);
};

// Shows a price before a purchase.
class TipBuyMoneyWnd {
public:
	static void show(Question question);
};
