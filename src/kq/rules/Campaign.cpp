#include "kq/rules/Campaign.h"

const Rows<DropDM>& chapterChest(const CopyDM& chapter, int chest)
{
	return chest == 1 ? chapter.stardrops1 : chest == 2 ? chapter.stardrops2 : chapter.stardrops3;
}
