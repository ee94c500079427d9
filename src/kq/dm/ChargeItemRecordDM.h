#pragma once

#include "kq/dm/ChargeItemRecordColumns.h"

// A fund, card or pack that the player has bought.
class ChargeItemRecordDM : public ChargeItemRecordColumns {
public:
	// The player's record holds 1 in `rewarded` once today's reward is taken.
	ChargeItemRecordDM(engine::Value sequence, engine::Value deadline, const engine::Value& rewarded)
	    : ChargeItemRecordColumns(std::move(sequence), std::move(deadline), rewarded == 1)
	{
	}
};
