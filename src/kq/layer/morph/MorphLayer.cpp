/*
 * Shows the lord's costumes and lets the player try on, buy and wear them. heroFashionId is the
 * costume on the figure, while the record's usedheroFashion is the one really worn; a preview
 * changes the first alone. The list is built from the owned costumes and the shop's offers, and
 * its cells read the costumes vector by position. When the player's record changes, updateMainUI()
 * rebuilds that vector and redraws both sides.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/component/shop/ShopLayer.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/rules/Costumes.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMQuality.h"
#include "vtk/em/EMTopBarInfo.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Text.h"

#include <algorithm>
#include <tuple>

using engine::numberText;
using engine::Widget;

namespace {

struct Costume {
	Found<HeroFashionDM> fashion;
	// Null if the player owns the costume.
	Found<MorphShopDM> offer = nullptr;

	int id() const { return fashion->id; }
	// Reads the record at each call, so the answer follows a change of costume without the list
	// being rebuilt.
	bool isWorn() const { return fashion->id == InteractUser::getInstance().record().usedheroFashion; }
};

// The costumes of the lord, which lend him the figures of heroes. The player tries them on, buys and wears them.
class MorphLayer : public ShopLayer {
public:
	MorphLayer();

private:
	void updateMainUI();
	void updateLeft();
	void updateUnit(Widget& cell, const Costume& costume);

	void preview(int fashionId);
	Offer offerOf(const Costume& costume) const;
	// Nothing to do here: the redraw comes from the listener for changes of the record.
	void onBought(const Offer&, const Event&) override {}
	void wear(int fashionId);

	// The costume that the figure wears, which may not be the player's; 0 for none.
	int heroFashionId;
	const std::shared_ptr<HeroShowUnit> figure;
	std::vector<Costume> costumes;
	ScrollViewAsync list;
};

// The worn costume comes first, then the player's others, then those that he can buy.
std::vector<Costume> costumesInOrder()
{
	std::vector<Costume> costumes;
	for (const auto& fashion : InteractUser::getInstance().getHeroFashions()) {
		costumes.push_back({fashion});
	}
	for (const auto& offer : PubModel::getInstance().getAllMorphShopItems()) {
		const int id = itemOf(*offer->item).id;
		const auto fashion = PubModel::getInstance().getHeroFashionById(id);
		// Offers for costumes that the player owns are skipped, as those are in the list already.
		// So are offers whose item has no known costume.
		if (fashion && !Utils::isHeroFashionHave(id)) {
			costumes.push_back({fashion, offer});
		}
	}
	std::ranges::stable_sort(costumes, {}, [](const Costume& costume) {
		// False sorts before true. The worn costume starts with false; the others start with true,
		// followed by false if owned and true if for sale. Within a group the lower sort_id wins,
		// and then the higher quality, because it is negated: -4 comes before -2.
		return std::tuple(!costume.isWorn(), costume.offer != nullptr, costume.fashion->sort_id,
		                  -costume.fashion->quality);
	});
	return costumes;
}

MorphLayer::MorphLayer()
    : ShopLayer(0), heroFashionId(InteractUser::getInstance().record().usedheroFashion),
      figure(engine::make<HeroShowUnit>(EMQuality::WHITE, Utils::getRoleSkeleton()))
{
	addLayout("MainScene_Transformation");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::morph),
	                                .guideKey = "MainScene_Transformation+T_Btn_Back",
	                                .emTopBarInfo = EMTopBarInfo::PVP_POINT});
	const User& user = InteractUser::getInstance().record();
	control("T_textUserName").setText(user.name);
	control("T_textLevel").setText("Lv." + numberText(user.level));
	onRelease("Btn_Attribute", [] { openWindow("MorphPropLayer"); });
	Unit::showIn(control("T_Panel_RoleMod"), figure);
	costumes = costumesInOrder();
	list.fill(control<engine::ScrollView>("ScrollView_Items"),
	          {static_cast<int>(costumes.size()), "MainScene_ItemUnit", "Panel_ItemUnit",
	           [this](Widget& cell, int key) { updateUnit(cell, costumes[key - 1]); }},
	          2, {.spaceX = 6, .spaceY = 6});
	// Registered after the list is filled, because updateMainUI() updates that list.
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { updateMainUI(); });
	updateLeft();
}

void MorphLayer::updateMainUI()
{
	updateLeft();
	// While the screen is open, costumes keep their places, so that the next tap meets the one that the player wants.
	const auto place = [former = costumes](const Costume& costume) {
		// The position in the former list is the sort key. If the list was 5, 3, 8 and costume 8
		// is now worn, the new order 8, 5, 3 gets the keys 2, 0, 1 and becomes 5, 3, 8 again. A
		// costume that wasn't there gets the former size as its key and goes to the end.
		return std::ranges::find(former, costume.id(), &Costume::id) - former.begin();
	};
	costumes = costumesInOrder();
	std::ranges::stable_sort(costumes, {}, place);
	// Passes the new count along with the new vector, so that no key points past its end.
	list.updateUnits(static_cast<int>(costumes.size()));
}

void MorphLayer::updateLeft()
{
	const auto fashion = PubModel::getInstance().getHeroFashionById(heroFashionId);
	// Without a costume the figure gets the plain quality, and the bonus text below is hidden.
	figure->ChangeToQuality(fashion ? fashion->quality : EMQuality::WHITE);
	figure->figure->setSkeleton(
	    Utils::getRoleSkeleton(heroFashionId, InteractUser::getInstance().record().em_roleType));
	Widget& bonus = control("Label_188");
	bonus.setVisible(fashion != nullptr);
	bonus.setTextColor(Colors::ColorGreen);
	if (fashion) {
		bonus.setText(ItemVO({.em_properties = EMProperties::HERO_FASHION, .id = heroFashionId}).bonus);
	}
	engine::control(control("Role"), "T_Text_Textfight")
	    .setText(numberText(RoleProp::getRoleProperties().rolePropertiesVO_heroFashion.getFightValue()));
}

void MorphLayer::updateUnit(Widget& cell, const Costume& costume)
{
	const auto part = [&cell](std::string_view name) -> Widget& { return engine::control(cell, name); };
	const ItemVO item({.em_properties = EMProperties::HERO_FASHION, .id = costume.id()});
	zkLevelCreatureVO strength;
	// The strength of this one costume, worked out from its properties alone.
	strength.add(costume.fashion->properties);
	part("T_Hover_Light").setVisible(costume.id() == heroFashionId);
	showItem(part("Panel_IconItem"), item, {.canclick = false});
	part("T_Text_NameDetail").setText(item.name);
	part("T_Text_NameDetail").setTextColor(Utils::getColorByquality(item.quality));
	part("T_Text_Textfight").setText(numberText(strength.getFightValue()));
	onRelease(cell, [this, id = costume.id()] { preview(id); });

	// The cell is filled again at each update and may have changed from "for sale" to "owned" in
	// between. So both sets of buttons are shown or hidden each time, not just the one that
	// applies.
	const bool isOwned = !costume.offer;
	part("T_Value_RMBNeed").setText(isOwned ? LocaleGlobal::ALLREADY_BOUGHT : "");
	part("T_Value_RMBNeed").setTextColor(Colors::beautyColorYellow);
	part("Panel_Resources").setVisible(!isOwned);
	part("Btn_Use").setVisible(isOwned);
	part("Btn_Use").setText(costume.isWorn() ? LocaleGlobal::TAKEOFF : LocaleGlobal::PUTON);
	// On the worn costume the button takes it off, which means wearing 0. The id is fixed when the
	// cell is filled, so the cell must be redrawn after a change.
	onRelease(part("Btn_Use"), [this, id = costume.isWorn() ? 0 : costume.id()] { wear(id); });
	part("Btn_Reward").setVisible(!isOwned);
	// The handler is set on owned costumes, too, but the button is hidden there. offerOf() needs a
	// costume with an offer.
	onRelease(part("Btn_Reward"), [this, costume] { buy(offerOf(costume)); });
	const int vip = isOwned ? 0 : vipForCostume(*costume.offer);
	part("Text_Vip").setText(vip > 0 ? "VIP" + std::to_string(vip) : "");
	if (!isOwned) {
		const ItemVO price(*costume.offer->consume);
		part("Image_Price").setPicture(price.icon);
		part("T_Text_Number").setText(std::to_string(price.count));
		part("T_Text_Number").setTextColor(colorOfPrice(price));
	}
}

void MorphLayer::preview(int fashionId)
{
	heroFashionId = fashionId;
	updateLeft();
	// The order and the count stay the same; the cells are redrawn to move the highlight to the
	// chosen costume.
	list.updateUnits();
}

Offer MorphLayer::offerOf(const Costume& costume) const
{
	const int vip = vipForCostume(*costume.offer);
	// The request travels inside the offer, so buy() in the base class needs no knowledge of
	// costumes.
	Offer offer{.item = ItemVO({.em_properties = EMProperties::HERO_FASHION, .id = costume.id()}),
	            .price = ItemVO(*costume.offer->consume),
	            .buy = InteractInfo::getInstance().activiteTransformateFashion(costume.id())};
	if (offer.price.em_properties == EMProperties::PVP_POINT) {
		offer.shortage = LocaleGlobal::NOT_ENOUGHT_PVP_POINT;
	}
	// The refusal is set only if the player's VIP level is too low. A costume for level 3 is
	// refused at level 2, with a way to the recharge window, but not at level 3.
	if (vip > InteractUser::getInstance().record().vip) {
		offer.refuse = [vip] {
			TipsLayer::show({.title = LocaleGlobal::tip_goto_recharge_title,
			                 .text = LocaleGlobal::need_vip_level(vip),
			                 .onOk = [] { openWindow("RechargeLayer"); }});
		};
	}
	return offer;
}

void MorphLayer::wear(int fashionId)
{
	// The figure changes at once, without waiting for the server. An id of 0 shows the lord
	// without a costume.
	preview(fashionId);
	// The field named here is the one that isWorn() compares, so its change decides which cell
	// offers to take the costume off.
	ask(InteractInfo::getInstance().changeHeroFashion(fashionId), {.changes = &User::usedheroFashion});
}

const ScreenEntry<MorphLayer> entry("MorphLayer");

} // namespace
