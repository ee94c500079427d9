/*
 * Plays the guides that lead a new player, both the game's own and small ones made up to try
 * single rules. Guides runs them in the city against the practice server, and FirstDay turns that
 * into an object which a test can create and destroy to play a restart. OwnGuides writes missions
 * and guides straight into the shared design, starts the handler itself and records which taps get
 * through. There, talk, click and await build single steps as JSON, and teach joins them into
 * guides.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/dm/GuideDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/ScreenBase.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "tests/Play.h"
#include "tests/TemporaryFolder.h"
#include "vtk/em/EMEquip.h"
#include "vtk/em/EMMissionStatus.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/packed/Mission.h"
#include "vtk/packed/Slot.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesignGlobal.h"

#include "engine/Audio.h"
#include "engine/Controls.h"
#include "engine/Events.h"
#include "engine/Json.h"

#include <algorithm>
#include <map>

using engine::Value;

namespace {

// The guides of the game, played in the city.
class Guides : public Play {
public:
	explicit Guides(const std::filesystem::path& folder = {}) : Play(2, folder) {}

protected:
	// Guides log when they have to give up.
	void expectNoMistakes()
	{
		for (const std::string& line : logged()) {
			EXPECT_FALSE(line.starts_with("[ERROR]")) << line;
		}
	}

	void comeBack()
	{
		// Loads the city anew, as guides that have become due start there. The city may be running
		// already, and then waitForScene alone could be content with the old scene, so a wait
		// comes before it.
		SceneManager::relpaceScene("SceneMain");
		wait(0.5);
		waitForScene("SceneMain");
		wait(0.5);
	}

	// What the guide says, or where its hand points; "" while it waits for something.
	std::string currentStep()
	{
		if (exists("NewbieGuideUI_TextBox3")) {
			return text("T_Text_Detail");
		}
		// The two coordinates merely tell one step from another, so that a step can be compared
		// with itself after an interruption.
		const engine::Point tip = control("Panel_Finger").worldPosition();
		return shown("Panel_Finger") ? std::to_string(tip.x) + " " + std::to_string(tip.y) : "";
	}

	static bool isInGuide() { return GuideHandler::getInstance().isInGuide(); }
};

} // namespace

TEST_F(Guides, LeadThroughTheFirstDay)
{
	play("xiaoqiao");
	practice::Player& player = server.player("xiaoqiao");
	EXPECT_TRUE(isInGuide());
	followGuide();
	EXPECT_EQ(player.mission, (packed::Mission{1, EMMissionStatus::ACCEPTED_UNFINISH}));
	EXPECT_NE(player.usedEquips[2]->id, 0) << "he wears his weapon";
	waitForScene("SceneFight");
	comeBack();
	EXPECT_FALSE(isInGuide()) << "the guides run once";

	// Enters the victory into the record instead of fighting for it. The city has to be loaded
	// again before the guide about it starts.
	player.pves.add({1, 3});
	wait(0.2);
	comeBack();
	followGuide();
	EXPECT_TRUE(waitFor("DialogueUI")) << "he reports his victory";
	expectNoMistakes();
}

TEST_F(Guides, GoOnAfterALostConnection)
{
	play("xiaoqiao");
	// Cuts the connection at one step after another, and takes the next step only when the present
	// one has come back.
	while (isInGuide()) {
		const std::string step = currentStep();
		server.disconnectClients();
		wait(0.5);
		EXPECT_EQ(question(), LocaleGlobal::ConnectFail);
		// Longer than the 5 seconds or so after which a guide gives up a control that it can't
		// reach. The question must therefore hold the guide, not end it.
		wait(6);
		agree();
		wait(1);
		// An empty step was waiting for something that may have happened meanwhile, so it isn't
		// compared.
		EXPECT_TRUE(step.empty() || step == currentStep()) << step << " has become " << currentStep();
		followGuideOnce();
		wait(0.5);
	}
	EXPECT_EQ(server.player("xiaoqiao").mission, (packed::Mission{1, EMMissionStatus::ACCEPTED_UNFINISH}));
	expectNoMistakes();
}

namespace {

// One of several runs of the client by a new player.
class FirstDay : public Guides {
public:
	// Signs in at once. With a folder that was used before, the same player goes on where he
	// stopped.
	explicit FirstDay(const std::filesystem::path& folder) : Guides(folder) { play("xiaoqiao"); }
	void TestBody() override {}

	bool isArmed() { return server.player("xiaoqiao").usedEquips[EMEquip::WU_QI_ADD_ATTACK_PHYSICS]->id != 0; }

	// Does so many steps, or all that are left. Returns whether some are.
	bool follow(int steps)
	{
		for (; steps > 0 && isInGuide(); --steps) {
			// This line tells him that the weapon is in his hand, so it must not appear before the
			// server's record agrees.
			EXPECT_TRUE(isArmed() || !currentStep().starts_with("兵器在手")) << "he has no weapon yet";
			followGuideOnce();
			wait(0.5);
		}
		expectNoMistakes();
		return isInGuide();
	}
};

} // namespace

// The player closes the game after so many steps of the guides, and starts it again.
TEST(GuidesOfTheFirstDay, GiveHimAWeaponAlsoAfterARestart)
{
	// Tries to stop after 0 steps, then 1, 2 and so on, until the first run gets through all its
	// guides. The folder is new in each round, so each begins with a new player.
	bool isUnderWay = true;
	for (int steps = 0; isUnderWay; ++steps) {
		SCOPED_TRACE(steps);
		const TemporaryFolder folder;
		// The temporary object is destroyed at the end of this statement, which closes the first
		// run before the second opens the folder.
		isUnderWay = FirstDay(folder).follow(steps);
		FirstDay second(folder);
		// Stands for all the steps that are left, as the loop ends with the guides.
		second.follow(100);
		EXPECT_TRUE(second.isArmed());
	}
}

// Some of them lead to a screen. None of them spends what the player has, except on stronger equipment.
TEST_F(Guides, OfAllMissionsCanBeFollowed)
{
	// The screen that has to be open at the end, by the mission's id. A mission that is missing
	// here is still followed, but its last screen isn't checked.
	const std::map<int, const char*> screens{
	    {2, "BarLayer"},         {4, "HeroesLayer"},      {5, "EquipsLayer"},        {6, "EliteMissionMainLayer"},
	    {7, "HeroesLayer"},      {8, "SkillDetialLayer"}, {10, "DailyTaskLayer"},    {14, "ArenaLayer"},
	    {16, "BeautyMainLayer"}, {18, "GuildLayer"},      {20, "SearchResultLayer"}, {24, "DailymissionLayer"},
	    {25, "CimeliaLayer"},    {26, "SeigeLayer"},      {30, "EquipsLayer"},       {32, "StyleMainView"}};
	// The guide that strengthens equipment. Missions that list it may cost coins, but still no
	// yuanbao.
	const Value strengthening = 5;
	play("lv30");
	practice::Player& player = server.player("lv30");
	// Uses up the free draws of the day, so that no guide can lean on one.
	player.coinRaffleTodayTimes = PubDesignGlobal::COIN_RAFFLE_FREE_TIMES;
	for (const auto& mission : PubModel::getInstance().getAllMission()) {
		if (mission->guides.size() > 0) {
			SCOPED_TRACE(mission->name);
			player.mission = {mission->id, EMMissionStatus::FINISHED_UNREWARD};
			// Forgets the finished guides, as those noted there would not start again.
			player.guide = {};
			wait(0.2);
			comeBack();
			EXPECT_TRUE(isInGuide());
			const int coin = player.coin;
			const int money = player.money;
			followGuide();
			EXPECT_GE(player.money, money);
			EXPECT_TRUE(player.coin >= coin || std::ranges::count(mission->guides.items(), strengthening) > 0);
			// Uses the mission that the player has now, which may have changed while he followed
			// the guide.
			const auto screen = screens.find(player.mission.id);
			// The message is evaluated on failure only, and then screen isn't end(), so reading it
			// is possible.
			EXPECT_TRUE(screen == screens.end() || exists(screen->second)) << screen->second;
			expectNoMistakes();
		}
	}
}

namespace {

// Guides made up for a test.
class OwnGuides : public Play {
protected:
	OwnGuides()
	{
		player.updateUser(Value::record({{"id", 1}, {"level", 2}}));
		// Mission 3 is on offer, so mission 2 has just ended, and the guides that teach lists
		// there are due.
		reach(3, EMMissionStatus::ACCEPTABLE);
		for (int id = 1; id <= 10; ++id) {
			const auto mission = std::make_shared<MissionsDM>();
			mission->id = id;
			design.Missions.put(id, mission);
		}
	}

	void reach(int mission, int em_missionStatus)
	{
		// The user holds his mission in packed form, so the handler reads it as it would from the
		// server.
		player.user->mission =
		    engine::Bytes{packed::write(packed::Mission{.id = mission, .em_missionStatus = em_missionStatus})};
	}
	void finish(std::initializer_list<char> guides) { player.user->guide = engine::Bytes{std::string(guides)}; }
	void list(int mission, std::vector<Value> guides)
	{
		design.Missions[mission]->guides = Value::list(std::move(guides));
	}

	// Starts guides with these steps.
	void teach(std::initializer_list<std::string> guides)
	{
		std::vector<Value> ids;
		for (const std::string& steps : guides) {
			// Numbers the guides 20, 21 and so on. Another call in the same test begins at 20
			// again and replaces the earlier rows.
			const int id = 20 + static_cast<int>(ids.size());
			const auto row = engine::readJson(R"({"id": )" + std::to_string(id) + R"(, "steps": [)" + steps + "]}");
			design.guides.put(id, std::make_shared<GuideDM>(*row));
			ids.emplace_back(id);
		}
		list(2, ids);
		guide.start();
		wait(0.2);
	}

	void addButton(const std::string& key, engine::Point place)
	{
		const auto button = engine::make<engine::Button>(key);
		button->name = key;
		button->setPosition(place);
		// Registering through ScreenBase reports the tap to the guide under this key. A control
		// without such a report can't complete a step.
		ScreenBase::onRelease(*button, {ClickSound::None, key}, [this, key] { tapped += key + " "; });
		scene->addChild(button);
	}
	// Empties the record as well, so a check sees just the taps since the one before.
	std::string takeTaps() { return std::exchange(tapped, ""); }

	PubModel& design = PubModel::getInstance();
	InteractUser& player = InteractUser::getInstance();
	GuideHandler& guide = GuideHandler::getInstance();
	std::string tapped;
};

using Ids = std::vector<int>;

// Builds a step that shows lines of text and ends when they are read. The lines are the inside of
// a JSON list and bring their own quotes and commas. An empty text gives a step that has nothing
// to say.
std::string talk(const std::string& lines)
{
	return R"({"command": {"guideCommand": 2, "stringValues": [)" + lines +
	       R"(]}, "completeCondition": {"guideCondition": 2}})";
}

// Builds a step that points at the control with this key and ends when its tap is reported.
std::string click(const std::string& key)
{
	return R"({"command": {"guideCommand": 1, "stringValues": [")" + key +
	       R"("]}, "completeCondition": {"guideCondition": 1}})";
}

// Builds a step that ends by time or by an event. The 1.5 are the seconds that await(3, 3, "")
// takes, while await(4, 4, "done") ends when EVENT_DONE brings the text done.
std::string await(int command, int condition, const std::string& event)
{
	return R"({"command": {"guideCommand": )" + std::to_string(command) +
	       R"(, "numValues": [1.5]}, "completeCondition": {"guideCondition": )" + std::to_string(condition) +
	       R"(, "stringValues": [")" + event + R"("]}})";
}

} // namespace

TEST_F(OwnGuides, AreDueInTheirOrder)
{
	list(3, {20, 120});
	list(9, {31, 130});
	reach(4, EMMissionStatus::ACCEPTED_UNFINISH);
	// Mission 3 has ended, which makes its guide 20 due but not 120.
	EXPECT_EQ(guide.checkGuides(), Ids{20});
	// The presence of this button makes guide 110 due, and it goes before the mission's own guide.
	addButton("MainScene_NewEquip+T_Btn_Equip", {100, 100});
	EXPECT_EQ(guide.checkGuides(), (Ids{110, 20}));
	reach(9, EMMissionStatus::FINISHED_UNREWARD);
	finish({31});
	// 130 is due while mission 9 waits for its reward, and no longer once mission 10 is on offer.
	// 31 is left out because it is finished.
	EXPECT_EQ(guide.checkGuides(), Ids{130});
	reach(10, EMMissionStatus::ACCEPTABLE);
	EXPECT_EQ(guide.checkGuides(), Ids{});

	player.user->level = 1;
	reach(1, EMMissionStatus::ACCEPTABLE);
	finish({});
	EXPECT_EQ(guide.checkGuides(), (Ids{4, 110, 1}));
	finish({4, 1});
	EXPECT_EQ(guide.checkGuides(), (Ids{4, 110, 1})) << "he has not accepted the mission";
	reach(1, EMMissionStatus::ACCEPTED_UNFINISH);
	finish({});
	EXPECT_EQ(guide.checkGuides(), (Ids{4, 110, 1}));
	// With the mission accepted, the finished 4 falls away, unlike above, where the mission was
	// merely on offer.
	finish({4});
	EXPECT_EQ(guide.checkGuides(), (Ids{110, 1})) << "he may not have put on his weapon";
}

TEST_F(OwnGuides, ExplainAndPointAtOneControl)
{
	addButton("one", {200, 300});
	addButton("other", {400, 300});
	// Two guides: the first explains and then points at one button, the second points at the
	// other. The second has to follow without another start.
	teach({talk(R"("first", "second")") + "," + click("one"), click("other")});
	tap("one");
	EXPECT_EQ(text("T_Text_Detail"), "second") << "a tap anywhere shows the next line";
	tap("one");
	wait(0.2);
	tap("other");
	EXPECT_EQ(takeTaps(), "") << "only one control can be tapped";
	tap("one");
	EXPECT_EQ(takeTaps(), "one ");
	wait(0.2);
	// Now the roles are changed, and this button is blocked in its turn. The next check finds the
	// tap on the other one alone.
	tap("one");
	EXPECT_TRUE(guide.isInGuide());
	tap("other");
	EXPECT_EQ(takeTaps(), "other ");
	EXPECT_FALSE(guide.isInGuide());
	tap("one");
	EXPECT_EQ(takeTaps(), "one ");
}

TEST_F(OwnGuides, WaitForTimeAndEvents)
{
	const std::string sound = R"({"command": {"guideCommand": 6, "stringValues": ["ui_new_hero"]}})";
	addButton("one", {200, 300});
	teach({await(3, 3, "") + "," + sound + "," + await(4, 4, "done") + "," + await(5, 5, "over") + "," +
	       await(4, 4, "ZK_GAME_EVENT_FOCUS_COMPLETE")});
	// teach has already waited 0.2 seconds, so this makes 1.4, just short of the 1.5 of the first
	// step. The next 0.2 pass it, and the sound follows by itself.
	wait(1.2);
	const auto& sounds = engine::audio().effects();
	EXPECT_EQ(std::ranges::count(sounds, "ui_new_hero"), 0);
	wait(0.2);
	EXPECT_EQ(std::ranges::count(sounds, "ui_new_hero"), 1);
	tap("one");
	EXPECT_EQ(takeTaps(), "");
	// Comes while the step still waits for done, and must be forgotten instead of being kept for
	// the next step. The same holds for the early focus event below.
	guide.dispatchEvent({GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "over"}}});
	guide.dispatchEvent({GuideHandler::EVENT_DONE, {{"done", "done"}}});
	guide.dispatchEvent({GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "other"}}});
	engine::events().dispatch("ZK_GAME_EVENT_FOCUS_COMPLETE");
	EXPECT_TRUE(guide.isInGuide()) << "each event counts in its own step only";
	guide.dispatchEvent({GuideHandler::EVENT_ANIMATION_OVER, {{"animation", "over"}}});
	engine::events().dispatch("ZK_GAME_EVENT_FOCUS_COMPLETE");
	EXPECT_FALSE(guide.isInGuide());
}

// Whatever goes wrong, the player can go on after a while.
TEST_F(OwnGuides, NeverLockTheGame)
{
	addButton("one", {200, 300});
	// Three guides that can't be completed: a control that doesn't exist, an event that never
	// comes, and an empty talk before another such event.
	teach({click("missing"), await(4, 4, "nothing"), talk("") + "," + await(2, 4, "nothing")});
	// A missing control is given up after about 5 seconds. With the wait in teach this is 4.7,
	// when the button is still blocked, and the 0.7 below pass the limit.
	wait(4.5);
	tap("one");
	EXPECT_EQ(takeTaps(), "");
	wait(0.7);
	EXPECT_TRUE(guide.isInGuide()) << "the next guide has begun";
	// Covers the waiting time of all the guides that are left.
	wait(62);
	EXPECT_FALSE(guide.isInGuide());

	// The control disappears, or something covers it.
	teach({click("one")});
	control("one").setVisible(false);
	wait(5.5);
	EXPECT_FALSE(guide.isInGuide());
	control("one").setVisible(true);
	const auto window = engine::make<engine::ColorLayer>(engine::Color{}, 255);
	scene->addChild(window);
	teach({click("one")});
	wait(5.5);
	EXPECT_FALSE(guide.isInGuide());
	window->removeFromParent();

	// Its taps are not reported.
	control("one").onTouch(nullptr);
	teach({click("one")});
	// Here the button is visible and can be reached, but the guide never hears of its taps. It has
	// to give up after enough of them.
	for (int i = 0; i < 25; ++i) {
		tap("one");
	}
	EXPECT_FALSE(guide.isInGuide());
}

TEST_F(OwnGuides, LeaveRoomForQuestions)
{
	addButton("one", {480, 300});
	teach({await(4, 4, "done") + "," + click("one")});
	TipsLayer::show({.text = "reconnect?"});
	// Time behind a question must not count for the guide. These 60 seconds pass while it waits
	// for an event, and the second 60 while it waits for a tap, and both times the step must still
	// be there afterwards.
	wait(60);
	agree();
	EXPECT_EQ(question(), "");
	guide.dispatchEvent({GuideHandler::EVENT_DONE, {{"done", "done"}}});
	TipsLayer::show({.text = "reconnect?"});
	wait(60);
	agree();
	tap("one");
	EXPECT_EQ(takeTaps(), "one ");
}

TEST_F(OwnGuides, EndWithTheirScene)
{
	teach({talk(R"("first")"), talk(R"("second")")});
	wait(0.5);
	SceneManager::relpaceScene("SceneOfTests");
	// The text may still take this tap while the scenes change. Completing the first guide must
	// not bring up the second one in a scene where it doesn't belong.
	tap("NewbieGuideUI_TextBox3");
	wait(0.5);
	EXPECT_FALSE(guide.isInGuide());
	EXPECT_FALSE(exists("NewbieGuideUI_TextBox3"));
}
