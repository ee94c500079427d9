#pragma once

#include "kq/dm/ChargeItemRecordColumns.h"

// A fund, card or pack that the player has bought.
class ChargeItemRecordDM : public ChargeItemRecordColumns {
public:
	// `rewarded` is 1 if the player has taken today's reward.
	ChargeItemRecordDM(engine::Value sequence, engine::Value deadline, const engine::Value& rewarded)
	    : ChargeItemRecordColumns(std::move(sequence), std::move(deadline), rewarded == 1)
	{
	}
};
