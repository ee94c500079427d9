/*
 * Shows five boxes for the worn equipment and one exchangeable page that works on the chosen
 * piece. A tab creates its page and hands it to open(), while a tap on a box just changes the
 * chosen kind; both end in refresh(), as does a changed player record. refresh() reads the
 * equipment afresh from InteractUser, redraws the boxes and passes the chosen piece to the page.
 * It uses the page without a test, so a tab has to have opened one before.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/item/EquipSlot.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/layer/equip/EquipPage.h"
#include "kq/model/reddots/Marks.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMEffectType.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Text.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

// The smithy. The player chooses one of the lord's five pieces of equipment and works on it, or composes skill books
// and gems.
class EquipsLayer : public Layer {
public:
	// The tab that is open first (EquipPage::Upgrade and so on), and the first chosen kind of equipment (EMEquip). By
	// default, the lord's weapon is strengthened.
	EquipsLayer(int tab, int em_equip);

private:
	void open(const std::shared_ptr<EquipPage>& next);
	void refresh();
	void showBox(int em_equip);

	Tabs tabs;
	std::shared_ptr<EquipPage> page;
	// A kind from EMEquip, which is also the number at the end of the box controls' names. It is
	// one more than the index in shown.
	int chosen;
	// What the boxes show.
	std::array<EquipPtr, 5> shown;
};

std::string boxed(const char* control, int em_equip)
{
	return control + std::to_string(em_equip);
}

// A kind of zero or less counts as no choice and becomes the weapon. The tab gets a similar lower
// limit through std::max below.
EquipsLayer::EquipsLayer(int tab, int em_equip) : chosen(em_equip > 0 ? em_equip : EMEquip::WU_QI_ADD_ATTACK_PHYSICS)
{
	addLayout("Equip_Main");
	CommonTitleLayer::addTo(
	    *this, {.title = LocaleGlobal::getFunctionName(EMFunction::equip), .guideKey = "Equip_Main+T_Btn_Back"});
	for (int kind = 1; kind <= std::ssize(shown); ++kind) {
		onRelease(boxed("T_Btn_EquipBox_", kind), [this, kind] {
			chosen = kind;
			refresh();
		});
	}
	// Keeps just the pointer to the factory, so a page is created when its tab is shown and not
	// while the tabs are set up. Returning to a tab therefore builds a new page.
	const auto opener = [this](std::shared_ptr<EquipPage> (*create)()) { return [this, create] { open(create()); }; };
	tabs.init(*this,
	          {{.button = "T_Btn_Strengthen",
	            .show = opener(EquipPage::upgrade),
	            .guideKey = "Equip_Main+T_Btn_Strengthen",
	            .em_function = EMFunction::equip_strengthen,
	            .dot = dots::equipUpgrade},
	           {.button = "T_Btn_Enchant",
	            .show = opener(EquipPage::enchant),
	            .guideKey = "Equip_Main+T_Btn_Enchant",
	            .em_function = EMFunction::equip_enchant},
	           {.button = "T_Btn_RiseStar",
	            .show = opener(EquipPage::inlay),
	            .guideKey = "Equip_Main+T_Btn_RiseStar",
	            .em_function = EMFunction::equip_xiangqian,
	            .dot = dots::equipInlay},
	           {.button = "T_Btn_Compose",
	            .show = opener(EquipPage::compose),
	            .guideKey = "Equip_Main+T_Btn_Compose",
	            .em_function = EMFunction::equip_hecheng,
	            .dot = dots::equipCompose}},
	          std::max(tab, EquipPage::Upgrade));
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
}

// Exchanges the page. The selected tab must already be the new one here, because this method and
// refresh() both ask tabs.selected(). At the first call there is no old page to take away.
void EquipsLayer::open(const std::shared_ptr<EquipPage>& next)
{
	if (page) {
		page->removeFromParent();
	}
	page = next;
	control("T_Panel_Equip").setVisible(tabs.selected() != EquipPage::Compose);
	control("Panel_Function").addChild(page);
	// A new page knows no piece yet; refresh() gives it one through UpdateDetail().
	refresh();
}

void EquipsLayer::refresh()
{
	const InteractUser& player = InteractUser::getInstance();
	// If nothing of the chosen kind is worn, the choice moves to the first worn piece. If nothing
	// is worn at all, it stays as it is and equip below is null.
	if (!player.getUsedEquip(chosen) && !player.getUsedEquips().empty()) {
		chosen = player.getUsedEquips().front()->em_equip;
	}
	for (int kind = 1; kind <= std::ssize(shown); ++kind) {
		showBox(kind);
	}
	const EquipPtr equip = player.getUsedEquip(chosen);
	// Composing needs no piece, so that page stays visible and may be given null. The other pages
	// are hidden without a piece and not updated, since they read it at once.
	page->setVisible(equip || tabs.selected() == EquipPage::Compose);
	if (page->isVisible()) {
		page->UpdateDetail(equip);
	}
}

// Highlight, touch and red dot depend on the choice and the tab, so they are set at each call.
// Texts and pictures depend on the piece alone and are renewed when it has been exchanged.
void EquipsLayer::showBox(int em_equip)
{
	const EquipPtr equip = InteractUser::getInstance().getUsedEquip(em_equip);
	engine::Widget& box = control(boxed("T_Btn_EquipBox_", em_equip));
	control(boxed("T_HoverLight_", em_equip)).setVisible(equip && em_equip == chosen);
	box.setTouchEnabled(equip && em_equip != chosen);
	const bool isMarked = equip && ((tabs.selected() == EquipPage::Upgrade && dots::canUpgrade(*equip)) ||
	                                (tabs.selected() == EquipPage::Inlay && dots::canInlay(*equip)));
	Utils::setReddot(box, isMarked);

	// Stores the new piece and gets the previous one in a single step, for the comparison here and
	// for the effect at the end. Kind 1 lies at index 0.
	const EquipPtr before = std::exchange(shown[em_equip - 1], equip);
	if (before == equip) {
		return;
	}
	fillEquipSlot(control(boxed("Panel_EquipBox_", em_equip)), equip);
	control(boxed("T_EquipName_", em_equip)).setText(equip ? equip->name() : LocaleGlobal::none);
	control(boxed("T_EquipName_", em_equip)).setTextColor(Utils::getColorByquality(equip ? equip->quality : 0));
	control(boxed("T_Value_Equip_Info_", em_equip))
	    .setText(equip ? equip->GetPropertiesName() + "+" + engine::numberText(equip->GetValueNow()) : "");
	// The effect needs a piece before and after, so filling the boxes for the first time plays
	// none. It marks another id or other gems in the same box.
	if (before && equip && (before->id != equip->id || before->StoneId != equip->StoneId)) {
		Utils::setChangeEffect(box, EMEffectType::DaoJuQiangHua);
	}
}

} // namespace

static const ScreenEntry<EquipsLayer, int, int> entry("EquipsLayer", EquipPage::Upgrade,
                                                      EMEquip::WU_QI_ADD_ATTACK_PHYSICS);
