/*
 * Draws the siege screen from one stored record. The constructor connects the buttons and replies,
 * hides two controls and calls update(), which stores the record, turns the time left into an end
 * on the server's clock and redraws each part. A timer then calls showTimes() every second. Some
 * replies overwrite single fields of the stored record and redraw just the part concerned, so the
 * screen needn't wait for the next full record. The brief ranks come from the record too, while
 * the detailed ones are asked from the server whenever their panel has slid open or its tab
 * changes.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Tabs.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/hero/LordPlace.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/war/WarLobby.h"
#include "kq/model/hub/Colors.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Effects.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/GuildBasicInfoVO.h"
#include "vtk/vo/GuildBattleVO.h"
#include "vtk/vo/GuildMemberBattleVO.h"

#include "engine/Actions.h"
#include "engine/Text.h"

#include <algorithm>
#include <cstdio>
#include <utility>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The interface above the waiting square of the siege of the capital: the hit points of the city and the time that is
// left, the way into the fight, and how well the guilds and the members of the player's guild do.
class GuildFightPrepare : public WarLobby {
public:
	explicit GuildFightPrepare(const Value& record);

private:
	void update(const Value& record) override;
	void showCity();
	void showTimes();
	void showBonus();

	void fight();
	void endCooldown();
	void buyBonus();
	std::int64_t cooldown() const;

	void showRanks();
	void slideRanks(bool isOpen);
	void loadRanks();
	struct Row {
		std::string name;
		std::string value;
	};
	void showRows(const char* column, const std::vector<Row>& rows);

	// The latest record. Replies overwrite promoteTimes and clearCDTime in it, and the next
	// update() replaces it as a whole.
	GuildBasicInfoVO basicInfo;
	// A moment on the server's clock, not a duration. With 431 seconds left at server time 1000 it
	// is 1431, and stays so while the countdown is drawn again and again.
	std::int64_t stageEnds = 0;

	// The place of the brief ranks in the layout, read before the first slide. Both goals of a
	// slide are measured from it, so a slide that is interrupted halfway can't shift the panel for
	// good.
	engine::Point closedRanks;
	// Changes when a slide begins, not when it ends.
	bool showsDetails = false;
	Tabs rankTabs;
	ListViewAsync rankRows;
};

// A share of 0.139 becomes "13.90%".
std::string percent(const Value& share)
{
	char text[20];
	std::snprintf(text, sizeof text, "%0.2f%%", 100 * share.number());
	return text;
}

std::string damageText(const Value& damage, const Value& share)
{
	return Utils::convertBigNum(damage.number()) + "(" + percent(share) + ")";
}

void tellError(int em_error)
{
	showCommonTip(LocaleEMError::label(em_error));
}

GuildFightPrepare::GuildFightPrepare(const Value& record)
    : WarLobby(capitalSiege, "MainScene_ChangAn", ClickSound::Button)
{
	using Battle = InteractGuildBattle;
	Battle& battle = Battle::getInstance();
	for (const std::string_view reply :
	     {Battle::GUILDBATTLE_SEARCHGUILDPROMOTERESPONSE, Battle::GUILDBATTLE_BUYGUILDPROMOTERESPONSE}) {
		// Must be registered before searchGuildPromote() is sent below, because that request
		// carries no callback and its answer arrives here. A failed reply, or one without
		// promoteTimes, leaves the stored number as it is.
		listen(battle, reply, [this](const Event& event) {
			if (event["error"].number() == EMError::SUCCESS && !event["promoteTimes"].isNone()) {
				basicInfo.promoteTimes = event["promoteTimes"];
				showBonus();
			}
		});
	}
	onRelease("war", [this] { fight(); });
	onRelease("btnRole", [this] { buyBonus(); });
	// The members come from the reply, but the two counts from the record that is stored when the
	// reply arrives.
	onRelease("btnAttend", ClickSound::None, [this] {
		ask(InteractGuildBattle::getInstance().queryGuildMemberInSceneInfos(), [this](const Event& reply) {
			openWindow("GuildBattleAttendLayer", EMGameSceneType::BATTLE_CITY_SCENE, reply["memberVos"],
			           basicInfo.inpreSceneNum, basicInfo.guildMemberNum);
		});
	});
	onRelease("btnShortlistedGuild", ClickSound::None, [this] {
		ask(InteractGuildBattle::getInstance().queryBattleCityFinalist(),
		    [](const Event& reply) { openWindow("GuildBattleCityFinalListLayer", reply["finalist"]); });
	});

	closedRanks = control("Panel_Ranking").position();
	onRelease("Btn_Under", [this] { slideRanks(true); });
	onRelease("Btn_On", [this] { slideRanks(false); });
	// Both tabs share this, as loadRanks() itself looks up which of them is selected. While the
	// panel is closed, a change of tab sends no request.
	const auto load = [this] {
		if (showsDetails) {
			loadRanks();
		}
	};
	rankTabs.init(*this, {{.button = "Btn_Guild", .show = load, .sound = ClickSound::Button},
	                      {.button = "Btn_Personal", .show = load, .sound = ClickSound::Button}});

	control("T_Text_RMB").setText(std::to_string(PubDesignGlobal::CLEAR_FAILED_CD_TIME_MONEY));
	// Both have to be hidden before update(): it and showTimes() make them visible but never hide
	// them.
	control("btnShortlistedGuild").setVisible(false);
	control("Panel_Botton_4").setVisible(false);
	update(record);
	every(1, [this] { showTimes(); });
	battle.searchGuildPromote().send();
	// Reads the stored record, so it has to come after update().
	if (cooldown() > 0) {
		addChild(createScreen("GuildFightFailedLayer"));
	}
}

void GuildFightPrepare::update(const Value& record)
{
	basicInfo = GuildBasicInfoVO(record);
	// Has to be set before showTimes() below, which counts down to it.
	stageEnds = Utils::getServerTime() + basicInfo.leftTime.integer();
	showAttendance(basicInfo.inpreSceneNum, basicInfo.guildMemberNum);
	showCity();
	showRanks();
	showBonus();
	showTimes();
	// During the countdown neither button panel nor return is triggered here; showTimes() brings
	// the panel in the last minute. A stage other than countdown and running sends the players
	// back to the city, and the ending one also offers the list of the finalists.
	const Value& stage = basicInfo.battleStatus;
	if (stage == EMActivitystage::RUNNING) {
		control("Panel_Botton_4").setVisible(true);
	} else if (stage != EMActivitystage::COUNTDOWN) {
		returnToCity();
	}
	if (stage == EMActivitystage::ENDING) {
		control("btnShortlistedGuild").setVisible(true);
	}
}

// The hit points are drawn as six bars on top of each other. The lowest one is the last to become empty.
void GuildFightPrepare::showCity()
{
	struct Bar {
		const char* name;
		double from;
		double to;
	};
	static constexpr Bar bars[] = {{"T_BossHPred", 0, 0.16},       {"T_BossHPorange", 0.16, 0.32},
	                               {"T_BossHPyellow", 0.32, 0.48}, {"T_BossHPgreen", 0.48, 0.64},
	                               {"T_BossHPblue", 0.64, 0.8},    {"T_BossHPpurple", 0.8, 1}};
	const double hp = basicInfo.cityHP.number();
	// Equal values give 1 without a division, which also keeps 0 / 0 out of the percentages below.
	const double share = hp == basicInfo.maxHP.number() ? 1 : hp / basicInfo.maxHP.number();
	int left = 0;
	for (const auto& [name, from, to] : bars) {
		// With 5400000 of 10000000 the share is 0.54: red, orange and yellow are full, green
		// stands at (0.54 - 0.48) / 0.16 = 37.5 percent, blue and purple are empty.
		control(name).setPercent(100 * std::clamp((share - from) / (to - from), 0.0, 1.0));
		// Counts the bars that have been reached, 4 for a share of 0.54. The red bar begins at 0,
		// so without the test of hp a fallen city would still count one.
		left += hp > 0 && share >= from ? 1 : 0;
	}
	control("T_Value_BossHP").setText(std::to_string(left));
	control("Text_BreakCity").setVisible(hp <= 0);
}

// The server begins the next stage. Until its record comes, the countdown stays at 0.
void GuildFightPrepare::showTimes()
{
	constexpr int lastMinute = 60;
	const std::int64_t left = Utils::getLeftTime(stageEnds);
	const bool isBefore = basicInfo.battleStatus == EMActivitystage::COUNTDOWN;
	const bool isRunning = basicInfo.battleStatus == EMActivitystage::RUNNING;
	// True from 59 seconds down to 1. At 0 the texts turn white again while the next stage is
	// awaited.
	const bool isUrgent = isBefore && left > 0 && left < lastMinute;
	Widget& caption = control("T_Text_BossName_0");
	Widget& time = control("T_Text_BossName_0_1");
	caption.setText(isRunning ? LocaleGlobal::COUNTDOWN_CHANGAN_END_TIME : LocaleGlobal::COUNTDOWN_BEGIN_TIME);
	time.setText(Utils::formatTime(left).all());
	for (Widget* const text : {&caption, &time}) {
		// The countdown to the start stays visible at 0, whereas that of the running siege
		// disappears once its end has passed.
		text->setVisible(isBefore || (isRunning && Utils::getServerTime() <= stageEnds));
		text->setTextColor(isUrgent ? Colors::ColorRed : Colors::ColorWhite);
	}
	control("T_Text_BossName").setVisible(isBefore);
	// Lets the players see the panel shortly before the start. It isn't hidden again when the
	// urgent minute is over.
	if (isUrgent) {
		control("Panel_Botton_4").setVisible(true);
	}

	// Changes just the look of the button. A tap still reaches fight(), which tests the conditions
	// again and tells the player what is in the way.
	const bool canFight = isRunning && basicInfo.cityHP.number() > 0;
	control("war").setBright(canFight);
	Utils::setDimmed(control("Image_Fight"), !canFight);
	// The cooldown panel and the fight image take turns. When the last second has run out, the
	// timer swaps them without a new record.
	const std::int64_t locked = cooldown();
	control("Panel_Cooldown").setVisible(locked > 0);
	control("Image_Fight").setVisible(locked == 0);
	control("Panel_Cooldown/T_Text_Time").setText(std::to_string(locked));
}

void GuildFightPrepare::showBonus()
{
	// The rate counts in percent per purchase: if it were 10, two purchases would read "20%".
	// fight() hands the same product to the fight.
	const double bonus = PubDesignGlobal::CHAOS_BUY_PRO_RATE * basicInfo.promoteTimes.number();
	control("T_Text_Buff").setText(engine::numberText(bonus) + "%");
}

// After a defeat, the player can't fight for a while. Nobody has to wait in front of a fallen city.
std::int64_t GuildFightPrepare::cooldown() const
{
	// With a fallen city the result is 0 even if clearCDTime still lies ahead.
	return basicInfo.cityHP.number() > 0 ? Utils::getLeftTime(basicInfo.clearCDTime.integer()) : 0;
}

// The order of the tests decides which answer the player gets. The stage and the city come before
// the cooldown, so that nobody ends a cooldown for a fight that can't take place. Ending it
// doesn't start the fight; that takes another tap.
void GuildFightPrepare::fight()
{
	if (basicInfo.battleStatus == EMActivitystage::COUNTDOWN) {
		return showCommonTip(LocaleGlobal::guildFightNotOpen);
	}
	if (basicInfo.battleStatus == EMActivitystage::ENDING) {
		return tellError(EMError::GUILD_BATTLE_ACTIVITE_END);
	}
	if (basicInfo.cityHP.number() <= 0) {
		return tellError(EMError::GUILD_BATTLE_CITY_BREAK);
	}
	if (cooldown() > 0) {
		return endCooldown();
	}
	// The player leaves the square before asking for the fight. If the fight is refused, onRefusal
	// has to undo this by entering the square again, and reentry() leads to the city if that is
	// refused as well.
	capitalSiege.leave().send();
	const auto start = [this](const Event& reply) {
		// The number of purchases and the hit points come from the reply, as the stored record may
		// be older. Only maxHP is taken from the record.
		const double boost = PubDesignGlobal::CHAOS_BUY_PRO_RATE * reply["promoteTime"].number();
		SceneManager::relpaceScene("SceneGuildFughtFight", boost, basicInfo.maxHP, reply["leftCityHP"]);
	};
	ask(InteractGuildBattle::getInstance().enterBattleFightScene(),
	    {.onSuccess = start,
	     .onRefusal = [this](const Event&) { ask(capitalSiege.enter(), capitalSiege.reentry()); },
	     .refusal = Refusal::Silence});
}

void GuildFightPrepare::endCooldown()
{
	const auto unlock = [this](const Event&) {
		// A moment long past, so cooldown() gives 0 at once. showTimes() then unlocks the button
		// without waiting for the timer or the next record.
		basicInfo.clearCDTime = 0;
		showTimes();
	};
	ask(InteractGuildBattle::getInstance().clearDeadCDLimit(),
	    {.onSuccess = unlock, .changes = &User::money, .showsSpinner = false});
}

// Tests the city before the stage, the other way round than fight(), so a fallen city is the
// message if both apply. The countdown isn't refused: the bonus can be bought before the siege
// begins.
void GuildFightPrepare::buyBonus()
{
	if (basicInfo.cityHP.number() <= 0) {
		return tellError(EMError::GUILD_BATTLE_CITY_BREAK);
	}
	if (basicInfo.battleStatus == EMActivitystage::ENDING) {
		return tellError(EMError::GUILD_BATTLE_ACTIVITE_END);
	}
	openWindow("GuildBuyProLayer", basicInfo.promoteTimes);
}

void GuildFightPrepare::showRanks()
{
	// Without a share of the damage the player has no rank to show, whatever myRank holds.
	const bool hasFought = basicInfo.percent.number() > 0;
	const auto rankText = [](const Value& rank) {
		return rank.number() > 0 ? LocaleGlobal::RankIndex(rank) : LocaleGlobal::NONOW;
	};
	control("T_Text_GuildNumber").setText(rankText(basicInfo.guidlRank));
	// Appears only when the city has fallen.
	control("T_Text_GuildInjury").setVisible(basicInfo.cityHP.number() <= 0);
	control("T_Text_PersonalNumber").setText(hasFought ? rankText(basicInfo.myRank) : LocaleGlobal::NONOW);
	control("T_Text_PersonalInjury").setVisible(hasFought);
	control("T_Text_PersonalInjury").setText(damageText(basicInfo.damage, basicInfo.percent));
}

// The detailed ranks slide out from above the brief ones, and push them down.
void GuildFightPrepare::slideRanks(bool isOpen)
{
	constexpr int sliding = 1;
	constexpr double duration = 0.5;
	Widget& ranks = control("Panel_Ranking");
	Widget& details = control("Panel_Ranking_2");
	// Set before the slide ends, so a tab tapped on the way already loads its rows.
	showsDetails = isOpen;
	control("Btn_Under").setVisible(!isOpen);
	control("Btn_On").setVisible(isOpen);
	// Needed in both directions: the details have to be seen while they slide in and while they
	// slide away. When closing, arrive hides them at the end.
	details.setVisible(true);
	// With closedRanks at a height of 500 and details 300 high, the panel goes to 200 when it
	// opens and back to 500 when it closes.
	const engine::Point goal = closedRanks - engine::Point{0, isOpen ? details.contentSize().height : 0};
	const auto arrive = [this, isOpen, &details] {
		if (isOpen) {
			loadRanks();
		} else {
			details.setVisible(false);
		}
	};
	// Also drops the arrive of the slide before. Otherwise a panel that is closed and quickly
	// opened again would be hidden by the old slide.
	ranks.stopAction(sliding);
	ranks.run(engine::sequence(engine::easeBackOut(engine::moveTo(duration, goal)), engine::call(arrive)), sliding);
}

void GuildFightPrepare::loadRanks()
{
	const auto showGuilds = [this](const Event& reply) {
		std::vector<Row> rows;
		for (const Value& record : reply["ranks"].items()) {
			const GuildBattleVO guild(record);
			const Utils::ClockTexts time = Utils::formatTime(guild.costTime.integer());
			// A guild with a positive costTime has taken the city and shows its time, 431 seconds
			// as 7 minutes and 11 seconds. The others show the share of hit points that is left.
			rows.push_back({guild.guildName.text(), guild.costTime.number() > 0
			                                            ? LocaleGlobal::GUILDWINFIGHTCHANGAN(time.min + ":" + time.sec)
			                                            : percent(guild.leftHPPercent)});
		}
		showRows(LocaleGlobal::RowLeftHp, rows);
	};
	const auto showMembers = [this](const Event& reply) {
		std::vector<Row> rows;
		for (const Value& record : reply["ranks"].items()) {
			const GuildMemberBattleVO member(record);
			rows.push_back({member.userName.text(), damageText(member.damage, member.percenet)});
		}
		showRows(LocaleGlobal::RowHurt, rows);
	};
	InteractGuildBattle& battle = InteractGuildBattle::getInstance();
	// Tabs are numbered from 1 in the order given to init(), so 1 is the tab of the guilds.
	if (rankTabs.selected() == 1) {
		ask(battle.queryBattleGuildRank(), {.onSuccess = showGuilds, .mustArrive = true, .showsSpinner = false});
	} else {
		ask(battle.queryBattleGuildMembersRank(),
		    {.onSuccess = showMembers, .mustArrive = true, .showsSpinner = false});
	}
}

void GuildFightPrepare::showRows(const char* column, const std::vector<Row>& rows)
{
	control("T_Text_Damage_3").setText(column);
	control("Text_Nothing").setVisible(rows.empty());
	// Holds its own copy of the rows, since the vector belongs to the caller and is gone when the
	// reply has been handled. Places begin at 1, hence the index place - 1.
	const auto fill = [rows](Widget& cell, int place) {
		const Row& row = rows[place - 1];
		const std::pair<const char*, std::string> texts[] = {
		    {"Label_29_0", std::to_string(place)}, {"Label_29_1", row.name}, {"Label_29", row.value}};
		for (const auto& [name, text] : texts) {
			Widget& label = engine::control(cell, name);
			label.setText(text);
			label.setTextColor(colorOfPlace(place));
		}
	};
	rankRows.fill(control<engine::ListView>("ListView_25"),
	              {static_cast<int>(rows.size()), "MainScene_Entry", "Panel_Entry", fill});
}

} // namespace

// The name has to be the same as the lobby of capitalSiege. The sample is a running siege with the
// city at 54 percent.
static const ScreenEntry<GuildFightPrepare, Value> entry("GuildFightPrepare", [] {
	return Value::record({{"guildMemberNum", 26},
	                      {"inpreSceneNum", 12},
	                      {"battleStatus", EMActivitystage::RUNNING},
	                      {"leftTime", 431},
	                      {"cityHP", 5400000},
	                      {"maxHP", 10000000},
	                      {"guidlRank", 3},
	                      {"damage", 640000},
	                      {"percent", 0.139},
	                      {"myRank", 2},
	                      {"promoteTimes", 2}});
});
