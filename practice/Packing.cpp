/*
 * Writes a number in 1 or 2 bytes, or in 4 for any other width.
 */
#include "practice/Packing.h"

namespace practice {

Packing& Packing::operator()(int number, int width)
{
	switch (width) {
	case 1: written.writeByte(number); break;
	case 2: written.writeInt16(number); break;
	default: written.writeInt32(number);
	}
	return *this;
}

} // namespace practice
