/*
 * Runs the loader, its overlay and the scene manager frame by frame and checks in which frame, or
 * in which order, things happen. The fixture's callbacks write frame numbers into two vectors,
 * counted from the latest load, and a small scene class notes when it is built and left. The other
 * tests read the client's log, from which they learn the animations chosen and the laps timed.
 */
#include "tests/Screen.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/LoadResource.h"
#include "kq/model/PubModel.h"
#include "kq/scene/Scene.h"
#include "kq/scene/SceneLoading.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Globals.h"
#include "kq/util/Trace.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"

#include <set>

using engine::Bytes;
using engine::director;
using engine::Value;

namespace {

class Loading : public Screen {
protected:
	Loading() : Screen({.application = "app"}) { engine::files().addSearchPath("res"); }

	// Steps that record in which frame they run.
	std::vector<LoadResource::Step> steps(std::size_t count)
	{
		return std::vector<LoadResource::Step>(count, [this] { ran.push_back(now()); });
	}
	void load(std::vector<LoadResource::Step> steps, bool withTip = true)
	{
		// now() reads this when a callback runs, so callbacks left over from an earlier load are
		// also counted from the newest one.
		begun = engine::frameNumber();
		LoadResource::getInstance().CreateLoadResource(std::move(steps), withTip,
		                                               [this] { finished.push_back(now()); });
	}
	int now() { return static_cast<int>(engine::frameNumber() - begun); }

	// The animations that the tip overlay shows over many loads.
	std::set<std::string> pictures()
	{
		constexpr std::string_view line = "随机图loading_pic_ske=";
		std::set<std::string> seen;
		for (int load = 0; load < 100; ++load) {
			engine::make<SceneLoadingWithTip>();
		}
		// This relies on logged() returning only the lines since its previous call; otherwise the
		// final check for a single picture would still see the earlier ones.
		for (const std::string& each : logged()) {
			if (each.starts_with(line)) {
				seen.insert(each.substr(line.size()));
			}
		}
		return seen;
	}

	std::uint64_t begun = 0;
	std::vector<int> ran;
	std::vector<int> finished;
};

using Frames = std::vector<int>;

} // namespace

TEST_F(Loading, StepsAreSpreadOverAHundredFrames)
{
	load(steps(2));
	EXPECT_TRUE(exists("LoadingUIQuick"));
	frames(50);
	EXPECT_EQ(control("T_loading_ProgressBar").percent(), 50);
	frames(100);
	// Step k of n runs in the first frame at or after 100k/(n+1): 33.3 and 66.7 give 34 and 67.
	// With 59 steps, 1.67 and 98.3 give 2 and 99.
	EXPECT_EQ(ran, (Frames{34, 67}));
	// 0.4 s after the hundredth.
	EXPECT_EQ(finished, Frames{124});
	EXPECT_FALSE(exists("LoadingUIQuick"));

	ran.clear();
	load(steps(59), false);
	frames(30);
	EXPECT_EQ(text("T_Label_progress"), "30");
	frames(70);
	EXPECT_EQ(ran.size(), 59u);
	EXPECT_EQ(ran.front(), 2);
	EXPECT_EQ(ran.back(), 99);

	// More steps than frames, and none at all.
	frames(30);
	ran.clear();
	load(steps(250));
	frames(150);
	EXPECT_EQ(ran.size(), 250u);
	load({});
	frames(150);
	EXPECT_EQ(finished.size(), 4u);
}

TEST_F(Loading, ASecondLoadTakesOverTheOverlay)
{
	load(steps(9));
	frames(15);
	EXPECT_EQ(ran, Frames{10});
	const engine::Node* const overlay = director().notificationNode();
	load(steps(1));
	EXPECT_EQ(director().notificationNode(), overlay);
	frames(110);
	// The first load's steps were due every ten frames; the eight that were waiting at the
	// takeover have not run, and its finish callback is not heard either.
	EXPECT_EQ(ran, (Frames{10, 50}));

	// The second load had no steps left and finishes together with the third.
	load(steps(1));
	frames(123);
	EXPECT_EQ(finished, Frames{});
	EXPECT_EQ(director().notificationNode(), overlay);
	frames(1);
	// Both count from the third load, so the second one finished 110 + 124 = 234 frames after its
	// own start.
	EXPECT_EQ(finished, (Frames{124, 124}));
	EXPECT_EQ(director().notificationNode(), nullptr);
}

