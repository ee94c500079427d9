#pragma once

#include "engine/Value.h"

#include <string>

// For developers: where time goes, and where errors come from.

// The first call starts a lap timer; each further one logs the milliseconds since the call before.
void cclog_time(const std::string& label = "");

// From now on an error that nobody catches is logged with the calls that led to it before the program fails.
void logFatalErrors();

// The latest lines over everything else on the screen.
void showLog(const std::string& line);

// A table with all that is in it, one line for each entry.
void logFields(const engine::Value& table, int depth = 0);

// Gives back the memory that nobody needs, and logs the kilobytes that are left in use.
void gc();
// Logs of which classes there are more nodes than at the call before. The first call only counts.
void snapshot();
