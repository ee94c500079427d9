#pragma once

#include <string>

// For developers: where time goes, and where errors come from.

// The first call starts a lap timer; each further one logs the milliseconds since the call before.
void cclog_time(const std::string& label = "");

// From now on an error that nobody catches is logged with the calls that led to it before the program fails.
void logFatalErrors();

// The latest lines over everything else on the screen.
void showLog(const std::string& line);
