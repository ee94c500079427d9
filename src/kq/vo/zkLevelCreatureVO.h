#pragma once

#include "host/Fighters.h"

#include <map>

class PropertiesDM;
template <class Row>
class Rows;

// The properties of a fighter, or the sum of several bonuses.
//
// The special properties (LUCKY, ZHUOYUE, WUSHI, SHUANGBEI) are added up as levels. Once the sum is complete,
// `level2Rate` turns the levels into chances, which the fight values and the host expect.
class zkLevelCreatureVO : public CreatureSheet {
public:
	// Kinds without a property, such as 0, are ignored.
	void setEmPropAdd(int em_propType, double value);
	// Adds all bonuses of a design row.
	void add(const Rows<PropertiesDM>& bonuses);
	// Adds those of the group BASIC.
	void addBasic(const Rows<PropertiesDM>& bonuses);
	// Adds sums by their kinds.
	void add(const std::map<int, double>& bonuses);
	double getEmProp(int em_propType) const;

	void level2Rate();

	double getFightValue() const;
	// What a star spirit with these bonuses adds. The record supplies the values to which percentages apply.
	double getProtossFightValue(const zkLevelCreatureVO& bonus) const;
};

// The member that holds a kind of property (EMPropType); null for unknown kinds.
double CreatureSheet::*propertyMember(int em_propType);
