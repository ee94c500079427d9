#pragma once

#include "vtk/vo/ElfInfoVO.h"

// An elf met while exploring.
class ElfInfoVO : public vtk::ElfInfoVO {
public:
	using vtk::ElfInfoVO::ElfInfoVO;
};
