#pragma once

#include "kq/util/Time.h"
#include "kq/vo/ItemVO.h"
#include "vtk/vo/ElfInfoVO.h"

#include <vector>

// An elf that the player has met while exploring: a hero who stays for a while and can be challenged.
class ElfInfoVO : public vtk::ElfInfoVO {
public:
	using vtk::ElfInfoVO::ElfInfoVO;

	std::int64_t secondsLeft() const { return Utils::getLeftTime(time.integer()); }
	bool isWaiting() const { return !win.flag() && secondsLeft() > 0; }
	// What each of his chests holds.
	std::vector<ItemVO> getDrops() const { return Rewards::decode(drops); }
};
