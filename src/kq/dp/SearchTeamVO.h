#pragma once

#include "vtk/dp/SearchTeamData.h"

// A team for caravan tours. The byte strings of the record become lists with three beauties, three main heroes and nine
// partners, 0 for an empty place, so that screens can change single places.
class SearchTeamVO : public SearchTeamData {
public:
	explicit SearchTeamVO(const engine::Value& record = {});
	// The copy has lists of its own.
	SearchTeamVO(const SearchTeamVO& other);
};
