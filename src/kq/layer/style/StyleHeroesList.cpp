/*
 * Holds two windows: a grid of the heroes who appear in the temple's relations, and a dialog that
 * melts cards by quality. The grid's heroes are collected and sorted once, when it is built; later
 * updates change the numbers and refill the cells. The two windows don't call each other after the
 * dialog is opened. The grid follows the souls and the card package in the user's record, and so
 * shows what a melting has changed.
 */
#include "kq/component/dialog/QualityDialog.h"
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Unit.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/item/ItemsFloat.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/dm/CountHeroStyleDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/interact/InteractHero.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/style/TempleIcon.h"
#include "kq/model/PubModel.h"
#include "kq/util/EventManager.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Controls.h"
#include "engine/Text.h"

#include <algorithm>
#include <vector>

using engine::Widget;

namespace {

// All heroes of the temple's relations, and how many cards of each the player has.
class StyleHeroesList : public PopUp {
public:
	StyleHeroesList();

private:
	void refresh();

	// The best ones come first.
	std::vector<Found<HeroDM>> heroes;
	ScrollViewAsync list;
};

// Melts all cards of the chosen qualities into souls.
class StyleMeltingLayer : public QualityDialog {
public:
	StyleMeltingLayer();

private:
	void commit() override;
};

// The keys of hero_styles are hero ids. An id without a hero is left out, so the callers may read
// each entry without a check for null.
std::vector<Found<HeroDM>> heroesInOrder()
{
	std::vector<Found<HeroDM>> heroes;
	for (const auto& [id, relations] : PubModel::getInstance().hero_styles) {
		if (const auto hero = PubModel::getInstance().getHero(id)) {
			heroes.push_back(hero);
		}
	}
	// Sorts by falling quality and keeps the map's order among equals, so the grid doesn't shuffle
	// between openings. Qualities 3, 5, 3 become 5, 3, 3, with the two threes in their former
	// order.
	std::ranges::stable_sort(heroes, std::greater(), [](const auto& hero) { return hero->info->quality; });
	return heroes;
}

StyleHeroesList::StyleHeroesList()
    : PopUp("LayoutUi_HeroTemple", "Panel_HeroTemple", "T_Btn_Close"), heroes(heroesInOrder())
{
	constexpr int columns = 7;
	// The cell is a bare panel of a fixed size instead of a layout, since a single hero card is
	// its whole content.
	const auto newCell = [](int) {
		const auto cell = engine::make<engine::Panel>();
		cell->setContentSize({112, 100});
		return cell;
	};
	list.fill(control<engine::ScrollView>("T_UnitContainer"),
	          {static_cast<int>(heroes.size()), newCell,
	           [this](Widget& cell, int place) {
		           // Places in the list count from 1, the vector from 0.
		           const int hero = heroes[place - 1]->id;
		           Unit::showIn(cell, heroCard(hero));
		           // This control comes with the card, as the cell itself starts out empty, so it
		           // can be found only after showIn(). It is visible just for heroes whose cards
		           // the player holds.
		           engine::control(cell, "T_ValueItemAmount")
		               .setVisible(InteractUser::getInstance().getCountStyleHeroDMById(hero).has_value());
	           }},
	          columns);
	onRelease("T_Bnt_Soul", [] { openWindow("StyleMeltingLayer"); });
	// Sent when the player chooses the way to the temple in StyleHeroDetailLayer.
	listen(EventManager::getInstance(), EventManager::GOTO_STYLE, [this](const Event&) { Close(); });
	follow({&User::styleSoul, &User::hero_stylePackage}, [this] { refresh(); });
}

void StyleHeroesList::refresh()
{
	const InteractUser& player = InteractUser::getInstance();
	control("T_HeroSoulNumber").setText(engine::numberText(player.record().styleSoul));
	// Entries in the package, not single cards, out of the heroes in the grid: several cards of
	// one hero don't raise the first number if they share an entry.
	control("T_TextNumber")
	    .setText(std::to_string(player.getHeroStylePackage().size()) + "/" + std::to_string(heroes.size()));
	list.updateUnits();
}

StyleMeltingLayer::StyleMeltingLayer() : QualityDialog(LocaleGlobal::ChooseSellStyleQuality, {}, ClickSound::None)
{
	// The quality dialog is reused: its hint is hidden and its button gets the word for melting.
	control("Text_Hint").setVisible(false);
	control("T_Btn_Sell").setText("炼化");
}

void StyleMeltingLayer::commit()
{
	// Without a chosen quality nothing is sent, and the dialog stays open for another try.
	if (qualities.empty()) {
		return showCommonTip(LocaleGlobal::NoQualityChoose);
	}
	// Closing waits for the reply, so the rewards can be shown first.
	ask(InteractHero::getInstance().autoMeltingStyleHero(engine::Value::list(qualities)), [this](const Event& reply) {
		floatRewards(reply["rewards"]);
		Close();
	});
}

const ScreenEntry<StyleHeroesList> entry("StyleHeroesList");
const ScreenEntry<StyleMeltingLayer> meltingEntry("StyleMeltingLayer");

} // namespace
