// What is heard: that each sound that the client plays exists, sounds right, and mixes well with others.

#include "engine/Audio.h"
#include "engine/Files.h"
#include "tests/Screen.h"
#include "tests/TemporaryFolder.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <regex>
#include <set>

using namespace engine;

namespace {

// tone() and mixed() turn seconds into frames with this rate, so a mixer under test has to be
// built with it too: 0.5 seconds are 4000 frames.
constexpr int rate = 8000;

// The relative path "res", like "src" and "host" in namesInCode(), makes the tests depend on being
// run in the directory that holds these folders.
class AllSounds : public Screen {
protected:
	AllSounds() : Screen({.application = "app"}) { files().addSearchPath("res"); }
};

// Works in int because the absolute value of the lowest 16-bit sample, 32768, does not fit into 16
// bits. Without frames the peak is 0.
int peakOf(const std::vector<Frame<std::int16_t>>& frames)
{
	int peak = 0;
	for (const auto& [left, right] : frames) {
		peak = std::max({peak, std::abs(left), std::abs(right)});
	}
	return peak;
}

// A tone that fills both sides.
SoundPtr tone(double frequency, double seconds, int height = 16000)
{
	const auto sound = std::make_shared<Sound>();
	sound->rate = rate;
	for (int i = 0; i < seconds * rate; ++i) {
		const auto sample = static_cast<std::int16_t>(height * std::sin(2 * std::numbers::pi * frequency * i / rate));
		sound->frames.push_back({sample, sample});
	}
	return sound;
}

// Moves the mixer on by this time. Calls follow each other without a gap, so tests also use it
// just to let time pass and then ignore the result.
std::vector<Frame<std::int16_t>> mixed(Mixer& mixer, double seconds)
{
	std::vector<Frame<std::int16_t>> frames(static_cast<std::size_t>(seconds * rate));
	mixer.mix(frames);
	return frames;
}

// The names in calls of this function, also in conditions: playEffect(isNew ? "gong" : "bell").
std::set<std::string> namesInCode()
{
	// The capture runs to the next semicolon, over line breaks too, so both names of a condition
	// are within it.
	static const std::regex call(R"(play(?:Effect|Music)\(([^;]*);)");
	// The pattern itself contains a bracket followed by a quote, which would end a plain raw
	// string, hence the delimiter "re".
	static const std::regex text(R"re("([A-Za-z0-9_]+)")re");
	std::set<std::string> names;
	for (const char* const folder : {"src", "host"}) {
		for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
			// Folders and unreadable files count as empty text, in which nothing is found.
			const std::string code = file.is_regular_file() ? readFile(file.path()).value_or("") : "";
			for (std::sregex_iterator found(code.begin(), code.end(), call), end; found != end; ++found) {
				// The inner iterator points into this string, so it has to be a variable that
				// outlives the loop. The end iterator belongs to no text and serves both loops.
				const std::string arguments = (*found)[1];
				for (std::sregex_iterator name(arguments.begin(), arguments.end(), text); name != end; ++name) {
					names.insert((*name)[1]);
				}
			}
		}
	}
	return names;
}

} // namespace

TEST_F(AllSounds, ExistUnderTheNamesInTheCode)
{
	const std::set<std::string> names = namesInCode();
	// If the search found nothing, the loop below would pass without checking anything.
	EXPECT_GT(names.size(), 50u);
	const auto descriptions = Sounds().descriptions();
	for (const std::string& name : names) {
		// "p2_" and the like are completed with the name of a hero or a skill.
		const auto found = descriptions.lower_bound(name);
		const bool isPrefix = name.ends_with('_');
		// lower_bound() gives the first description that is not less than the name. If any
		// description begins with a prefix such as "p2_", it is this one; a full name must match
		// exactly.
		EXPECT_TRUE(found != descriptions.end() && (isPrefix ? found->first.starts_with(name) : found->first == name))
		    << name;
	}
}

TEST_F(AllSounds, AreNeitherSilentNorCutNorTooDifferent)
{
	int number = 0;
	for (const auto& [name, description] : Sounds().descriptions()) {
		// The voices of the heroes are variations of each other.
		if (name.starts_with("p2_") && ++number % 10 != 0) {
			// The counter moves only for names with this prefix, so the 10th, 20th and so on are
			// checked, and each sound without it.
			continue;
		}
		const Sound sound = Score(description).play(rate);
		const bool isMusic = !description["order"].isNone();
		// The largest sample is 32767; a peak that stays below 32000 has not been cut off there.
		EXPECT_LT(peakOf(sound.frames), 32000) << name;
		EXPECT_LT(sound.seconds(), isMusic ? 90 : 7) << name;
		// A description may ask for a deviation from the common loudness: an effect with
		// "loudness" 3 has to measure -15, give or take 1.
		EXPECT_NEAR(loudnessOf(sound) - description["loudness"].number(), isMusic ? -23 : -18, 1) << name;
		if (isMusic) {
			EXPECT_GT(sound.seconds(), 30) << name;
			// No jump where it begins again.
			const int step = std::abs(sound.frames.front()[0] - sound.frames.back()[0]);
			int usual = 0;
			for (std::size_t i = 1; i < sound.frames.size(); ++i) {
				usual = std::max(usual, std::abs(sound.frames[i][0] - sound.frames[i - 1][0]));
			}
			// When music repeats, its first frame follows its last one. This step, on the left
			// side, must be less than half of the largest step between neighbours within the
			// piece.
			EXPECT_LT(step, usual / 2) << name;
		}
	}
}

