#pragma once

#include "kq/dm/CopyColumns.h"

// A chapter of the campaign or of the hero temple.
class CopyDM : public CopyColumns {
public:
	CopyDM() = default;
	explicit CopyDM(const engine::Value& row);
};
