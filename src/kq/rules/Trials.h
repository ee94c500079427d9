#pragma once

#include "kq/dm/Rows.h"
#include "kq/model/PubModel.h"

#include "engine/NearestInt.h"

#include <cstdint>
#include <span>

// The rules of a kind of fight that players can try a few times a day, each time at a difficulty that they choose.
struct TrialRules {
	static std::span<const TrialRules> all();
	// The first one for unknown kinds.
	static const TrialRules& of(int em_activityCopy);

	int em_activityCopy;
	int em_function;
	int em_dailyMission;
	// The number of the trial in its fight scene.
	int fightKind;
	int chapterCount;
	// How often players can fight in each chapter on a day. Each purchase allows as many fights again.
	int fights;
	const Rows<HeroFightDM>& (PubModel::*table)() const;

	const Rows<HeroFightDM>& chapters(const PubModel& design = PubModel::getInstance()) const
	{
		return (design.*table)();
	}
	int fightsLeft(int fought, int bought) const
	{
		return engine::nearestInt(fights * (std::int64_t{1} + bought) - fought);
	}
};