TEST_F(Loading, PicturesFollowTheRankAndTheFirstSevenDays)
{
	for (const char* table : {"tips", "vip", "forenotices"}) {
		EXPECT_EQ(PubModel::getInstance().load(table), "");
	}
	using Names = std::set<std::string>;
	EXPECT_EQ(pictures(), Names{"ui_guochang_1"});

	InteractUser& player = InteractUser::getInstance();
	player.updateUser(Value::record({{"vip", 3}, {"sevenDayPacks_reward", Bytes{"\2\2\2\2\2\2\2"}}}));
	const Names ofRank{"ui_guochang_1", "ui_guochang_2", "ui_guochang_3"};
	EXPECT_EQ(pictures(), ofRank);

	// A single 1 brings in the gift picture, while seven 2s or an empty value do not.
	player.user->sevenDayPacks_reward = Bytes{"\2\1"};
	Names withGifts = ofRank;
	withGifts.insert("ui_guochang_qitian");
	EXPECT_EQ(pictures(), withGifts);
	player.user->sevenDayPacks_reward = Bytes{};
	EXPECT_EQ(pictures(), ofRank);

	globals().IS_IN_REVIEW = true;
	EXPECT_EQ(pictures(), Names{"ui_guochang_1"});
}

namespace {

std::vector<std::string> built;

class SceneCalled : public Scene {
public:
	// The member copies the parameter before the body moves it away. Moving in the initializer
	// would leave the log an empty name, since the body sees the parameter.
	explicit SceneCalled(std::string who) : who(who) { built.push_back(std::move(who)); }

private:
	void dtor() override { built.push_back(who + " left"); }
	std::string who;
};

const ScreenEntry<SceneCalled, std::string> entry("SceneCalled");

} // namespace

TEST_F(Loading, ScenesFollowEachOtherThroughAnEmptyOne)
{
	using Story = std::vector<std::string>;
	built.clear();
	SceneManager::relpaceScene("SceneCalled", "first");
	// A double tap, or a countdown.
	SceneManager::relpaceScene("SceneCalled", "twice");
	EXPECT_EQ(built, Story{});
	frames(1);
	EXPECT_TRUE(director().runningScene()->children().empty());
	EXPECT_EQ(built, Story{});
	frames(2);
	EXPECT_EQ(built, Story{"first"});

	SceneManager::relpaceScene("SceneCalled", "second");
	frames(1);
	// The old scene is left as soon as the empty one runs, before its successor is built.
	EXPECT_EQ(built, (Story{"first", "first left"}));
	// An immediate change cancels the second one, which is never built.
	SceneManager::jumpTo("SceneCalled");
	frames(10);
	EXPECT_EQ(built, (Story{"first", "first left", ""}));

	SceneManager::pushScene("SceneCalled", "cover");
	frames(10);
	SceneManager::popScene();
	frames(10);
	// The covered scene is neither left nor built again, so only the cover adds entries.
	EXPECT_EQ(built, (Story{"first", "first left", "", "cover", "cover left"}));
}

TEST_F(Loading, LapsAreTimed)
{
	logged();
	cclog_time("not logged");
	engine::deviceClock().advance(0.25);
	cclog_time("tables");
	cclog_time();
	// Each lap counts from the previous call: 0.25 s gives 250, then 0 because the clock has not
	// moved since.
	EXPECT_EQ(logged(), (std::vector<std::string>{"[计时]开始", "[计时]tables:250", "[计时]:0"}));
}
