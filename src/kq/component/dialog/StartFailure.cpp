/*
 * Builds a small dialog from a layout held in the code, puts the reason into it and ends the game
 * when the button is tapped.
 */
#include "kq/component/dialog/StartFailure.h"

#include "kq/layer/ScreenBase.h"
#include "kq/model/DataWarehouse.h"

#include "engine/Director.h"
#include "engine/Json.h"
#include "engine/Layout.h"

namespace {

// Must remain valid JSON, since the parsed result is dereferenced without a check. The names are
// those looked up below.
constexpr const char* layout = R"({"name": "StartFailure", "children": [
	{"name": "Panel_Shade", "inset": 0, "background": "shade", "touch": true},
	{"name": "Panel_TextBox", "width": 640, "children": [
		{"name": "T_Text", "lines": 3},
		{"name": "T_Btn_Commit", "text": "确定"}]}]})";

} // namespace

void showStartFailure(std::string_view reason)
{
	constexpr int z = 1000;
	const auto root = engine::layouts().build("StartFailure", *engine::readJson(layout));
	engine::control(*root, "T_Text").setText(reason);
	ScreenBase::onRelease(engine::control(*root, "T_Btn_Commit"), [] { DataWarehouse::getInstance().ExitGame(); });
	// A scene must be running by now, as the dialog has no other place to go.
	engine::director().runningScene()->addChild(root, z);
}
