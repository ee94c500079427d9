/*
 * Passes the style's id on to its relations, and offers them numbered by their own ids.
 */
#include "kq/dm/StyleDM.h"

#include "kq/dm/StyleRelationDM.h"

StyleDM::StyleDM(const engine::Value& row) : StyleColumns(row)
{
	for (const auto& relation : relations) {
		relation->setStyleId(id);
	}
}

Rows<StyleRelationDM> StyleDM::getSortRelations() const
{
	return relations.by(&StyleRelationDM::id);
}
