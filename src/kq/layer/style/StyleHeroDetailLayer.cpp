/*
 * Shows one hero of the temple with his relations and the number of his cards that the player
 * holds. What depends on the hero alone is painted once in the constructor, while the relations
 * and the card count follow the user's record. Melting sends a request for one card and leaves the
 * new count to these followers. The way to the temple closes this window and tells other screens
 * by an event to close too.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/hero/HeroShowUnit.h"
#include "kq/dm/CountHeroStyleDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/EventManager.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubHeroQuality.h"

#include "engine/Text.h"

using engine::numberText;

namespace {

// A hero of the temple: the relations to which he belongs, and his cards, which the player can melt one by one.
class StyleHeroDetailLayer : public PopUp {
public:
	explicit StyleHeroDetailLayer(Found<HeroDM> hero);

private:
	void showRelations();
	void melt();
	int heroId() const { return heroDM->id; }

	// Must not be null: the constructor reads it at once, and later taps and updates read it
	// again.
	const Found<HeroDM> heroDM;
};

StyleHeroDetailLayer::StyleHeroDetailLayer(Found<HeroDM> hero)
    : PopUp("LayoutUi_Hero", "Panel_Hero", "T_Btn_Close", ClickSound::None), heroDM(std::move(hero))
{
	const int quality = heroDM->info->quality;
	Unit::showIn(control("T_Panel_Hero_Container"), engine::make<HeroShowUnit>(quality, heroDM->skeleton));
	control("T_Text_HeroName").setText(heroDM->name);
	control("T_Text_HeroName").setTextColor(Utils::getColorByquality(quality));
	control("T_CountryIcon").setPicture("texture/HeroCommon/Country_" + numberText(heroDM->info->country) + ".png");
	control("T_Text_HeroInfo").setText(heroDM->info->desc);
	// The souls for one card depend on the hero's quality alone, so this number is never painted
	// again.
	control("T_SoulNumber").setText(numberText(PubHeroQuality::hero_style_melting_style_soul_count(quality)));
	onRelease("T_Btn_Become", [this] { melt(); });
	// The event is handed to Close() instead of being sent first. StyleHeroesList and
	// StyleShopLayer listen for it and take themselves away.
	onRelease("T_Btn_Go", {ClickSound::None},
	          [this] { Close([] { EventManager::getInstance().dispatchEvent({EventManager::GOTO_STYLE}); }); });
	follow({&User::hero_style}, [this] { showRelations(); });
	// A hero without an entry in the package counts as 0 cards. The button is then dimmed, and
	// melt() makes its own check and gives the reason in a tip.
	follow({&User::hero_stylePackage}, [this] {
		const auto held = InteractUser::getInstance().getCountStyleHeroDMById(heroId());
		const int count = held ? held->count : 0;
		control("T_SurplusNumber").setText(std::to_string(count));
		control("T_Btn_Become").setBright(count > 0);
	});
}

void StyleHeroDetailLayer::showRelations()
{
	// The layout's labels are numbered from 1 to 8, and the hero's relations are read by the same
	// numbers. A place without a relation gets an empty text, which clears the label.
	constexpr int places = 8;
	const auto& all = PubModel::getInstance().hero_styles;
	// Looked up with find(), since a hero may belong to no relation. Then all eight labels are
	// empty and the text below reads "0/0".
	const auto relations = all.find(heroId());
	int shown = 0;
	int awake = 0;
	for (int place = 1; place <= places; ++place) {
		const auto relation = relations == all.end() ? nullptr : relations->second[place];
		const bool isAwake = relation && InteractUser::getInstance().isRelationAwake(*relation);
		engine::Widget& label = control("TextGroud" + std::to_string(place));
		label.setText(relation ? relation->name : "");
		label.setTextColor(isAwake ? Colors::ColorWhite : Colors::ColorGrey);
		// A bool adds 0 or 1. A hero with five relations, two of them awake, ends with shown = 5
		// and awake = 2, which gives "2/5".
		shown += relation != nullptr;
		awake += isAwake;
	}
	control("T_Text_Number").setText(std::to_string(awake) + "/" + std::to_string(shown));
}

void StyleHeroDetailLayer::melt()
{
	// Looked up at the tap, not kept from the last painting, because the count may have changed
	// since. The request needs the index of the held entry, which is not the hero's id.
	const auto held = InteractUser::getInstance().getCountStyleHeroDMById(heroId());
	if (!held || held->count <= 0) {
		return showCommonTip(LocaleGlobal::HEROSTYLELACK);
	}
	ask(InteractHero::getInstance().meltingStyleHero(held->index),
	    {.onSuccess = [](const Event&) { showCommonTip(LocaleEMError::label(EMError::SUCCESS)); },
	     .changes = &User::styleSoul});
}

// Yields this hero for the screen's argument; the constructor needs one that exists.
const ScreenEntry<StyleHeroDetailLayer, Found<HeroDM>> entry("StyleHeroDetailLayer", [] {
	constexpr int guanyu = 101;
	return PubModel::getInstance().getHero(guanyu);
});

} // namespace
