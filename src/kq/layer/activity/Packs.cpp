// The pages of the packs that are due after some days, online minutes or levels.

#include "kq/component/claim/ClaimLayer.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/interact/Funds.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Screens.h"
#include "kq/model/PubModel.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivityViewType.h"
#include "vtk/em/EMFunction.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/LevelPack.h"
#include "vtk/packed/State.h"

#include <algorithm>

namespace {

using Row = RewardPacksDM;

InteractUser& player()
{
	return InteractUser::getInstance();
}

// One kind of packs. Rows count from 1, and `number` is what the pack asks for.
struct Kind {
	const char* unit;
	int Row::*number;
	// Gives one of the PlayerClaims states. The claim keeps this function and calls it later, so
	// the answer follows the player's record as it is at that moment.
	int (*state)(int row, int number);
	// Builds the request that takes the pack. Unlike the state it is made once, while the page is
	// built, so it may depend on the row and the number but not on later changes.
	Request (*take)(int row, int number);
	// An empty key leaves the claim without a guide key. Otherwise the row is added at the end:
	// the third level pack gets "ActivityUi_CommonReward_2+T_Btn_Reward+3".
	const char* guideKey = "";
	int em_function = 0;
};

// Turns the table rows of one kind into claims, in the order of the table. Kind says which column
// holds the number, so the same loop serves levels, minutes and days.
std::vector<Claim> claimsOf(const Rows<Row>& packs, const Kind& kind)
{
	std::vector<Claim> claims;
	for (const auto& pack : packs) {
		// The size before the push gives 1 for the first pack. Since this row is also the key into
		// the player's records, leaving out a pack in this loop would shift the packs after it to
		// the wrong records.
		const int row = static_cast<int>(claims.size()) + 1;
		const int number = (*pack).*kind.number;
		// The state lambda copies the function pointer, row and number, so it holds no reference
		// to the pack or the loop.
		claims.push_back({.number = number,
		                  .unit = kind.unit,
		                  .items = Rewards::decode(pack->rewards),
		                  .state = [state = kind.state, row, number] { return state(row, number); },
		                  .take = kind.take(row, number),
		                  .guideKey = *kind.guideKey ? kind.guideKey + std::to_string(row) : "",
		                  .em_function = kind.em_function});
	}
	return claims;
}

// A pack without a record can't be taken yet.
template <class Records>
int stateIn(const Records& records, int row)
{
	// The search goes by the record's own number, not by its position, so gaps and another order
	// do no harm. With records 1 and 3, row 2 finds nothing and isn't due.
	const auto record = std::ranges::find(records, row, [](const auto& each) { return each.number; });
	return record == records.end() ? PlayerClaims::NOT_DUE : record->state;
}

// The page that the level, online and login packs share. They differ in their claims and in the
// view type, which selects both the title picture and the name.
class PacksLayer : public ClaimLayer {
protected:
	PacksLayer(int em_activityViewType, std::vector<Claim> packs)
	{
		// The controls used below belong to this layout, so it has to be added first.
		addLayout("ActivityUi_CommonReward");
		control("TitlePic")
		    .setPicture("texture/Activity/ActivityTitle_" + std::to_string(em_activityViewType) + ".jpg");
		control("Text_Name").setText(LocaleGlobal::getActivityName(em_activityViewType));
		showClaims(std::move(packs));
	}
};

// The record is found by row, but the request names the level. Both have to come from the same
// pack.
const Kind levelPacks{
    .unit = LocaleGlobal::LEVELS,
    .number = &Row::level,
    .state =
        [](int row, int level) {
	        // The level is tested before the record. For a pack of level 10, a lord of level 9
	        // gets NOT_DUE whatever his records say; from level 10 on the record decides, and
	        // without one the pack still isn't due.
	        return player().record().level < level ? PlayerClaims::NOT_DUE
	                                               : stateIn(player().getLevelrewardsInfos(), row);
        },
    .take = [](int, int level) { return InteractActivity::getInstance().acceptLevelPackReward(level); },
    .guideKey = "ActivityUi_CommonReward_2+T_Btn_Reward+",
    .em_function = EMFunction::activity_level_pack};

class LevelRewadsLayer : public PacksLayer {
public:
	LevelRewadsLayer()
	    : PacksLayer(EMActivityViewType::LEVEL_PACKS, claimsOf(PubModel::getInstance().getAllLevelPacks(), levelPacks))
	{
	}
};

// The state depends on the minutes alone. The request carries neither row nor minutes, so it is
// the same for all online packs.
const Kind onlinePacks{.unit = LocaleGlobal::MINUTES,
                       .number = &Row::minutes,
                       .state = [](int, int minutes) { return player().getOnlinePackState(minutes); },
                       .take = [](int, int) { return InteractActivity::getInstance().acceptOnlineReward(); },
                       .guideKey = "ActivityUi_CommonReward_1+T_Btn_Reward+",
                       .em_function = EMFunction::activity_online_pack};

class OnlineRewadsLayer : public PacksLayer {
public:
	OnlineRewadsLayer()
	    : PacksLayer(EMActivityViewType::ONLINE_PACKS,
	                 claimsOf(PubModel::getInstance().getAllOnlinePacks(), onlinePacks))
	{
	}
};

// Here the row finds the record and also names the pack in the request. The days only serve as the
// number that the claim shows.
const Kind loginPacks{
    .unit = LocaleGlobal::DAYS,
    .number = &Row::days,
    .state = [](int row, int) { return stateIn(player().getSevenDaysrewardsInfos(), row); },
    .take = [](int row, int) { return InteractActivity::getInstance().acceptSevenDayPackReward(row); },
    .guideKey = "ActivityUi_CommonReward_3+T_Btn_Reward+",
    .em_function = EMFunction::activity_7days_pack};

class SevenDaysRewadsLayer : public PacksLayer {
public:
	SevenDaysRewadsLayer()
	    : PacksLayer(EMActivityViewType::SEVEN_DAYS_PACKS,
	                 claimsOf(PubModel::getInstance().getAllSevendaysPacks(), loginPacks))
	{
	}
};

// Guide key and function keep their defaults, so these claims have an empty key and function 0.
const Kind fundDays{.unit = LocaleGlobal::DAYS,
                    .number = &Row::days,
                    .state = [](int row, int) { return stateIn(player().getSevenFoundrewardsInfos(), row); },
                    .take = [](int row, int) { return InteractActivity::getInstance().drawSevenFoundRewards(row); }};

// The fund that new servers sell in their first seven days. It pays on seven days.
class SevenDaysFundLayer : public ClaimLayer {
public:
	SevenDaysFundLayer();

private:
	void showOffer();
};

// The claims are built once; only the offer is refreshed by the timer. The direct call at the end
// fills the offer's texts without waiting for a tick.
SevenDaysFundLayer::SevenDaysFundLayer()
{
	addLayout("ActivityUi_FundRewardNew");
	showClaims(claimsOf(PubModel::getInstance().getAllSevendaysFund(), fundDays));
	every(1, [this] { showOffer(); });
	showOffer();
}

void SevenDaysFundLayer::showOffer()
{
	const std::int64_t left = Utils::getFundOfferTime();
	// The fund is on offer only while time is left and the player has no fund records. As soon as
	// either fails, the second text replaces the first and the remaining time disappears.
	const bool isOffered = left > 0 && player().getSevenFoundrewardsInfos().empty();
	control("T_Text_Buy_1").setVisible(isOffered);
	control("T_Text_Buy_2").setVisible(!isOffered);
	control("T_Text_Time").setVisible(isOffered);
	control("T_Text_Time").setText(LocaleGlobal::can_buy + Utils::formatLeftTime(left));
}

const ScreenEntry<LevelRewadsLayer> levels("LevelRewadsLayer");
const ScreenEntry<OnlineRewadsLayer> minutes("OnlineRewadsLayer");
const ScreenEntry<SevenDaysRewadsLayer> days("SevenDaysRewadsLayer");
const ScreenEntry<SevenDaysFundLayer> fund("SevenDaysFundLayer");

} // namespace
