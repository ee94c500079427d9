#pragma once

#include "kq/vo/ItemVO.h"
#include "vtk/dp/PublicActivity.h"
#include "vtk/packed/ActivityHero.h"

#include <vector>

// An activity that runs on the game server, with the data of its kind (EMActivity). What a kind doesn't have is 0 or
// empty.
class ActivityDM : public engine::Object {
public:
	ActivityDM() = default;
	explicit ActivityDM(const engine::Value& record);

	const PublicActivity& getPublicActivity() const { return pubActivity; }

	// The period, on the server's clock.
	std::int64_t startTime = 0;
	std::int64_t endTime = 0;

	// What the player gets for buying or spending so much gold.
	struct Tier {
		int need;
		std::vector<ItemVO> rewards;
	};
	std::vector<Tier> needAndRewards;

	// The stage of a boss.
	int elfLevelId = 0;

	// The kind of item (EMProperties) of which stages drop more, and the additional share.
	struct DropUp {
		int em_property = 0;
		double add_percent = 0;
	};
	DropUp copyDropUp;

	// The trial (EMActivityCopy) that the activity opens, and its chapter or stage.
	int em_activityCopy = 0;
	int level_id = 0;

	// What it costs to recruit heroes for gold, in percent of the full price.
	int discount = 0;

	// Heroes who are easier to recruit.
	std::vector<packed::ActivityHero> heroDropChange;

private:
	// Reads what follows the period.
	void readDetails(int em_activity, const std::string& datas);

	PublicActivity pubActivity;
};
