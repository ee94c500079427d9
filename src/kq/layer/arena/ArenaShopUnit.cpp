/*
 * Fills a shop cell from its offer and then keeps its buttons in step with the player's record.
 * The constructor sets what stays fixed: bonus, price, and the hero's figure and name. What
 * depends on ownership, honour or the worn costume goes through showState, which the constructor
 * reaches by follow alone. The button handlers touch nothing on the screen themselves; they send a
 * request and leave the redraw to the changed record.
 */
#include "kq/layer/arena/ArenaShopUnit.h"

#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/InteractInfo.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Quality.h"
#include "kq/vo/ItemVO.h"

#include "engine/Text.h"

ArenaShopUnit::ArenaShopUnit(int place)
    : UnitLayout("ArenaUI_ClothingUnit", "T_Panel_HeroInfo"), place(place),
      offer(PubModel::getInstance().getAllPvpShopItems()[place]), fashionId(itemOf(*offer->Item).id)
{
	const ItemVO costume(*offer->Item);
	control("T_Text_Property").setText(costume.bonus);
	control("T_HonorValue").setText(std::to_string(itemOf(*offer->Consume).count));
	// A costume has the figure and the name of the hero with the same id.
	if (const auto hero = PubModel::getInstance().getHero(fashionId)) {
		const int quality = hero->info->quality;
		control("T_Hero_Name1").setText(hero->name);
		control("T_Hero_Name1").setTextColor(Utils::getColorByquality(quality));
		control("T_HeroCountry")
		    .setPicture("texture/HeroCommon/Country_" + engine::numberText(hero->info->country) + ".png");
		Unit::showIn(control("T_Panel_Hero"), engine::make<HeroShowUnit>(quality, hero->skeleton));
	}
	onRelease("T_Btn_Open", [this] {
		// A plain place would name the constructor's parameter, which the lambda doesn't capture,
		// so the member is spelled out.
		ask(InteractInfo::getInstance().buyPvpShopItem(this->place),
		    {.changes = &User::heroFashions, .showsSpinner = false});
	});
	onRelease("T_Btn_Draw", [this] {
		// Read at the tap, so the one button toggles: id 0 goes out if the costume is on, its own
		// id otherwise.
		const bool isWorn = InteractUser::getInstance().record().usedheroFashion == fashionId;
		ask(InteractInfo::getInstance().changeHeroFashion(isWorn ? 0 : fashionId), {.showsSpinner = false});
	});
	follow({&User::heroFashions, &User::usedheroFashion, &User::pvpPoint}, [this] { showState(); });
}

void ArenaShopUnit::showState()
{
	const User& user = InteractUser::getInstance().record();
	const bool isOwned = Utils::isHeroFashionHave(fashionId);
	const bool isWorn = user.usedheroFashion == fashionId;
	// The exact price is enough: at a cost of 500, 500 points enable T_Btn_Open and 499 don't.
	const bool isAffordable = user.pvpPoint >= itemOf(*offer->Consume).count;
	control("T_Panel_Wear").setVisible(isOwned);
	control("T_Panel_OpenTips").setVisible(!isOwned);
	control("T_Text_Property").setTextColor(isOwned ? Colors::ColorGreen : Colors::ColorGrey);
	control("T_Btn_Open").setEnabled(isAffordable);
	control("T_Btn_Open").setBright(isAffordable);
	control("T_Btn_Draw").setSelected(isWorn);
	control("T_TitleBG").setVisible(isWorn);
}
