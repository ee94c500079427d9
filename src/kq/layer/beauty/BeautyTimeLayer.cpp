/*
 * Lets the player pick a duration and a product, and previews what the beauties would earn. The
 * buttons only change timeIndex or em_properties and then call refresh(), which redraws everything
 * from these two fields. commit() reads the same fields and hands them to the caller through the
 * callbacks in Answers.
 */
#include "kq/layer/beauty/BeautyTimeLayer.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/util/Text.h"
#include "vtk/em/EMBeautySlimTime.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include <array>
#include <string>

using Utils::numbered;

namespace {

// By the numbers of their buttons. The last one stands for no choice; the layout hides it.
constexpr std::array hours{EMBeautySlimTime::HOUR_1, EMBeautySlimTime::HOUR_3, EMBeautySlimTime::HOUR_10, 0};
// The places match the numbers of the controls: COIN belongs to Item_1, HERO_SOUL to Item_3.
constexpr std::array products{EMProperties::COIN, EMProperties::MONEY, EMProperties::HERO_SOUL};

} // namespace

// The parameters hide the fields of the same names here. The callbacks go through this-> because
// `answers` the parameter has been moved from, and a choice has to reach the field that refresh()
// reads.
BeautyTimeLayer::BeautyTimeLayer(const LevelBeautySlimDM& room, const std::vector<BeautyPtr>& beauties,
                                 int em_properties, Answers answers)
    : PopUp("EnchantressUI_TimeChoose", "Panel_TimeChoose"), room(room), beauties(beauties),
      answers(std::move(answers)), em_properties(em_properties)
{
	for (int number = 1; number <= std::ssize(hours); ++number) {
		onRelease(numbered("T_Btn_Time_", number),
		          {ClickSound::None, numbered("EnchantressUI_Lingering+T_Btn_Time_", number)}, [this, number] {
			          timeIndex = number;
			          refresh();
		          });
	}
	for (int number = 1; const int product : products) {
		const ItemVO item({.em_properties = product});
		showItem(control(numbered("Panel_Icon_", number)), item, {.isShowNum = false, .canclick = false});
		control(numbered("T_Text_Name_", number)).setText(item.name);
		onRelease(numbered("Item_", number),
		          {ClickSound::Button, numbered("EnchantressUI_Lingering+T_Panel_Item_", number)}, [this, product] {
			          this->em_properties = product;
			          refresh();
		          });
		// Counts up only after all controls of this product have been named.
		++number;
	}
	onRelease("T_Btn_Cancel", ClickSound::Close, [this] {
		this->answers.closed();
		Close();
	});
	onRelease("T_Btn_Commit", {ClickSound::Button, "EnchantressUI_TimeChoose+T_Btn_Commit"}, [this] { commit(); });
	refresh();
}

void BeautyTimeLayer::refresh()
{
	for (int number = 1; number <= std::ssize(hours); ++number) {
		control(numbered("T_Btn_Time_", number)).setSelected(number == timeIndex);
	}
	for (int number = 1; const int product : products) {
		control(numbered("T_HoverLight_", number++)).setVisible(product == em_properties);
	}
	// Buttons count from 1 and the array from 0, so button 3 reads hours[2], which is HOUR_10.
	const int time = hours.at(timeIndex - 1);
	control("T_Icon").setPicture(ItemVO({.em_properties = em_properties}).icon);
	control("T_ValueOutput").setText(room.outputText(em_properties, beauties, time));
	control("T_Icon_RMB").setPicture(ItemVO({.em_properties = EMProperties::MONEY}).icon);
	// The second output line shows the money earned beside the product. It is hidden when money is
	// itself the product and already stands in the first line.
	control("T_Icon_RMB").setVisible(em_properties != EMProperties::MONEY);
	control("T_Value_RMB").setVisible(em_properties != EMProperties::MONEY);
	control("T_Value_RMB").setText(LevelBeautySlimDM::getOutputMoney(beauties).during(time));
}

void BeautyTimeLayer::commit()
{
	const int time = hours.at(timeIndex - 1);
	// Without a duration the player gets a tip and the dialog stays open, with neither callback
	// called.
	if (time == 0) {
		return showCommonTip(LocaleGlobal::NOBEAUTYTIME);
	}
	// The caller hears of the closing first. `start` is copied into the callback for Close(),
	// which therefore needs nothing from the dialog when it runs.
	answers.closed();
	// A second tap while the dialog closes changes nothing.
	Close([start = answers.start, time, product = em_properties] { start(time, product); });
}
