#pragma once

#include "engine/Node.h"

#include <functional>
#include <string>
#include <string_view>

// Dialogs that ask a question, confirm a spending or report a problem. Of each kind one is open at most: a new one
// takes the place of the old, whose functions then never run.
//
//	TipsLayer::show({.text = LocaleGlobal::ConnectFail, .onOk = [] { retry(); }, .onCancel = [] { retry(); }});
struct Question {
	// Over the running scene when it has none.
	engine::Node* parent = nullptr;
	// Where a kind has a title of its own, it stays unless another is given.
	std::string title = "";
	std::string text = "";
	// Of what is to be spent.
	std::string amount = "";
	// Run once the dialog has shrunk away. They may open the next one.
	std::function<void()> onOk = nullptr;
	std::function<void()> onCancel = nullptr;
	// Answered before anything that a running guide asks for.
	bool beforeGuide = false;
	// Asked again on the next scene when its own goes before the answer.
	bool insists = false;
	// The text is a number and stands in a panel of its own.
	bool showNumberPanel = false;
};

// A question with OK and Cancel.
class TipsLayer {
public:
	static void show(Question question);
};

// Something to take note of.
class TipsWndSingle {
public:
	static void show(Question question);
};

// Is so much to be spent?
class TipsBuyWnd {
public:
	static void show(Question question);
};

// A price before a purchase.
class TipBuyMoneyWnd {
public:
	static void show(Question question);
};