TEST_F(AllSounds, AreMistakesWhenUnknown)
{
	audio().playEffect("ui_item_get");
	audio().playEffect("ui_item_gte");
	audio().playMusic("zhucheng");
	audio().playMusic("zhuchegn");
	// Only the two misspelled names are reported, in the order of the calls.
	EXPECT_EQ(takeMistakes(), (std::vector<std::string>{"no such sound: ui_item_gte", "no such sound: zhuchegn"}));
}

// On a device that nobody hears.
TEST_F(AllSounds, AreReplacedByFiles)
{
	const TemporaryFolder folder;
	std::filesystem::create_directories(folder / "sounds");
	const SoundPtr own = tone(440, 0.5);
	// The temporary stream is closed at the end of the statement, so the file is complete before
	// anything reads it.
	std::ofstream(folder / "sounds/ui_item_get.wav") << wavFile(*own);
	std::ofstream(folder / "sounds/ui_btn_buy.wav") << "broken";
	files().addDownload(folder);
	// SDL chooses its audio driver by this variable when it starts its audio, so it has to be set
	// before open().
	setenv("SDL_AUDIODRIVER", "dummy", 1);
	audio().open();
	Sounds sounds;
	std::map<std::string, SoundPtr> loaded;
	for (const std::string name : {"ui_item_get", "ui_btn_buy", "ui_tab_click1"}) {
		ASSERT_TRUE(sounds.find(name));
		sounds.load(name, [&loaded, name](const SoundPtr& sound) { loaded[name] = sound; });
	}
	// load() must not call back from within itself; the sounds arrive during later frames.
	EXPECT_TRUE(loaded.empty());
	running.frame(0.1);
	running.frame(0.1);
	ASSERT_EQ(loaded.size(), 3u);
	EXPECT_NEAR(loaded["ui_item_get"]->seconds(), 0.5, 0.01);
	EXPECT_NEAR(loudnessOf(*loaded["ui_item_get"]), loudnessOf(*own), 0.5);
	EXPECT_GT(loaded["ui_btn_buy"]->seconds(), 0.3) << "a broken file leaves the description";
	// What loaded() returns is the very object that the callback got, not a second copy.
	EXPECT_EQ(sounds.loaded("ui_tab_click1"), loaded["ui_tab_click1"]);
}

TEST(Mixer, KeepsManySoundsBearable)
{
	Mixer mixer(rate);
	const SoundPtr blow = tone(300, 1);
	mixer.play(blow, {});
	mixer.play(blow, {});
	EXPECT_EQ(mixer.voiceCount(), 1u) << "equal sounds at the same moment are one";
	// The first blow lasts a second and the loop only 0.8 seconds, so without a limit 21 voices
	// would sound at its end.
	for (int i = 0; i < 20; ++i) {
		mixed(mixer, 0.04);
		mixer.play(blow, {});
	}
	EXPECT_LE(mixer.voiceCount(), 4u);
	// Forty different loud tones can't be merged as equal ones. Their sum would be far beyond 16
	// bits, so the mixer has to limit both the voices and the level.
	for (int i = 0; i < 40; ++i) {
		mixer.play(tone(200 + 10 * i, 1, 30000), {});
	}
	const int peak = peakOf(mixed(mixer, 0.5));
	EXPECT_GT(peak, 25000);
	EXPECT_LT(peak, 32000);
	EXPECT_LE(mixer.voiceCount(), 16u);
	// The tones last a second, of which half was mixed above, so all of them end here.
	mixed(mixer, 1);
	EXPECT_EQ(mixer.voiceCount(), 0u);
	EXPECT_EQ(peakOf(mixed(mixer, 0.1)), 0);
}

TEST(Mixer, LetsMusicGiveWayToWhatIsImportant)
{
	Mixer mixer(rate);
	// A tenth of a second holds ten whole waves of 100 Hz, so the tone repeats without a jump.
	mixer.playMusic(tone(100, 0.1));
	mixed(mixer, 2);
	EXPECT_NEAR(peakOf(mixed(mixer, 0.5)), 16000, 300) << "repeats at full volume";
	// With a height of 1 the important tone adds next to nothing itself, so the peak below is that
	// of the music. It still sounds during the measurement, which ends after 0.8 of its 1 second.
	mixer.play(tone(100, 1, 1), {.isImportant = true});
	mixed(mixer, 0.3);
	EXPECT_LT(peakOf(mixed(mixer, 0.5)), 6000);
	mixed(mixer, 2);
	EXPECT_GT(peakOf(mixed(mixer, 0.5)), 15000);
	mixer.setPaused(true);
	EXPECT_EQ(peakOf(mixed(mixer, 0.5)), 0);
	mixer.setPaused(false);
	// No music means that the current piece ends; its voice has to be gone within the next second.
	mixer.playMusic(nullptr);
	mixed(mixer, 1);
	EXPECT_EQ(mixer.voiceCount(), 0u);
}

TEST(Mixer, PlaysFromTheSide)
{
	Mixer mixer(rate);
	mixer.play(tone(100, 1), {.side = -0.75});
	const auto frames = mixed(mixer, 0.5);
	const auto louder = std::ranges::max_element(frames);
	// At -0.75 a quarter remains on the right: for 16000 on the left, about 4000.
	EXPECT_NEAR((*louder)[1], (*louder)[0] / 4, 100);
}
