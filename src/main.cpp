/*
 * Starts the program in one of two ways: as a game in a window, or as a run that saves pictures in
 * a folder and ends. readOptions() turns the command line into Options, whose `show` decides
 * between the two. Both ways can use Practice, which starts servers inside the process and writes
 * their address into the StartOptions, so it has to exist before the client starts and until the
 * client is gone. Tours build a new engine and client for each stop, while the game has one of
 * each.
 */
#include "kq/Start.h"
#include "kq/util/Trace.h"
#include "practice/HttpServer.h"
#include "practice/Server.h"
#include "practice/SharedServer.h"
#include "tour/LayoutPictures.h"
#include "tour/SoundPictures.h"
#include "tour/Tour.h"

#include "engine/Audio.h"
#include "engine/Engine.h"
#include "engine/Window.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <iterator>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace {

// The names, defaults and order of values here are plain text; a change in readOptions() has to be
// repeated here.
constexpr const char* usage =
    "usage: ./play [--tour DIR [--only NAME]] [--layouts DIR] [--size WxH] [--sounds DIR]\n"
    "              [--edition N] [--server HOST:PORT]\n"
    "  --tour DIR           save a picture of every screen in this folder, without opening a window\n"
    "  --only NAME          of a tour, only the screens and stops (files in src/tour) whose names contain this, or "
    "else\n"
    "                       the pictures that do, which takes as long as the whole tour\n"
    "  --layouts DIR        save a picture of every layout file in this folder, without the code of its screen\n"
    "  --size WIDTHxHEIGHT  the size of these pictures, for example 1024x768 (default: 960x640)\n"
    "  --sounds DIR         save every sound in this folder, and a picture of all of them\n"
    "  --edition N          the id of the edition to run (default: 2)\n"
    "  --server HOST:PORT   the login server (default: a practice server inside the client)\n"
    "\n"
    "The terminal tells which screen opens, and where its code is: opened BarLayer (ShopMainLayer.cpp:39)\n"
    "\n"
    "The practice server also takes these as gift codes (the last tab behind the button of the daily rewards):\n"
    "  charge N             buys the product with this number, as if with real money: 1 is the super fund,\n"
    "                       2 the month card, 3 to 8 are packs of yuanbao, 100 is the fund of the first seven days\n"
    "  begin KIND, end KIND begins an activity for a day, or ends it; KIND is a name from EMActivity, such as\n"
    "                       BUY_TOTAL_MONEY or GCLD_COIN_DOUBLE_REWARD\n"
    "  begin KIND N         begins a battle in N minutes: ACTIVITY_MELEE, or one of the guild wars\n"
    "                       ACTIVITY_BATTLE_CHANGAN and ACTIVITY_BATTLE_STRIVE, whose squares open at once.\n"
    "                       Nobody can take part on the day on which he joins his guild, so sign in as lv60-busy,\n"
    "                       who leads one\n";

// The folder for settings and downloads.
std::string userFolder()
{
	// SDL allocates the string, so it has to be released with SDL_free.
	const std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetPrefPath(nullptr, "lords-of-the-three-kingdoms"),
	                                                        SDL_free);
	// On failure the pointer is null, from which no std::string may be made. play() recognizes the
	// failure by the empty text.
	return folder ? folder.get() : "";
}

// Runs a practice server and an account service, unless the options name a server. With a folder, the server's worlds
// last, and all clients on this machine share them.
class Practice {
public:
	// Fills in the caller's `start`. Afterwards `loginHost` is set in either case, so whoever
	// wants to know whether a server was named must look before.
	explicit Practice(StartOptions& start, const std::filesystem::path& folder = {})
	{
		if (!start.loginHost.empty()) {
			return;
		}
		// Without a folder the server belongs to this object alone and ends with it, so each tour
		// finds a fresh world.
		if (folder.empty()) {
			server.emplace(practice::SharedServer::address);
			server->neighbours = 100; // enough for eight guilds
			start.loginPort = server->port();
		} else {
			shared.emplace(folder);
			start.loginPort = shared->port();
		}
		start.loginHost = practice::SharedServer::address;
		// Stands in for the account service: the login check gets one fixed account as its answer.
		accounts.emplace();
		accounts->answers["/tssdk/login"] = {R"({"account":"practice-player","pwd":"practice"})"};
		start.loginCheck = accounts->address("/tssdk/login");
	}

private:
	std::optional<practice::Server> server;
	std::optional<practice::SharedServer> shared;
	std::optional<practice::HttpServer> accounts;
};

// Runs one tour in a new client, which stores nothing. With the practice server time is simulated.
void runTour(Album& album, StartOptions start, const std::function<void(Tour&)>& show)
{
	// Has to read `loginHost` before Practice fills it in. The order of the three objects also
	// matters at the end: the tour is destroyed first, then the servers, then the engine.
	engine::Engine running({.application = "app", .realTime = !start.loginHost.empty()});
	const Practice practice(start);
	Tour tour(album, start);
	show(tour);
}

// Shows the stops whose names contain this text, and with an empty text also the way into the city.
void showStops(Album& album, const StartOptions& start, const std::string& only)
{
	// Stops need the worlds of the practice server, so with a named server they are all left out.
	const bool needsPractice = start.loginHost.empty();
	for (const TourStop& stop : TourStop::all()) {
		// An empty text is found in each name, so it selects all stops.
		if (needsPractice && stop.name.find(only) != std::string::npos) {
			// Passes new options with the edition of the stop, so the one from the command line
			// doesn't apply here.
			runTour(album, {.edition = stop.edition}, stop.show);
		}
	}
	if (only.empty()) {
		runTour(album, start, [](Tour& tour) { tour.showWayToCity(); });
	}
}

