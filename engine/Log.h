#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Writes one line, verbatim.
void log(std::string_view line);

// Logs a mistake in the code or in a layout, such as the name of a control that doesn't exist. The client goes on, but
// every test and the tour fail because of it.
void logMistake(std::string_view line);

// Where the program is right now, one line for each call.
std::string callTrace();

// A symbol of the program as it is written in the code.
std::string nameInCode(const std::string& symbol);

// The latest lines of this run, newest last, for tests and for the log on the screen.
struct Log {
	std::deque<std::string> lines;
	std::vector<std::string> mistakes;
};

} // namespace engine
