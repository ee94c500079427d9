/*
 * Gives account forms their input boxes and checks what was typed. Both checks tell the player the
 * reason themselves and return true when the input can't be used, so a caller only has to stop.
 */
#include "kq/layer/login/AccountForm.h"

#include "kq/component/TipCommon.h"
#include "kq/component/TipsWnd.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Text.h"

engine::EditBox& AccountForm::addEditBox(engine::Node& container, bool isPassword)
{
	constexpr int z = 5;
	const auto box = engine::make<engine::EditBox>();
	box->setAnchor({0, 0});
	box->setContentSize(container.contentSize());
	box->setPassword(isPassword);
	container.addChild(box, z, z);
	return *box;
}

bool AccountForm::isIncomplete(const std::string& account, const std::string& password)
{
	// The account goes first: if both are empty, only its message appears.
	const char* const missing = account.empty()    ? LocaleGlobal::NOACCOUNT
	                            : password.empty() ? LocaleGlobal::NOPASSWORD
	                                               : nullptr;
	if (missing) {
		TipsLayer::show({.text = missing});
	}
	return missing;
}

bool AccountForm::isTooLong(const std::string& account, const std::string& password)
{
	// Lengths count characters, not bytes, and a text of exactly the maximum length still passes.
	const bool tooLong = engine::characterCount(account) > PubDesignGlobal::ACCOUNT_MAXLEN ||
	                     engine::characterCount(password) > PubDesignGlobal::PASSWORDS_NAMEMAXLEN;
	if (tooLong) {
		showCommonTip(LocaleGlobal::TextLenLong);
	}
	return tooLong;
}
