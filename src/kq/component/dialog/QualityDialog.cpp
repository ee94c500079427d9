/*
 * Keeps a list of chosen qualities in step with four check boxes. Each box reports its change to
 * choose, which edits the list, and the sell button calls commit of the derived class, which also
 * decides whether the dialog closes.
 */
#include "kq/component/dialog/QualityDialog.h"

#include "vtk/em/EMQuality.h"

#include "engine/Controls.h"

#include <algorithm>

using engine::Value;

QualityDialog::QualityDialog(const std::string& title, std::vector<Value> chosen, ClickSound sound)
    : PopUp("PackageUI_AutoSell", "Panel_AutoSell", "T_Btn_Close", sound), qualities(std::move(chosen))
{
	control("Text_Title").setText(title);
	for (const auto& [name, quality] :
	     {std::pair("T_Btn_Green", EMQuality::GREEN), std::pair("T_Btn_Blue", EMQuality::BLUE),
	      std::pair("T_Btn_Purple", EMQuality::PURPLE), std::pair("T_Btn_Orange", EMQuality::ORANGE)}) {
		auto& box = control<engine::CheckBox>(name);
		box.setSelected(std::ranges::find(qualities, Value(quality)) != qualities.end());
		box.onChange([this, quality](bool isChosen) { choose(quality, isChosen); });
	}
	onRelease("T_Btn_Cancel", sound, [this] { Close(); });
	onRelease("T_Btn_Sell", sound, [this] { commit(); });
}

void QualityDialog::choose(int quality, bool isChosen)
{
	// Erasing first prevents duplicates and moves a quality ticked again to the end: {GREEN, BLUE}
	// becomes {BLUE, GREEN}.
	std::erase(qualities, Value(quality));
	if (isChosen) {
		qualities.push_back(quality);
	}
}
