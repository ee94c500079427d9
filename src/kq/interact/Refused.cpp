/*
 * Reduces a reply to whether its result code differs from SUCCESS, and shows the code's text as a
 * toast or dialog; with Silence, the return value is the only sign of a refusal.
 */
#include "kq/interact/Refused.h"

#include "api/EventProtocol.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/Refusal.h"

bool refused(const Event& reply, Refusal refusal)
{
	const int code = resultCode(reply.values());
	if (code == EMError::SUCCESS) {
		return false;
	}
	const std::string text = refusalText(code);
	if (refusal == Refusal::Toast) {
		showCommonTip(text);
	} else if (refusal == Refusal::Dialog) {
		TipsLayer::show({.text = text});
	}
	return true;
}
