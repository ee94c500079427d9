#pragma once

#include "engine/Value.h"

#include <string>

// Debugging aids.

// The first call starts a timer. Every further call logs the milliseconds since the previous one.
void cclog_time(const std::string& label = "");

// Installs a handler that prints uncaught exceptions with their call stack before the program aborts.
void logFatalErrors();

// Adds a line to an overlay that shows the latest lines above everything else.
void showLog(const std::string& line);

// Logs a table recursively, one line for each entry.
void logFields(const engine::Value& table, int depth = 0);

// Frees unused memory, and logs how many kilobytes remain in use.
void gc();
// Counts the nodes of each class and logs the increases since the previous call.
void snapshot();