// First takes the text as the name of a stop or screen. Only if that gives no picture does it run
// all stops again and let the album keep the pictures whose names match.
void tour(Album& album, const StartOptions& start, const std::string& only)
{
	showStops(album, start, only);
	runTour(album, start, [&only](Tour& tour) { tour.showOtherScreens(only); });
	if (album.count() == 0) {
		// Only the stops know the names of their pictures.
		album.keepOnly(only);
		showStops(album, start, "");
	}
	if (album.count() == 0) {
		album.complain("no screen, stop or picture is called " + only);
	}
}

int refuse(const std::string& reason)
{
	std::fprintf(stderr, "The game can't start: %s\n", reason.c_str());
	return EXIT_FAILURE;
}

// Doesn't start if nothing can be stored, since the player would lose what he has reached.
int play(StartOptions start)
{
	const std::string folder = userFolder();
	if (folder.empty()) {
		return refuse(std::string("the folder for settings and worlds can't be created: ") + SDL_GetError());
	}
	engine::Engine running({.application = "app", .writable = folder, .realTime = true});
	// An optional, so that it can be made inside the try block and still live until the window
	// closes.
	std::optional<Practice> practice;
	try {
		// Must come before startGame(), which needs the address that this writes into `start`.
		practice.emplace(start, folder);
	} catch (const std::runtime_error& failure) {
		return refuse(failure.what());
	}
	engine::audio().open();
	engine::Window window("三国");
	if (!window.isOpen()) {
		return refuse(std::string("no window can be opened: ") + SDL_GetError());
	}
	startGame(start);
	return window.run();
}

// The command line after reading. The defaults hold for options that aren't given.
struct Options {
	// Saves pictures in a folder. Null to play.
	void (*show)(Album& album, const Options& options) = nullptr;
	std::string folder;
	std::string only;
	engine::Size size{960, 640};
	StartOptions start;
};

bool readNumber(std::string_view text, int maximum, int& number)
{
	// Refuses text after the digits, such as "80a", as well as 0, negative numbers and numbers too
	// large for an int. `number` can be changed even if the result is false: 70000 is stored
	// before the maximum refuses it.
	const auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
	return failure == std::errc() && end == text.data() + text.size() && number > 0 && number <= maximum;
}

// Reads "1024x768".
bool readSize(std::string_view text, engine::Size& size)
{
	constexpr int largest = 8192;
	const std::size_t cross = text.find('x');
	int width = 0;
	int height = 0;
	// "1024x768" is split at index 4. A second cross, as in "1024x768x2", is refused because
	// readNumber() has to use up the rest.
	const bool isValid = cross != std::string_view::npos && readNumber(text.substr(0, cross), largest, width) &&
	                     readNumber(text.substr(cross + 1), largest, height);
	// Also written for invalid text, so the size counts only if the result is true.
	size = {1.0 * width, 1.0 * height};
	return isValid;
}

// Returns none if the options are invalid.
std::optional<Options> readOptions(int count, char** arguments)
{
	constexpr std::pair<std::string_view, decltype(Options::show)> albums[] = {
	    {"--tour", [](Album& album, const Options& options) { tour(album, options.start, options.only); }},
	    {"--layouts", [](Album& album, const Options&) { showLayouts(album); }},
	    {"--sounds", [](Album& album, const Options&) { showSounds(album); }},
	};
	Options options;
	// Each option takes exactly one value, hence the steps of two. A last option without a value
	// gets an empty one and is refused, just like an unknown name.
	for (int i = 1; i < count; i += 2) {
		const std::string_view name = arguments[i];
		const std::string_view value = i + 1 < count ? arguments[i + 1] : "";
		bool isValid = !value.empty();
		const auto album = std::ranges::find(albums, name, [](const auto& each) { return each.first; });
		if (album != std::end(albums)) {
			// If several of these options are given, the last one decides about both the pictures
			// and the folder.
			options.show = album->second;
			options.folder = value;
		} else if (name == "--only") {
			options.only = value;
		} else if (name == "--size") {
			isValid = readSize(value, options.size);
		} else if (name == "--edition") {
			isValid = readNumber(value, 1000000, options.start.edition);
		} else if (name == "--server") {
			// Splits at the last colon: "localhost:8080" gives the host "localhost" and the port
			// 8080, and a host may contain colons itself.
			const std::size_t colon = value.rfind(':');
			options.start.loginHost = value.substr(0, colon);
			// An empty host is refused, because elsewhere it means that the practice server is
			// wanted.
			isValid = colon != std::string_view::npos && colon > 0 &&
			          readNumber(value.substr(colon + 1), 65535, options.start.loginPort);
		} else {
			isValid = false;
		}
		if (!isValid) {
			return std::nullopt;
		}
	}
	return options;
}

} // namespace

int main(int count, char** arguments)
{
	logFatalErrors();
	// Checked before readOptions(), which would refuse it for its missing value. Help that was
	// asked for goes to stdout and counts as success; after a mistake the same text goes to
	// stderr.
	if (count == 2 && std::string_view(arguments[1]) == "--help") {
		std::fputs(usage, stdout);
		return EXIT_SUCCESS;
	}
	const std::optional<Options> options = readOptions(count, arguments);
	if (!options) {
		std::fputs(usage, stderr);
		return EXIT_FAILURE;
	}
	if (!options->show) {
		return play(options->start);
	}
	Album album(options->folder, options->size);
	options->show(album, *options);
	std::printf("%d pictures in %s\n", album.count(), album.folder.c_str());
	// Lets a script see from the exit code whether the album is complete.
	return album.isComplete() ? EXIT_SUCCESS : EXIT_FAILURE;
}
