/*
 * Shows what a beauty costs and gives, and sends the request that wins her. refresh() draws the
 * price and summon() demands it, both through costs(), so the two cannot differ in their rules.
 * Both read the beauty that show() has set, so show() must come before either.
 */
#include "kq/component/dialog/ShowNewHeroLayer.h"
#include "kq/component/item/Costs.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/DropItem.h"
#include "kq/interact/InteractBeauty.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/beauty/BeautyPanel.h"
#include "kq/model/reddots/Dots.h"
#include "kq/model/reddots/Marks.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

class BeautySummons : public BeautyPanel {
public:
	BeautySummons();

private:
	void refresh() override;
	Costs costs() const;
	void summon();
};

void celebrate(const BeautyDM& row)
{
	showNewHero({.skeleton = row.skeleton,
	             .quality = row.quality,
	             .name = row.name,
	             .country = row.country,
	             .text = LocaleGlobal::NEWBEAUTYCOMEING});
}

BeautySummons::BeautySummons() : BeautyPanel("T_Panel_Hero_Shade")
{
	onRelease("t_Btn_Summon", {ClickSound::Button, "EnchantressUI_Enchantress+T_Btn_Summon"}, [this] { summon(); });
}

void BeautySummons::refresh()
{
	const int vip = beauty->beautyDM->call_vip;
	control("T_Text_Describe").setText(beauty->beautyDM->desc);
	control("T_Text_Attribute").setText(bonusOf(*beauty));
	// A rank of 0 leaves the text blank, while 3 gives "VIP3".
	control("T_Value_VIP").setText(vip > 0 ? "VIP" + std::to_string(vip) : "");
	costs().showOn(control("T_Panel_Costs"));
	Utils::setReddot(control("t_Btn_Summon"), dots::canCalled(*beauty));
}

// The player is told first of missing coin, then of his level, and last of the fragments.
Costs BeautySummons::costs() const
{
	Costs costs;
	// Goes through the same drops on each call and takes either the coin or everything else. Drops
	// listed as fragments, coin thus become coin, level, fragments.
	const auto add = [&](bool isCoin) {
		for (const auto& price : beauty->beautyDM->callDrops) {
			if ((price->em_properties == EMProperties::COIN) == isCoin) {
				costs.add(itemOf(*price));
			}
		}
	};
	add(true);
	costs.lordLevel(beauty->beautyDM->call_level);
	add(false);
	return costs;
}

void BeautySummons::summon()
{
	// The request is sent from the callback given to cover(), not directly. The callback holds its
	// own copy of the pointer, so the request and the celebration keep to the beauty that was
	// tapped, even if show() sets another meanwhile.
	costs().cover(whileHere([this, beauty = beauty] {
		ask(InteractBeauty::getInstance().activateBeauty(beauty->beautyIndex),
		    {.onSuccess = [beauty](const Event&) { celebrate(*beauty->beautyDM); }, .changes = &User::beauty});
	}));
}

} // namespace

std::shared_ptr<BeautyPanel> beautySummons()
{
	return engine::make<BeautySummons>();
}
