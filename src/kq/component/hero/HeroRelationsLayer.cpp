/*
 * Fills the list of a dialog with one row for each relation of a hero, bright or grey depending on
 * whether it holds in a team. For a whole team, each hero's rows follow a header with his name.
 * For a single hero there is no header, and his relations are checked against the player's own
 * line-up.
 */
#include "kq/component/hero/HeroRelationsLayer.h"

#include "kq/component/frame/Unit.h"
#include "kq/dm/RelationsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/model/hub/Colors.h"

#include "engine/Controls.h"

namespace {

// A line with the name, the description and the mark of a relation.
std::shared_ptr<engine::Widget> createRow(const RelationsDM& relation, bool holds)
{
	const auto row = Unit::create("HeroesMainUI_EffectFetter_2", "Panel_EffectFetter_2");
	const auto [name, description] = relation.getRelationDiscribe();
	engine::control(*row, "T_Text_Information_1").setText(name);
	engine::control(*row, "Image_Tag").setVisible(holds);
	engine::control(*row, "Image_Tag_F").setVisible(!holds);

	auto& text = engine::control<engine::Text>(*row, "T_Text_Information_2");
	// The height of the layout's single line has to be read before the text is changed, as the
	// growth is measured against it.
	const engine::Size line = text.contentSize();
	// The width stays and the height is given up, so that the description determines the height,
	// which is read back below.
	text.setContentSize({line.width, 0});
	text.setText(description);
	text.setTextColor(holds ? Colors::ColorYellow : Colors::ColorGrey);
	// The other controls stay beside the first line.
	const double more = text.contentSize().height - line.height;
	// If the line was 20 high and the description needs 60, more is 40. The row grows by 40 at the
	// top, the other controls move up by 40, and the text by only 20, because its position is its
	// middle.
	for (const auto& child : row->children()) {
		child->setPosition(child->position() + engine::Point{0, child.get() == &text ? more / 2 : more});
	}
	row->setContentSize({row->contentSize().width, row->contentSize().height + more});
	return row;
}

} // namespace

HeroRelationsLayer::HeroRelationsLayer() : PopUp("HeroesMainUI_Fetter", "Panel_Fetter", "T_Btn_Cancel") {}

HeroRelationsLayer::HeroRelationsLayer(const LineUp& team) : HeroRelationsLayer()
{
	for (const HeroPtr& hero : team.heroes()) {
		const auto header = Unit::create("HeroesMainUI_EffectFetter_1", "Panel_EffectFetter_1");
		engine::control(*header, "T_Text_Name").setText(hero->name());
		control("T_ItemList").addChild(header);
		addRelations(*hero, team);
	}
}

HeroRelationsLayer::HeroRelationsLayer(const HeroPtr& hero) : HeroRelationsLayer()
{
	addRelations(*hero, InteractUser::getInstance().getLineUp());
}

void HeroRelationsLayer::addRelations(const LevelHeroDM& hero, const LineUp& team)
{
	const auto relations = Utils::getHeroRelations(hero);
	if (relations.empty()) {
		// A hero without relations still gets a line, so his header is never followed by nothing.
		control("T_ItemList").addChild(Unit::create("HeroesMainUI_EffectFetter_2", "Panel_NoFetter"));
	}
	for (const auto& relation : relations) {
		control("T_ItemList").addChild(createRow(*relation, Utils::isRelationActive(*relation, team)));
	}
}

static const ScreenEntry<HeroRelationsLayer, HeroPtr> entry("HeroRelationLayer", [] {
	// Yields the first of the player's heroes in their usual order. The list must not be empty
	// when this runs.
	return InteractUser::getInstance().getHeroesByorder().owned.front();
});
