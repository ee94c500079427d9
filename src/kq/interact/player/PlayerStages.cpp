/*
 * Unpacks the progress in the campaign, the elite stages and the siege from the record at each
 * call, and keeps nothing in between.
 */
#include "kq/interact/player/PlayerStages.h"

#include "kq/dm/LevelInfoDM.h"
#include "kq/model/PubModel.h"
#include "vtk/packed/Chapter.h"
#include "vtk/packed/EliteAttempts.h"
#include "vtk/packed/SiegeDay.h"
#include "vtk/packed/Stage.h"
#include "vtk/packed/State.h"

std::optional<LevelInfoDM> PlayerStages::getLevelInfoDMByLevelId(int chapter, int stage) const
{
	const auto row = PubModel::getInstance().getCopyLevel(chapter, stage);
	// The record is searched by the stage alone; the chapter only helps to find the design row.
	const auto played = unpackById<packed::Stage>(record().pves, stage);
	// A number of 0 means that the stage has no record. The stars are not tested, so a stage
	// played with 0 stars still gives a result.
	return row && played.number > 0 ? std::optional(LevelInfoDM{row, played.stars}) : std::nullopt;
}

std::vector<packed::Entry<packed::Chapter>> PlayerStages::getALLlevels() const
{
	return unpack<packed::Chapter>(record().pveRewards);
}

packed::Entry<packed::Chapter> PlayerStages::getPveRewardsByCopyId(int chapter) const
{
	return unpackAt<packed::Chapter>(record().pveRewards, chapter);
}

packed::Entry<packed::Stage> PlayerStages::getElitePveById(int chapter) const
{
	// The chapter's number serves as the id of its elite stage.
	return unpackById<packed::Stage>(record().elitePves, chapter);
}

packed::Entry<packed::EliteAttempts> PlayerStages::getElitePveTimesById(int chapter) const
{
	return unpackById<packed::EliteAttempts>(record().elitePveTimes, chapter);
}

packed::SiegeDay PlayerStages::getSeigeDay() const
{
	// This column holds a single record instead of a list, so its text is read directly.
	return packed::read<packed::SiegeDay>(record().gcldDailyData.text());
}

std::vector<packed::Entry<packed::State>> PlayerStages::getGCLDRewards() const
{
	return unpack<packed::State>(record().gcldGetRewards);
}
