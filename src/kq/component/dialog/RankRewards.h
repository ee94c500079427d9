#pragma once

#include "kq/component/list/ScrollViewAsync.h"
#include "kq/layer/PopUp.h"
#include "kq/vo/ItemVO.h"

#include <string>
#include <vector>

// The places of a ranking that bring the same rewards.
struct RankBand {
	int first;
	int last;
	std::string title;
	std::vector<ItemVO> rewards;
};

// The base of dialogs that list what the places of a ranking bring. The player's own band is marked.
class RankRewards : public PopUp {
protected:
	// `explanation` is the text of the layout that tells when the rewards are paid.
	RankRewards(std::vector<RankBand> bands, int ownRank, const char* explanation);

private:
	ListViewAsync rows;
};
