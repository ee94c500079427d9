#pragma once

class RolePropertiesVO;

// The total of a property (EMPropType) as screens show it: a whole number that includes the percentages.
double shownProperty(const RolePropertiesVO& lord, int em_propType);

// The property that a percentage raises. All other properties stand for themselves.
int basicProperty(int em_propType);
