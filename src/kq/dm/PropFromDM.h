#pragma once

#include "kq/dm/PropFromColumns.h"

// The places where a thing can be got.
class PropFromDM : public PropFromColumns {
public:
	// Its id joins the kind of the thing and, where there are several of the kind, the thing's own id: 9_3, 19.
	explicit PropFromDM(const engine::Value& row);
};
