/*
 * Logs times, tables, memory and node counts, and reports a fatal exception before aborting. The
 * lap timer and the node snapshot keep their previous state in engine::single, so a call is
 * measured against the one before, wherever that was made. The log overlay lives in the director
 * instead, where showLog looks it up.
 */
#include "kq/util/Trace.h"

#include "kq/util/Caches.h"

#include "host/Stub.h"

#include "engine/Census.h"
#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <malloc.h>

#include <cmath>
#include <cstdlib>
#include <deque>
#include <exception>
#include <optional>

namespace {

struct LapTimer {
	std::optional<double> last;
};

struct Snapshot {
	std::optional<std::map<std::string, int>> nodes;
};

class LogOverlay : public engine::Text {
public:
	LogOverlay() : Text("", 12, {10, 160, 255})
	{
		setAnchor({0, 0});
		setOutline();
	}

	void add(const std::string& line)
	{
		constexpr std::size_t maximum = 50;
		lines.push_back(line);
		if (lines.size() > maximum) {
			lines.pop_front();
		}
		std::string all;
		for (const std::string& each : lines) {
			all += '\n' + each;
		}
		setText(all);
	}

private:
	std::deque<std::string> lines;
};

std::string messageOf(const std::exception_ptr& error)
{
	// Only a rethrow reveals the type behind the pointer. A null pointer, as when terminate is
	// called without an exception, and foreign types both end at "unknown".
	try {
		if (error) {
			std::rethrow_exception(error);
		}
	} catch (const std::exception& known) {
		return known.what();
	} catch (...) {
	}
	return "unknown";
}

// The terminate handler, which runs before the stack is unwound. It writes to stderr because the
// log in memory is lost with the process.
[[noreturn]] void trackback()
{
	const std::string line = std::string(40, '-') + "\n";
	const std::string report =
	    line + "ERROR: " + messageOf(std::current_exception()) + "\n\n" + engine::callTrace() + line;
	std::fputs(report.c_str(), stderr);
	std::abort();
}

} // namespace

void logFatalErrors()
{
	std::set_terminate(trackback);
}

void cclog_time(const std::string& label)
{
	std::optional<double>& last = engine::single<LapTimer>().last;
	// Without a clock reading the last time is used again, so the lap is 0.
	const double now = Stub::getTimeMs().value_or(last.value_or(0));
	engine::log(last ? "[计时]" + label + ":" + engine::numberText(std::round(now - *last)) : "[计时]开始");
	last = now;
}

void showLog(const std::string& line)
{
	// The cast fails for a missing overlay and for one of another class; either way a new one is
	// set.
	if (!dynamic_cast<LogOverlay*>(engine::director().overlayNode())) {
		engine::director().setOverlay(engine::make<LogOverlay>());
	}
	static_cast<LogOverlay*>(engine::director().overlayNode())->add(line);
}

void logFields(const engine::Value& table, int depth)
{
	const std::string indent(4 * static_cast<std::size_t>(depth), ' ');
	const auto entry = [&](const std::string& key, const engine::Value& value) {
		const bool isTable = value.kind() == engine::Value::Kind::Table;
		engine::log(indent + key + "=" + (isTable ? "{" : engine::describe(value, key)));
		if (isTable) {
			logFields(value, depth + 1);
		}
	};
	int position = 0;
	for (const engine::Value& item : table.items()) {
		entry(std::to_string(++position), item);
	}
	for (const auto& [name, field] : table.fields()) {
		entry(name, field);
	}
	engine::log(indent + "}");
}

void gc()
{
	// The caches go first, so that malloc_trim can give their memory back to the system too.
	releaseCaches();
	malloc_trim(0);
	const struct mallinfo2 heap = mallinfo2();
	engine::log("==memoryCount==" + std::to_string((heap.uordblks + heap.hblkhd) / 1024));
}

void snapshot()
{
	auto& before = engine::single<Snapshot>().nodes;
	auto now = engine::single<engine::Census>().living();
	int count = 0;
	int leaks = 0;
	engine::log("start snapshot--------------------------");
	// The first call has nothing to compare with: it reports 0 and 0 and only stores the counts.
	if (before) {
		for (const auto& [type, nodes] : now) {
			count += nodes;
			// [] adds a type not seen before with 0, so all its nodes count as an increase. Going
			// from 5 to 8 nodes adds 3 to leaks; a drop adds nothing.
			if (const int more = nodes - (*before)[type]; more > 0) {
				leaks += more;
				engine::log("leak:" + type + " " + std::to_string(more));
			}
		}
	}
	engine::log("end snapshot--------------------------count:" + std::to_string(count) +
	            "leakcount:" + std::to_string(leaks));
	before = std::move(now);
}
