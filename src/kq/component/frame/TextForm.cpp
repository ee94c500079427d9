#include "kq/layer/login/AccountForm.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

engine::EditBox& AccountForm::addEditBox(engine::Node& container, bool isPassword)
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

bool AccountForm::isEmpty(const std::string& text, const char* message)
{
	if (text.empty()) {
		TipsLayer::show({.text = message});
	}
	return text.empty();
}

bool AccountForm::isTooLong(const std::string& text, int most)
{
	const bool tooLong = engine::characterCount(text) > static_cast<std::size_t>(most);
	if (tooLong) {
		showCommonTip(LocaleGlobal::TextLenLong);
	}
	return tooLong;
}
