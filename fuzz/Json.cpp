#include "engine/Json.h"

#include <simdjson.h>

#include <cstdlib>

using namespace engine;

// The reader accepts valid JSON only, and what it has read can be written and read back unchanged.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	std::string mistake;
	const auto value = readJson({data, size}, &mistake);
	if (!value) {
		return mistake.starts_with("line ") ? 0 : (std::abort(), 0);
	}
	const std::string text = writeJson(*value);
	const auto again = readJson(text);
	simdjson::dom::parser strict;
	const std::size_t mark = std::string_view(data, size).starts_with("\xEF\xBB\xBF") ? 3 : 0;
	const auto error = strict.parse(data + mark, size - mark).error();
	if (!again || writeJson(*again) != text || (error && error != simdjson::NUMBER_ERROR)) {
		std::abort();
	}
	return 0;
}
