/*
 * Picks a chapter's drops by the number of the chest, and searches its reward statuses for one
 * that is finished but not accepted.
 */
#include "kq/rules/Campaign.h"

#include "vtk/em/EMPveRewardStatus.h"
#include "vtk/packed/Chapter.h"

#include <algorithm>

const Rows<DropDM>& chapterChest(const CopyDM& chapter, int chest)
{
	// Any number except 1 and 2 gives the third chest.
	return chest == 1 ? chapter.stardrops1 : chest == 2 ? chapter.stardrops2 : chapter.stardrops3;
}

bool hasChest(const packed::Chapter& chapter)
{
	return std::ranges::count(chapter.em_pveRewardStatus, EMPveRewardStatus::FINISHED_UNACCEPTED) > 0;
}
