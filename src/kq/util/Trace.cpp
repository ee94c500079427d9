#include "kq/util/Trace.h"

#include "host/Stub.h"

#include "engine/Controls.h"
#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/Text.h"

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <exception>
#include <optional>

namespace {

struct LapTimer {
	std::optional<double> last;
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
		constexpr std::size_t most = 50;
		lines.push_back(line);
		if (lines.size() > most) {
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

// Called where the error was thrown, with all its calls still there. What the log keeps in memory would be lost.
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
	const double now = Stub::getTimeMs().value_or(last.value_or(0));
	engine::log(last ? "[计时]" + label + ":" + engine::numberText(std::round(now - *last)) : "[计时]开始");
	last = now;
}

void showLog(const std::string& line)
{
	auto* overlay = dynamic_cast<LogOverlay*>(engine::director().overlayNode());
	if (!overlay) {
		engine::director().setOverlay(engine::make<LogOverlay>());
		overlay = static_cast<LogOverlay*>(engine::director().overlayNode());
	}
	overlay->add(line);
}
