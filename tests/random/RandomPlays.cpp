// Random play of the whole game, see RandomPlayer. A few short plays run with the other tests. This plays for hours, in
// all windows:
//
//	RANDOM_PLAYS=1000 FIRST_SEED=100 STEPS=300 build/check/tests --gtest_brief=1 --gtest_filter='*RandomPlays*'
//
// A failure shows the shortest list of steps that still leads to it. Saved in a file, the steps can be repeated:
//
//	STEPS_FROM=steps.txt build/check/tests --gtest_filter='*RandomPlays*'
//
// SHOW_STEPS=1 prints the steps of every play.

#include "tests/Setting.h"
#include "tests/random/RandomPlayer.h"

#include "engine/Process.h"
#include "engine/Text.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>

namespace {

using Steps = std::vector<std::string>;

struct Outcome {
	Steps steps;
	std::string finding;

	bool is(const Outcome& other) const { return finding.substr(0, 60) == other.finding.substr(0, 60); }
};

// Busy lords lead a guild.
constexpr std::array lords{"lv1", "lv30-busy", "lv80-busy", "lv60-member"};
constexpr std::array windows{"853 x 640", "1422 x 640", "1136 x 640"};

// The ways into the squares of the wars, where the member of a guild begins.
const std::array<Steps, windows.size()> wars{{
    {"enter the code begin ACTIVITY_BATTLE_STRIVE", "wait 10", "tap activitySupremacy on MainUILayer",
     "tap Btn_Begin on GuildFightEmperorLayer", "wait 3"},
    {"enter the code begin ACTIVITY_BATTLE_CHANGAN", "wait 10", "tap activityChangAn on MainUILayer", "wait 3"},
    {},
}};

// In long plays, the lord with the strongest team also begins in front of the cities of the siege.
const Steps siege{"wait 3", "tap btnTerritories on MainUILayer", "wait 3"};

// Every lord plays in every window. The first starts show each of them once.
Steps startOf(std::size_t number)
{
	const std::size_t round = number / lords.size();
	const std::string lord = lords[number % lords.size()];
	Steps steps{"play as " + lord + " in " + windows[(number + round) % windows.size()]};
	if (lord == lords.back()) {
		steps.insert(steps.end(), wars[round].begin(), wars[round].end());
	} else if (lord == "lv80-busy" && round == 1) {
		steps.insert(steps.end(), siege.begin(), siege.end());
	}
	return steps;
}

// Stands between the steps and the finding.
constexpr std::string_view findingMark = "\nfound: ";

std::string describeEnd(int status)
{
	if (WIFSIGNALED(status)) {
		return WTERMSIG(status) == SIGXCPU ? "it hangs" : std::string("crash: ") + strsignal(WTERMSIG(status));
	}
	return WEXITSTATUS(status) ? "crash: exit code " + std::to_string(WEXITSTATUS(status)) : "";
}

// Plays on in a copy of this process, so that the game starts only once, and crashes and endless loops can be reported
// with their steps. The next step is "" at the end.
class Copy {
public:
	Copy(RandomPlayer& player, const std::function<std::string()>& nextStep, bool isQuiet = false)
	{
		int ends[2];
		if (pipe(ends) != 0) {
			throw std::runtime_error("no pipe");
		}
		std::fflush(nullptr);
		const pid_t child = fork();
		if (child == 0) {
			constexpr rlimit seconds{300, 310};
			setrlimit(RLIMIT_CPU, &seconds);
			if (isQuiet && !std::freopen("/dev/null", "w", stderr)) {
				_exit(1);
			}
			output = ends[1];
			play(player, nextStep);
			_exit(0);
		}
		close(ends[1]);
		read(ends[0]);
		if (!isQuiet && std::getenv("SHOW_STEPS")) {
			for (const std::string& step : outcome.steps) {
				std::puts(step.c_str());
			}
			std::puts("");
		}
		int status = 0;
		waitpid(child, &status, 0);
		if (outcome.finding.empty()) {
			outcome.finding = describeEnd(status);
		}
	}

	Outcome outcome;

private:
	void play(RandomPlayer& player, const std::function<std::string()>& nextStep) const
	{
		player.onStep = [this](const std::string& step) { tell(step + "\n"); };
		try {
			for (std::string step;
			     player.finding.empty() && !engine::process().ended() && !(step = nextStep()).empty();) {
				player.perform(step);
			}
			player.finish();
		} catch (const std::exception& failure) {
			player.finding = std::string("exception: ") + failure.what();
		}
		if (!player.finding.empty()) {
			tell(std::string(findingMark) + player.finding);
		}
	}

