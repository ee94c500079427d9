#include "kq/interact/player/PlayerStages.h"

#include "kq/model/PubModel.h"

std::optional<LevelInfoDM> PlayerStages::getLevelInfoDMByLevelId(int chapter, int stage) const
{
	const auto row = PubModel::getInstance().getCopyLevel(chapter, stage);
	const auto played = unpackById<packed::Stage>(record().pves, stage);
	return row && played.number > 0 ? std::optional(LevelInfoDM{row, played.stars}) : std::nullopt;
}
