/*
 * Lets players pay energy to search, either anywhere or in the area of a chapter. The two answers
 * differ in where the goods come from: findings throws for coin and one more thing, while an area
 * rolls its own drops. Both then pass through search, which applies the activity's doubling,
 * trades energy for goods and counts the daily task. Calling findings alone neither gives the
 * goods nor takes energy.
 */
#include "practice/answers/Exploration.h"

#include "kq/dm/AreaDM.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/CreatureTipsDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "practice/answers/Elves.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Beauty.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <vector>

using engine::Value;

namespace practice {

namespace {

using Design = PubDesignGlobal;

// A gift for one of the beauties. Half of them suit those who have joined the player already.
packed::Item gift(const Player& player, engine::Random& dice)
{
	const auto& all = player.design().getAllBeauties();
	std::vector<Found<BeautyDM>> pleased(all.begin(), all.end());
	// The other half of the throws picks from all beauties, including those who have joined.
	if (dice.real() < 0.5) {
		const auto isStrange = [&player](const auto& row) {
			const auto own = std::ranges::find(player.beauty, row->id, &packed::Beauty::id);
			return own == player.beauty.end() || !own->called;
		};
		// While nobody has joined, erasing would empty the list and leave nothing to pick from, so
		// everyone stays in.
		if (!std::ranges::all_of(pleased, isStrange)) {
			std::erase_if(pleased, isStrange);
		}
	}
	return prop(pleased[dice.whole(0, std::ssize(pleased) - 1)]->gift, 2 * player.level);
}

packed::Item breakthroughStones()
{
	return prop(EMProp::BEAUTY_BREAK_NVWASHI, 2);
}

// A fragment of the next beauty whom the player can win, or stones once he has enough for all of them.
packed::Item beautyFragment(const Player& player)
{
	// A beauty without a record counts as missing. One with a record does so only while she isn't
	// called and the fragments fall short of her price: at a price of 30, 29 fragments are too few
	// and 30 are enough.
	const auto isMissing = [&player](const Found<BeautyDM>& row) {
		const auto own = std::ranges::find(player.beauty, row->id, &packed::Beauty::id);
		const Goods price = goodsOf(row->callDrops);
		const auto needed = std::ranges::find(price, EMProperties::BEAUTY_FRAGMENT, &packed::Item::em_properties);
		return own == player.beauty.end() || (!own->called && needed != price.end() && own->fragments < needed->count);
	};
	Found<BeautyDM> next;
	for (const auto& row : player.design().getAllBeauties()) {
		// Of the missing beauties, the one with the lowest sort_id is next, whatever the order of
		// the table.
		if (isMissing(row) && (!next || row->sort_id < next->sort_id)) {
			next = row;
		}
	}
	return next ? packed::Item{.em_properties = EMProperties::BEAUTY_FRAGMENT, .id = next->id, .count = 1}
	            : breakthroughStones();
}

// What equipment of the player's chapter is advanced with.
packed::Item material(const Player& player, engine::Random& dice)
{
	constexpr int chaptersPerKind = 4;
	constexpr int kinds = 4;
	// Chapters 1 to 4 give kind 0, 5 to 8 kind 1, 9 to 12 kind 2, and all from 13 on kind 3.
	const int kind = std::clamp((player.copyId - 1) / chaptersPerKind, 0, kinds - 1);
	const int first = dice.real() < 0.5 ? EMProp::EQUIP_BREAK_HEISHI : EMProp::EQUIP_BREAK_SHOUPI;
	// This relies on the four kinds of each material having consecutive ids.
	return prop(first + kind, 3);
}

// Pays the energy for a search, whose findings are doubled during an activity.
Reply search(Player& player, Goods found)
{
	for (packed::Item& item : found) {
		item.count *= isRunning(player.server, EMActivity::SEARCH_DOUBLE_REWARD) ? 2 : 1;
	}
	// Goods and price go into one call, and the search counts for the daily task only if that call
	// reports no error.
	Reply reply = player.give(found, {{.em_properties = EMProperties::ENERGY, .count = Design::SEARCH_ENERGY_COST}});
	if (!reply.code) {
		player.count(EMDailyMission::EXPLORE);
	}
	return reply;
}

Reply doSearch(Player& player)
{
	engine::Random& dice = player.server.dice;
	Goods found = findings(player);
	// This luck multiplies with the activity's doubling in search: 500 coin at level 10 can become
	// 2000. The isDouble in the reply tells only of the luck, not of the activity.
	const bool isDouble = dice.real() < PubDesign::SEARCH_REWARD_DOUBLE_RATE;
	for (packed::Item& item : found) {
		item.count *= isDouble ? 2 : 1;
	}
	Reply reply = search(player, std::move(found));
	reply.values.set("tip_id", dice.whole(1, player.design().getAllCreatureTips().size()));
	reply.values.set("isDouble", isDouble);
	return reply;
}

// Each area has an elf of its own, and drops in place of what lords usually find.
Reply searchArea(Player& player, int chapter)
{
	engine::Random& dice = player.server.dice;
	const auto row = player.design().getCopy(chapter);
	// The chapter's last stage must have a record in player.pves, such as logPve adds for a
	// victory.
	if (!row || std::ranges::count(player.pves, row->levels.lastNumber(), &packed::Stage::id) == 0) {
		return EMError::SEARCH_CANT_DO_PASS_MAX_COPY;
	}
	Reply reply = search(player, rollDrops(row->area->drops, dice));
	// The error code is checked first, so a refused search never meets an elf. The chapter's
	// number also serves as the elf's kind.
	if (!reply.code && player.design().getElfCopy(chapter) && dice.real() < PubDesign::SEARCH_ELF_RATE) {
		reply.values.set("elfInfo", meetElf(player, chapter));
	}
	return reply;
}

const Feature exploration([](Answers& answer) {
	answer("doSearch", doSearch);
	answer("doSearchArea", searchArea);
});

} // namespace

Goods findings(Player& player)
{
	engine::Random& dice = player.server.dice;
	const packed::Item coin{.em_properties = EMProperties::COIN, .count = 50 * player.level};
	// The limits add up, so the shares are 45, 20, 20, 10 and 5 percent: a throw of 65 brings
	// stones, 66 a beauty fragment and 96 a cimelia fragment. Stones come more often once
	// beautyFragment falls back on them.
	const auto percent = dice.whole(1, 100);
	const packed::Item thing = percent <= 45   ? gift(player, dice)
	                           : percent <= 65 ? breakthroughStones()
	                           : percent <= 85 ? beautyFragment(player)
	                           : percent <= 95
	                               ? material(player, dice)
	                               : packed::Item{.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = 1};
	return {coin, thing};
}

} // namespace practice
