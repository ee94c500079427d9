/*
 * Finds a lord's title in PubModel's bracket rows, by a range for the arena and by a threshold for
 * the siege.
 */
#include "kq/util/Titles.h"

#include "kq/dm/RankInfoDM.h"
#include "kq/model/PubModel.h"

#include <algorithm>

namespace {

constexpr const char* none = "--";

} // namespace

std::string Utils::getPvpRankName(const engine::Value& rank)
{
	// The first place is the highest one.
	const auto& brackets = PubModel::getInstance().getAllPvpRankInfos();
	const auto found = std::ranges::find_if(brackets, [&rank](const auto& bracket) {
		// Both ends belong to the bracket; high_rank is the smaller number.
		return bracket->high_rank <= rank.number() && rank.number() <= bracket->low_rank;
	});
	return found == brackets.end() ? none : (*found)->title;
}

std::string Utils::getSiegeName(const engine::Value& cityCount)
{
	// Lords beyond all brackets have the highest title.
	std::string title = none;
	// Starts below 0 so that a bracket from 0 cities counts. The rows may come in any order, as
	// the largest low_rank reached wins.
	double reached = -1;
	for (const auto& bracket : PubModel::getInstance().getAllSeigeRankInfos()) {
		if (bracket->low_rank <= cityCount.number() && bracket->low_rank > reached) {
			reached = bracket->low_rank;
			title = bracket->title;
		}
	}
	return title;
}