	void tell(const std::string& text) const
	{
		if (write(output, text.data(), text.size()) < 0) {
			_exit(1);
		}
	}

	void read(int input)
	{
		std::string told;
		char part[4096];
		for (ssize_t length = 0; (length = ::read(input, part, sizeof part)) > 0;) {
			told.append(part, static_cast<std::size_t>(length));
		}
		close(input);
		const std::size_t found = told.find(findingMark);
		outcome.finding = found == std::string::npos ? "" : told.substr(found + findingMark.size());
		outcome.steps = engine::split(told.substr(0, found), '\n');
		outcome.steps.pop_back();
	}

	int output = -1;
};

Outcome repeat(RandomPlayer& player, const Steps& steps, bool isQuiet = false)
{
	const auto next = [step = steps.begin(), &steps]() mutable { return step == steps.end() ? "" : *step++; };
	return Copy(player, next, isQuiet).outcome;
}

// Leaves out as many steps as possible without losing the finding.
Steps shortened(RandomPlayer& player, const Outcome& found)
{
	int repetitions = 100;
	Steps needed = found.steps;
	// With the steps that end every play.
	Steps performed = found.steps;
	for (std::size_t length = (needed.size() + 1) / 2; length > 0; length /= 2) {
		for (std::size_t first = 0; first < needed.size() && repetitions-- > 0;) {
			Steps fewer = needed;
			const auto from = fewer.begin() + static_cast<std::ptrdiff_t>(first);
			fewer.erase(from, from + static_cast<std::ptrdiff_t>(std::min(length, needed.size() - first)));
			Outcome outcome = repeat(player, fewer, true);
			if (outcome.is(found)) {
				needed = std::move(fewer);
				performed = std::move(outcome.steps);
			} else {
				first += length;
			}
		}
	}
	return performed;
}

void expectNothing(RandomPlayer& player, const Outcome& outcome, const Steps& start, const std::string& source)
{
	if (outcome.finding.empty()) {
		return;
	}
	std::fprintf(stderr, "%s found: %s\n", source.c_str(), outcome.finding.c_str());
	std::string steps;
	for (const Steps& part : {start, shortened(player, outcome)}) {
		for (const std::string& step : part) {
			steps += step + "\n";
		}
	}
	ADD_FAILURE() << outcome.finding << "\nThe steps that lead there, from " << source << ":\n\n" << steps;
}

class RandomPlays : public testing::TestWithParam<std::size_t> {
protected:
	void play(bool meetsLies);
};

} // namespace

void RandomPlays::play(bool meetsLies)
{
	const Steps start = startOf(GetParam());
	RandomPlayer player;
	player.meetsLies = meetsLies;
	for (const std::string& step : start) {
		player.perform(step);
	}
	ASSERT_EQ(player.finding, "");
	const int first = setting("FIRST_SEED", 1);
	for (int seed = first; seed < first + setting("RANDOM_PLAYS", 3); ++seed) {
		const auto next = [&player, left = setting("STEPS", 40)]() mutable {
			return left-- > 0 ? player.nextStep() : "";
		};
		player.seed(seed);
		const Outcome outcome = Copy(player, next).outcome;
		player.remember(outcome.steps);
		expectNothing(player, outcome, start, "seed " + std::to_string(seed));
	}
	player.TearDown();
}

TEST_P(RandomPlays, FindNoFault)
{
	play(false);
}

// No message of the server can end the client or keep the player in a screen, whatever it contains.
TEST_P(RandomPlays, SurviveLies)
{
	play(true);
}

INSTANTIATE_TEST_SUITE_P(Starts, RandomPlays,
                         testing::Range(std::size_t(0),
                                        lords.size() * (std::getenv("RANDOM_PLAYS") ? windows.size() : 1)));

TEST(RandomPlays, FindNoFaultInGivenSteps)
{
	const char* const file = std::getenv("STEPS_FROM");
	if (!file) {
		GTEST_SKIP() << "STEPS_FROM names no file";
	}
	std::ifstream in(file);
	std::string start;
	std::getline(in, start);
	Steps steps;
	for (std::string line; std::getline(in, line);) {
		if (!line.empty()) {
			steps.push_back(line);
		}
	}
	RandomPlayer player;
	player.perform(start);
	expectNothing(player, repeat(player, steps), {start}, file);
}
