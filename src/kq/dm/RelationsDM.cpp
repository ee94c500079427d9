/*
 * Tidies the list of heroes when a row is read, and words the condition and bonus for display. A
 * group with a country is described by that country, and its single heroes aren't named.
 */
#include "kq/dm/RelationsDM.h"

#include "kq/dm/HeroDM.h"
#include "kq/dm/PropertiesDM.h"
#include "kq/model/PubModel.h"
#include "vtk/locale/LocaleGlobal.h"

RelationsDM::RelationsDM(const engine::Value& row) : RelationsColumns(row)
{
	// Unused places hold 0.
	const engine::Value places = std::exchange(creature_ids, engine::Value::list());
	// The member was emptied above, so the remaining ids close up in their old order.
	for (const engine::Value& id : places.items()) {
		if (id.number() > 0) {
			creature_ids.append(id);
		}
	}
}

std::pair<std::string, std::string> RelationsDM::getRelationDiscribe() const
{
	const std::string bonus = LocaleGlobal::getPropertyName(em_propType) + "+" + PropertiesDM::valueText(value);
	if (country != 0) {
		return {name, LocaleGlobal::allCountryHero(LocaleGlobal::getCountryName(country)) + " " + bonus};
	}
	std::string heroes;
	for (const engine::Value& id : creature_ids.items()) {
		// Ids without a known hero are left out of the text.
		if (const auto hero = PubModel::getInstance().getHero(id)) {
			heroes += (heroes.empty() ? "" : "、") + hero->name;
		}
	}
	return {name, heroes + " " + LocaleGlobal::togetherFighting + "," + LocaleGlobal::lord + bonus};
}
