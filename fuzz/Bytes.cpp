/*
 * Treats the input as a small program: a packed record and two numbers come first, then steps of
 * one byte, a number and some bytes, until no byte is left to start another step.
 */
#include "vtk/packed/Item.h"

#include "engine/Bytes.h"

#include <cstdlib>

using namespace engine;

// The input is a sequence of operations on a ByteBuffer and on packed records.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	ByteBuffer steps(std::string(data, size));
	ByteBuffer buffer;
	Value records = Bytes{steps.read(20).value_or("")};
	const int length = steps.readByte().value_or(0);
	const int most = steps.readInt16().value_or(0);
	while (const auto step = steps.readByte()) {
		const int number = steps.readInt32().value_or(0);
		const std::string bytes = steps.read(static_cast<std::size_t>(*step)).value_or("few");
		// A negative number that 9 doesn't divide, such as -1, has a negative remainder and fits
		// no case.
		switch (number % 9) {
		case 0: buffer.write(bytes); break;
		case 1: buffer.writeInt32(number); break;
		case 2: buffer.readInt16(); break;
		case 3: buffer.readInt32(); break;
		case 4: buffer.read(static_cast<std::size_t>(number)); break;
		case 5: buffer.moveTo(static_cast<std::size_t>(*step)); break;
		case 6: buffer.dropRead(); break;
		case 7: packed::overwrite(records, {number, length, most, *step / 2}, bytes); break;
		case 8: packed::overwrite(records, {*step, length, most}, bytes); break;
		}
		// Positions count from 1: after reading 2 of 5 bytes the position is 3 and 3 are left,
		// which makes 5 + 1.
		if (buffer.position() + buffer.bytesLeft() != buffer.content().size() + 1) {
			std::abort();
		}
	}
	for (const packed::Item& item : unpack<packed::Item>(records)) {
		packed::write(item);
	}
	return 0;
}
