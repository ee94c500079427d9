/*
 * Presents the war before the player enters its square. The constructor builds the screen, hides
 * what depends on the server and waits for the transition to end before load asks for the state of
 * the war. The reply goes to show, which chooses the buttons, starts the countdown, fills up to
 * three places and stores what keeps the player out. That last value is passed on when the
 * Qualification button is tapped, and enter asks for admission before it changes the scene.
 */
#include "kq/component/frame/CommonTitleLayer.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/PlayerCard.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/war/GuildWar.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/EventManager.h"
#include "kq/util/Time.h"
#include "vtk/dp/BattleStriveRankData.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMGuildBattleQualification.h"
#include "vtk/locale/LocaleGlobal.h"

#include "host/ZKCreatureDisplayAPI.h"
#include "host/ZKUIDisplayAPI.h"

using engine::Value;
using engine::Widget;

namespace {

// The war for the city king, from which the player enters its square: how long until it begins or ends, the three best
// guilds with their leaders, the matches, the ranking and the rewards.
class GuildFightEmperorLayer : public Layer {
public:
	GuildFightEmperorLayer();

private:
	void addButtons();
	void showRanking();
	void enter();

	void load();
	void show(const Event& status);
	void showPlace(int place, const Value& ranks);
	void showCountdown();

	// The end in server time, set by show only while the war is on.
	std::int64_t endOfStage = 0;
	// Why the player can't take part (EMGuildBattleQualification).
	int qualification = EMGuildBattleQualification::default_value;
};

int qualificationOf(const Event& status)
{
	using Qualification = EMGuildBattleQualification;
	// The order decides which reason is given when several hold: a player without a guild hears
	// about that first, even if the war hasn't started either. Being no finalist counts only once
	// the war is on.
	if (InteractUser::getInstance().record().guild_id <= 0) {
		return Qualification::no_guild;
	}
	if (!isBattleOn(status["actStatus"].integer())) {
		return Qualification::no_battleStart;
	}
	return status["enterFinalist"] == false ? Qualification::no_qualification : Qualification::default_value;
}

GuildFightEmperorLayer::GuildFightEmperorLayer()
{
	addLayout("MainScene_EmperorStarcraft");
	CommonTitleLayer::addTo(*this, {.title = LocaleGlobal::getFunctionName(EMFunction::activitySupremacy)});
	addButtons();
	for (const char* const name :
	     {"Btn_LastTime", "Btn_Ranking", "Situation", "Btn_Begin", "Text_Schedule", "Text_Time", "T_Text_Time",
	      "Panel_CompetitorIcon_1", "Panel_CompetitorIcon_2", "Panel_CompetitorIcon_3", "Panel_CompetitorIcon_4"}) {
		// Keeps the sample content of the layout out of sight until the reply has been evaluated.
		control(name).setVisible(false);
	}
	// The request waits until the transition is over. Event::Remove ends the listening after the
	// first time, so later transitions don't load again.
	listen(EventManager::getInstance(), EventManager::LAYER_TRANSITION_END, [this] {
		load();
		return Event::Remove;
	});
}

void GuildFightEmperorLayer::addButtons()
{
	onRelease("Rules", [] { openWindow("FunctionDescriptionLayer", EMFunction::activitySupremacy); });
	onRelease("Reward", [] { openWindow("GuildBattleRewardLayer"); });
	// Captures this, not the value, so the tap passes the qualification known at that moment.
	// Before the reply it is still default_value.
	onRelease("Qualification", [this] { openWindow("GuildBattleQualifationLayer", qualification); });
	onRelease("Situation", [this] { showMatches(*this); });
	// Does the same as Situation. Of the two buttons, show leaves one visible: this one while no
	// war is on, the other during it.
	onRelease("Btn_LastTime", [this] { showMatches(*this); });
	onRelease("Btn_Ranking", [this] { showRanking(); });
	onRelease("Btn_Begin", [this] { enter(); });
}

void GuildFightEmperorLayer::showRanking()
{
	ask(InteractGuildBattle::getInstance().queryAllFightRank(),
	    [](const Event& reply) { openWindow("GuildBattleRankLayer", reply["ranks"]); });
}

void GuildFightEmperorLayer::enter()
{
	// The target scene and the field of the reply that it receives are both taken from
	// cityKingWar, so they have to fit each other there.
	ask(cityKingWar.enter(),
	    [](const Event& reply) { SceneManager::relpaceScene(cityKingWar.square, reply[cityKingWar.record]); });
}

void GuildFightEmperorLayer::load()
{
	ask(InteractGuildBattle::getInstance().queryStriveBattleSimpleInfo(),
	    {.onSuccess = [this](const Event& reply) { show(reply); }, .mustArrive = true});
}

void GuildFightEmperorLayer::show(const Event& status)
{
	const std::int64_t stage = status["actStatus"].integer();
	const bool isOn = isBattleOn(stage);
	// The server alone decides on this button; the qualification worked out below only serves the
	// explanation.
	control("Btn_Begin").setVisible(status["canEnter"] == true);
	control("Situation").setVisible(isOn);
	control("Btn_LastTime").setVisible(!isOn);
	control("Btn_Ranking").setVisible(!isOn);
	control("Text_Schedule").setVisible(!isOn);
	// The wording is set in every stage, but only showCountdown makes the label visible, so it
	// stays hidden while no war is on.
	control("Text_Time")
	    .setText(stage == EMActivitystage::COUNTDOWN ? LocaleGlobal::COUNTDOWN_BEGIN_TIME
	                                                 : LocaleGlobal::COUNTDOWN_CHANGAN_END_TIME);
	if (isOn) {
		endOfStage = Utils::getServerTime() + status["leftTime"].integer();
		// The direct call fills the labels immediately, as the timer brings its first update only
		// later.
		showCountdown();
		every(1, [this] { showCountdown(); });
	}
	// The fourth panel stands in for an empty ranking. With two ranks, panels 1 and 2 are shown
	// while 3 and 4 stay hidden.
	control("Panel_CompetitorIcon_4").setVisible(status["ranks"].size() == 0);
	for (int place = 1; place <= 3; ++place) {
		showPlace(place, status["ranks"]);
	}
	qualification = qualificationOf(status);
}

void GuildFightEmperorLayer::showPlace(int place, const Value& ranks)
{
	Widget& panel = control("Panel_CompetitorIcon_" + std::to_string(place));
	panel.setVisible(place <= std::ssize(ranks.items()));
	if (!panel.isVisible()) {
		return;
	}
	const BattleStriveRankData guild(ranks[place]);
	engine::control(panel, "T_Text_LegionName").setText(guild.guildName.text());
	engine::control(panel, "T_Text_Name").setText(guild.adminName.text());
	// The handlers keep copies of the ids, because guild ends with this method.
	onRelease(engine::control(panel, "T_Text_LegionName"), [this, id = guild.guildId] { showGuildCard(*this, id); });
	onRelease(engine::control(panel, "T_Text_Name"), {ClickSound::Tab},
	          [this, id = guild.adminId] { showPlayerCard(*this, id); });

	constexpr double scale = 1.6;
	constexpr double ground = 24;
	constexpr double flatness = 0.3;
	// One halo for each place that show asks for, so place 1 takes "huang". Showing more places
	// needs more entries here.
	constexpr const char* halos[] = {"huang", "zi", "lan"};
	const double middle = panel.contentSize().width / 2;
	const auto leader =
	    ZKCreatureDisplayAPI::createWithName(Utils::getRoleSkeleton(guild.adminFashionId, guild.adminSex));
	leader->setScale(scale);
	leader->setPosition({middle, ground});
	panel.addChild(leader);
	const auto halo = ZKUIDisplayAPI::createWithName("ui_daluandouguanghuan", halos[place - 1], true);
	halo->setPosition({middle, ground});
	// Keeps the full width but cuts the height to 0.3, which turns the halo into a flat ring
	// around the leader's feet.
	halo->setScale(1, flatness);
	panel.addChild(halo);
}

void GuildFightEmperorLayer::showCountdown()
{
	const std::int64_t left = Utils::getLeftTime(endOfStage);
	// Both labels disappear together when the time is up, though the timer goes on calling this
	// method.
	control("Text_Time").setVisible(left > 0);
	control("T_Text_Time").setVisible(left > 0);
	control("T_Text_Time").setText(Utils::formatTime(left).all());
}

} // namespace

static const ScreenEntry<GuildFightEmperorLayer> entry("GuildFightEmperorLayer");
