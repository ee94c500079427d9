/*
 * Builds a chapter and gives each of its stages the chapter's id.
 */
#include "kq/dm/CopyDM.h"

#include "kq/dm/LevelDM.h"

CopyDM::CopyDM(const engine::Value& row) : CopyColumns(row)
{
	for (const auto& level : levels) {
		level->setCopyId(id);
	}
}
