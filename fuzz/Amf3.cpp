#include "engine/Amf3.h"

#include <cstdlib>

using namespace engine;

// Every value that can be read can also be written, and reading it back changes nothing. Only fields with an empty name
// are lost the first time.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	const auto again = [](const Value& value) {
		const auto back = readAmf3(writeAmf3(value));
		return back ? *back : (std::abort(), Value());
	};
	if (const auto value = readAmf3({data, size})) {
		const Value written = again(*value);
		if (writeAmf3(again(written)) != writeAmf3(written)) {
			std::abort();
		}
	}
	return 0;
}
