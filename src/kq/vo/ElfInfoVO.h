#pragma once

#include "vtk/vo/ElfInfoVO.h"

// An elf that the player has met while exploring.
class ElfInfoVO : public vtk::ElfInfoVO {
public:
	using vtk::ElfInfoVO::ElfInfoVO;
};
