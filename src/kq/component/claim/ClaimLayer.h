#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/Layer.h"
#include "kq/vo/ItemVO.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// A reward that the player takes once, when he has reached something.
struct Claim {
	// What he has to reach, such as 30 "分钟".
	int number = 0;
	std::string unit;
	std::vector<ItemVO> items;
	// A state of PlayerClaims, which is read from the player's record.
	std::function<int()> state;
	Request take;
	// The new-player guide finds the button by this key.
	std::string guideKey = "";
	// The feature (EMFunction) that must be open.
	int em_function = 0;
};

// The base of the pages that list such rewards, each with its icons and a button. The rows follow the player's record,
// and the list opens at the last reward that can be taken.
//
//	std::vector<Claim> claims;
//	for (const auto& pack : PubModel::getInstance().getAllLevelPacks()) {
//		claims.push_back({.number = ..., .unit = LocaleGlobal::LEVELS, .items = Rewards::decode(pack->rewards), ...});
//	}
//	showClaims(std::move(claims));
class ClaimLayer : public Layer {
protected:
	// Fills the layout's list with this name.
	void showClaims(std::vector<Claim> claims, std::string_view list = "T_UnitContainer");

	// Called after a reward has been taken.
	virtual void onTaken() {}

private:
	void fillRow(engine::Widget& cell, const Claim& claim);
	void showStates();
	void showLastWaiting(engine::ScrollView& list) const;
	void take(const Claim& claim);

	std::vector<Claim> claims;
	ListViewAsync rows;
};
