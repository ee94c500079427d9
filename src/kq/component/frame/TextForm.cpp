/*
 * Helpers for forms: they place edit boxes, give the return key a meaning and check what was
 * typed. The checks return true for a text to be refused, and an empty text opens a dialog while
 * one that is too long gets a passing tip.
 */
#include "kq/component/frame/TextForm.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

engine::EditBox& TextForm::addEditBox(engine::Node& container, bool isPassword)
{
	constexpr int z = 5;
	constexpr std::size_t maxLength = 64;
	const auto box = engine::make<engine::EditBox>();
	box->setAnchor({0, 0});
	box->setContentSize(container.contentSize());
	box->setPassword(isPassword);
	box->setMaxLength(maxLength);
	container.addChild(box, z, z);
	return *box;
}

void TextForm::tapOnReturn(engine::EditBox& box, engine::Widget& button)
{
	box.onEdit([&button](engine::EditBox::Event event) {
		// The key must not press a button that a finger could not press. The button is held by
		// reference and has to live as long as the box can send events.
		if (event == engine::EditBox::Event::Return && button.takesTouches()) {
			button.touch(engine::TouchPhase::Ended, button.touchArea().centre());
		}
	});
}

void TextForm::focusNextOnReturn(engine::EditBox& box)
{
	box.onEdit([](engine::EditBox::Event event) {
		if (event == engine::EditBox::Event::Return) {
			engine::EditBox::focusNext();
		}
	});
}

bool TextForm::isEmpty(const std::string& text, const char* message)
{
	if (text.empty()) {
		TipsLayer::show({.text = message});
	}
	return text.empty();
}

bool TextForm::isTooLong(const std::string& text, int most)
{
	// The limit itself is still allowed: with 12, a text of 12 characters passes and one of 13
	// does not.
	const bool tooLong = engine::characterCount(text) > static_cast<std::size_t>(most);
	if (tooLong) {
		showCommonTip(LocaleGlobal::TextLenLong);
	}
	return tooLong;
}
