#include "tests/Play.h"
#include "tests/Targets.h"

#include "kq/layer/Screens.h"
#include "practice/Guilds.h"
#include "practice/Player.h"
#include "vtk/PlayerField.h"

#include "engine/Director.h"
#include "engine/Input.h"
#include "engine/Widget.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <functional>
#include <set>
#include <sstream>

namespace {

constexpr int shares = 8;

// Runs the function in a copy of this process and returns its text. Everything here stays as it was, so that further
// calls begin in the same state.
std::string inCopy(const std::function<std::string()>& call)
{
	constexpr unsigned longest = 600; // seconds
	const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file(std::tmpfile(), std::fclose);
	const pid_t copy = fork();
	if (copy == 0) {
		alarm(longest);
		std::fputs(call().c_str(), file.get());
		std::fflush(file.get());
		_exit(0);
	}
	int status = -1;
	waitpid(copy, &status, 0);
	EXPECT_EQ(status, 0) << "the copy has crashed";
	std::rewind(file.get());
	std::string text;
	for (int next; (next = std::fgetc(file.get())) != EOF;) {
		text += static_cast<char>(next);
	}
	return text;
}

// A player in the city who clicks twice out of habit. Each share of the registered screens is a test of its own.
class DoubleClicks : public Play, public testing::WithParamInterface<int> {
protected:
	// Clicks each kind of control on the screen, and returns where a second click makes a difference.
	std::string differences(const screens::Registered& screen);
	std::string click(const Target& target);
	// What the player sees, and what he owns.
	std::string opened();
	std::string owned();

	static constexpr const char* account = "lv60-busy";
};

std::string DoubleClicks::differences(const screens::Registered& screen)
{
	// Pages of larger screens let taps through.
	const auto cover = engine::make<engine::Widget>();
	engine::fillWindow(*cover);
	cover->setAnchor({});
	cover->setTouchEnabled(true);
	open(cover);
	const engine::NodePtr opened = screen.make(screen.example());
	open(opened);
	wait(1);
	std::ostringstream found;
	std::set<std::string> known;
	for (const Target& target : targetsOn(*opened)) {
		if (known.insert(target.name).second) {
			found << inCopy([&] { return click(target); });
		}
	}
	return found.str();
}

std::string DoubleClicks::click(const Target& target)
{
	constexpr int framesBetween = 9;
	const bool takesQuickTaps = engine::input().nodeAt(target.middle)->takesQuickTaps();
	tapAt(target.middle);
	frames(framesBetween);
	if (!engine::input().takesTapAt(target.middle)) {
		return "";
	}
	const auto later = [&] {
		pass(1);
		// The second tap may do the same again, but opens nothing and costs no yuanbao.
		return opened() + (takesQuickTaps ? std::to_string(server.player(account).money) : owned());
	};
	const std::string twice = inCopy([&] {
		tapAtOnce(target.middle);
		return later();
	});
	const std::string once = later();
	return once == twice ? "" : target.name + "\n  once:  " + once + "\n  twice: " + twice + "\n";
}

std::string DoubleClicks::opened()
{
	std::string all;
	const std::function<void(const engine::Node&)> list = [&](const engine::Node& node) {
		all += screens::isRegistered(node.name) ? node.name + " " : "";
		for (const engine::NodePtr& child : node.children()) {
			list(*child);
		}
	};
	list(*engine::director().runningScene());
	return all;
}

std::string DoubleClicks::owned()
{
	const practice::Player& lord = server.player(account);
	std::ostringstream all;
	const engine::Value record = lord.toValue(server.now());
	for (const PlayerField& field : PlayerField::all()) {
		const engine::Value& value = record[field.name];
		// The client counts the time online by itself.
		if (field.name != "onlineTime_reward") {
			all << field.name << " " << engine::describe(value) << ", ";
		}
		if (value.kind() == engine::Value::Kind::Bytes) {
			all << "with the hash " << std::hash<std::string>()(value.text()) << ", ";
		}
	}
	if (const practice::Guild* const guild = practice::guildOf(lord)) {
		all << "the guild's funds " << guild->wealth << ";";
	}
	return all.str();
}

} // namespace

TEST_P(DoubleClicks, DoWhatOneClickDoes)
{
	play(account);
	for (std::size_t place = GetParam(); place < screens::all().size(); place += shares) {
		const screens::Registered& screen = screens::all()[place];
		if (!screen.name.starts_with("Scene")) {
			SCOPED_TRACE(screen.name);
			EXPECT_EQ(inCopy([&] { return differences(screen); }), "");
		}
	}
}

INSTANTIATE_TEST_SUITE_P(Screens, DoubleClicks, testing::Range(0, shares));
