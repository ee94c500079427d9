/*
 * Writes lines to the standard error stream and keeps them in the engine's Log if there is one.
 * Mistakes go through log() and are also kept in a list of their own, which has no limit.
 */
#include "engine/Log.h"

#include "engine/Engine.h"
#include "engine/Single.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <memory>

namespace engine {

void log(std::string_view line)
{
	const Engine* engine = Engine::current();
	// Under an engine that doesn't run in real time, lines are only kept, not printed.
	if (!engine || engine->settings.realTime) {
		std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
	}
	if (Log* kept = engine ? existing<Log>() : nullptr) {
		constexpr std::size_t most = 10000;
		kept->lines.emplace_back(line);
		if (kept->lines.size() > most) {
			kept->lines.pop_front();
		}
	}
}

void logMistake(std::string_view line)
{
	log(line);
	if (Log* kept = Engine::current() ? existing<Log>() : nullptr) {
		kept->mistakes.emplace_back(line);
	}
}

std::string nameInCode(const std::string& symbol)
{
	int status = 0;
	// The demangler allocates with malloc, hence std::free. It returns null for what isn't a
	// mangled name, which is then returned unchanged.
	const std::unique_ptr<char, decltype(&std::free)> name(
	    abi::__cxa_demangle(symbol.c_str(), nullptr, nullptr, &status), std::free);
	return name ? name.get() : symbol;
}

std::string callTrace()
{
	void* calls[64];
	const int count = backtrace(calls, 64);
	const std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(calls, count), std::free);
	std::string trace;
	// The first call is this one.
	for (int i = 1; names && i < count; ++i) {
		std::string line = names.get()[i];
		// Without a parenthesis, npos + 1 wraps around to 0, which the condition below tests.
		const std::size_t begin = line.find('(') + 1;
		const std::size_t end = line.find('+', begin);
		// Functions of a single file have no name here, only an address.
		if (begin != 0 && end != std::string::npos && end > begin) {
			line = nameInCode(line.substr(begin, end - begin));
		}
		trace += line + '\n';
	}
	return trace;
}

} // namespace engine
