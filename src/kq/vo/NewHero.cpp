/*
 * Turns an item into what is shown when someone joins the player: the figure, the name and a line
 * of text. Costumes are looked up by their own id, everything else by the hero it belongs to. Both
 * ways give nothing if the design data has no such row, and the text tells whether the player gets
 * a newcomer or parts instead.
 */
#include "kq/vo/NewHero.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroInfoDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/model/PubModel.h"
#include "kq/rules/Heroes.h"
#include "kq/vo/ItemVO.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// When a reward is shown, the player's record already contains it. So the text can't tell whether the hero is new.
std::string textFor(const ItemVO& item, const HeroDM& hero)
{
	// Any kind but a hero, such as fragments, gets the text with the item's count.
	if (item.em_properties != EMProperties::HERO) {
		return LocaleGlobal::NEWHEROTOBESOUL(item.count);
	}
	const int props = Utils::hero2Prop(hero);
	const bool isOwned = InteractUser::getInstance().getLevelHeroDMById(item.id) != nullptr;
	return isOwned && props > 0 ? LocaleGlobal::HERO_TO_PROP(props) : LocaleGlobal::NEWHEROCOMEING;
}

std::string textFor(const HeroFashionDM& costume)
{
	// Also protects first() below, which needs at least one row.
	if (!Utils::isHeroFashionHave(costume.id) || costume.break_down.size() == 0) {
		return LocaleGlobal::GET_HERO_FASHION;
	}
	const ItemVO parts(*costume.break_down.first());
	return LocaleGlobal::FASHION_TO_PROP(parts.count, parts.name);
}

} // namespace

std::optional<NewHero> newHeroIn(const ItemVO& item)
{
	const PubModel& design = PubModel::getInstance();
	if (item.em_properties == EMProperties::HERO_FASHION) {
		const auto costume = design.getHeroFashionById(item.id);
		return costume ? std::optional(NewHero{.skeleton = costume->skeleton,
		                                       .quality = item.quality,
		                                       .name = item.name,
		                                       .text = textFor(*costume)})
		               : std::nullopt;
	}
	// A hero item carries the hero's id as its own; other kinds name him in `hero`.
	const auto hero = design.getHero(item.em_properties == EMProperties::HERO ? item.id : item.hero);
	return hero ? std::optional(NewHero{.skeleton = hero->skeleton,
	                                    .quality = hero->info->quality,
	                                    .name = hero->name,
	                                    .country = hero->info->country,
	                                    .text = textFor(item, *hero)})
	            : std::nullopt;
}
