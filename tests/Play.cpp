/*
 * Drives the whole client against a server in the same process and compares what both keep of the
 * player. The constructor sets up only the engine and the server; start() launches the game with
 * the server's address. loseAnswerTo() plants a hook in the server that cuts the line, and
 * reconnect() then answers the client's question about it. TearDown() compares the records if the
 * player has signed in more than once and is still online.
 */
#include "tests/Play.h"

#include "kq/Start.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/scene/Scene.h"
#include "vtk/PlayerField.h"
#include "vtk/client/Message.h"
#include "vtk/locale/LocaleGlobal.h"

#include "engine/Files.h"

#include <algorithm>

namespace {

class SceneOfTests : public Scene {
	void dtor() override {}
};

class LayerOfTests : public Layer {
	void dtor() override {}
};

const ScreenEntry<SceneOfTests> sceneEntry("SceneOfTests");
const ScreenEntry<LayerOfTests> layerEntry("LayerOfTests");

// A value, or the first record of a collection that differs from the other one.
std::string explain(const engine::Value& value, const engine::Value& other, const PlayerField& field)
{
	const std::string& bytes = value.text();
	// Without a record length there is nothing to divide by, so such a field is described as a
	// whole.
	if (value.kind() != engine::Value::Kind::Bytes || field.length == 0) {
		return engine::describe(value);
	}
	const auto length = static_cast<std::size_t>(field.length);
	// With records of 3 bytes, a first difference at offset 4 gives 4 / 3 = 1 and so "record 2".
	// If six equal bytes are followed by more in the other value only, the text is "record 3 of 2
	// []".
	const auto [here, there] = std::ranges::mismatch(bytes, other.text());
	const std::size_t record = static_cast<std::size_t>(here - bytes.begin()) / length;
	std::string text = "record " + std::to_string(record + 1) + " of " + std::to_string(bytes.size() / length) + " [";
	for (const char byte : std::string_view(bytes).substr(std::min(bytes.size(), record * length), length)) {
		text += std::to_string(static_cast<unsigned char>(byte)) + " ";
	}
	return text + "]";
}

} // namespace

// An empty folder is passed on as it is, because joined with the file name it would become a
// relative path and put worlds.db into the working directory.
Play::Play(int edition, std::filesystem::path folder)
    : Screen({.application = "app", .writable = folder}), edition(edition),
      server(std::string(engine::Network::memory), 0, folder.empty() ? folder : folder / "worlds.db")
{
	// Lets tests open screens without starting the client.
	engine::files().addSearchPath("res");
}

void Play::start()
{
	startGame({edition, server.address, server.port()});
}

void Play::pass(double seconds)
{
	// Hours would take too many short frames.
	const double step = seconds < 100 ? 0.1 : 0.5;
	// Half a step of tolerance absorbs the rounding in the sum of the steps: 25 seconds are 250
	// frames of 0.1, and an hour is 7200 frames of 0.5.
	for (double passed = 0; passed < seconds - step / 2; passed += step) {
		running.frame(step);
	}
}

void Play::loseAnswerTo(std::string_view request)
{
	// The hook keeps `isLost` between its calls, so it cuts the line only once and the same
	// request gets its answer after the reconnection. It replaces a hook set before.
	server.onAnswer = [this, request, isLost = false](const Message& answered, const engine::Value&) mutable {
		if (!isLost && answered.name == request) {
			isLost = true;
			server.disconnectClients();
		}
	};
}

void Play::reconnect()
{
	// The limit of 100 rounds lets a missing question fail at the check below instead of waiting
	// forever.
	for (int tenths = 0; tenths < 100 && question() != LocaleGlobal::ConnectFail; ++tenths) {
		wait(0.1);
	}
	EXPECT_EQ(question(), LocaleGlobal::ConnectFail);
	agree();
	wait(1);
}

void Play::expectSameRecords()
{
	for (const std::string& difference : recordDifferences()) {
		ADD_FAILURE() << difference;
	}
}

std::vector<std::string> Play::recordDifferences()
{
	const User& known = InteractUser::getInstance().record();
	const practice::Player* const player = server.players.withId(known.id);
	if (!player) {
		return {"the server has no player with the id " + engine::describe(known.id)};
	}
	std::vector<std::string> differences;
	const engine::Value kept = player->toValue(server.now());
	for (const PlayerField& field : PlayerField::all()) {
		// The client counts the time online by itself.
		if (field.name == "onlineTime_reward") {
			continue;
		}
		const engine::Value& here = known.field(field.name);
		const engine::Value& there = kept[field.name];
		if (here != there) {
			// Each side is explained against the other, since only the first differing record of a
			// collection is shown.
			differences.push_back(std::string(field.name) + " differs: " + explain(here, there, field) +
			                      " in the client, " + explain(there, here, field) + " on the server");
		}
	}
	return differences;
}

void Play::TearDown()
{
	const practice::Player* const player = server.players.withId(InteractUser::getInstance().record().id);
	if (player && player->online() && server.asked("loginMethodTwo") > 1) {
		// The latest changes may still be on their way.
		wait(0.2);
		expectSameRecords();
	}
	// Comes last so that mistakes logged during the wait above are reported too.
	Screen::TearDown();
}

std::vector<std::string> Play::hearOut()
{
	std::vector<std::string> lines;
	while (!shown("TaskBoxSimpleUI")) {
		lines.push_back(text("T_DialogContent"));
		tap("DialogueUI");
	}
	// The last line is on the screen together with the task box, which ends the loop before that
	// line is read.
	lines.push_back(text("T_DialogContent"));
	tap("DialogueUI");
	wait(2.1);
	return lines;
}
