/*
 * Drives the interface of the square while the player waits for a duel. A record of the match goes
 * through update, which stores it and redraws the attendance, the round and the two sides. Two
 * pushes arrive besides: the status of the activity, which sets the clock, and the invitation,
 * which starts the countdown into the fight scene. The clock is shared through clockEnds:
 * showRound and hearStatus set it, and showTime turns it into the time left every second.
 */
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/war/WarLobby.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Time.h"
#include "vtk/dp/GCLDCityData.h"
#include "vtk/em/EMActivitystage.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/StriveGuildFightInfoVO.h"

#include "engine/Log.h"
#include "engine/Text.h"

#include <utility>

using engine::numberText;
using engine::Value;
using engine::Widget;

namespace {

// The interface above the square of the war for the city king: the match of the player's guild and the time that is
// left. When the server pairs the player with an opponent, it leads into the duel.
class GuildCityKingPrepare : public WarLobby {
public:
	explicit GuildCityKingPrepare(const Value& record);

private:
	void update(const Value& record) override;
	void showRound();
	void showMatch();
	void hearStatus(const Event& push);
	void showTime();
	void showMembers();
	void fight(const Event& invitation);

	StriveGuildFightInfoVO match;
	// A point in server time, not a duration, so showTime can work out the rest afresh at each
	// tick and no error adds up.
	std::int64_t clockEnds = 0;
	// Set by the first invitation and not reset, since the countdown ends with leaving this scene.
	bool isInvited = false;
};

std::string picture(const char* kind, const Value& number)
{
	// For example, "Game" and 2 give "texture/Activity/Game_2.png".
	return std::string("texture/Activity/") + kind + "_" + numberText(number.number()) + ".png";
}

// For example "第2场 第1回合".
std::string roundName(const StriveGuildFightInfoVO& match)
{
	const std::string turn = match.lastTurn == true ? "决赛" : "第" + numberText(match.turn.number()) + "场";
	return turn + " 第" + numberText(match.round.number()) + "回合";
}

GuildCityKingPrepare::GuildCityKingPrepare(const Value& record)
    : WarLobby(cityKingWar, "MainScene_Emperor", ClickSound::None)
{
	using Battle = InteractGuildBattle;
	listen(Battle::getInstance(), Battle::GUILDBATTLE_PUSHINVITEUSERTOENTERSTRIVEFIGHTSCENE,
	       [this](const Event& push) { fight(push); });
	listen(InteractActivity::getInstance(), InteractActivity::ACTIVITY_PUSHSYNACTIVITYSTATUS,
	       [this](const Event& push) { hearStatus(push); });
	onRelease("btnAttend", ClickSound::None, [this] { showMembers(); });
	onRelease("btnSituation", [this] { showMatches(*this); });
	onRelease("btnGrand", [] { openWindow("GuildBattlelogLayer"); });
	onRelease("btnBounty", [] { openWindow("GuildBountyLayer"); });
	// The listeners above must be in place before this call, because showRound may send a query
	// whose answer comes as a push to hearStatus.
	update(record);
	every(1, [this] { showTime(); });
}

void GuildCityKingPrepare::update(const Value& record)
{
	// Has to come first: the methods below read the stored match, as does showMembers when its
	// reply arrives.
	match = StriveGuildFightInfoVO(record);
	showAttendance(match.inpreSceneNum, match.guildMemberNum);
	showRound();
	showMatch();
}

void GuildCityKingPrepare::showRound()
{
	// These are numbers of pictures, not of real turns or rounds. A decided final shows Game_4.png
	// and Round_6.png, and a war that hasn't begun shows Round_7.png.
	constexpr int lastTurn = 4;
	constexpr int decided = 6;
	constexpr int yetToCome = 7;
	const auto* const war = TimedBattles::getInstance().find(cityKingWar.em_function);
	const bool isBefore = war->em_activitystage == EMActivitystage::COUNTDOWN;
	const bool isDecided = match.lastTurn == true && match.winGuildId.number() > 0;
	const bool isFighting = match.infight == true;

	const Value turn = match.lastTurn == true ? Value(lastTurn) : match.turn;
	// The result outranks the waiting stage, and both outrank the round number. The text of
	// Text_Stage below follows the same order and must be kept in step.
	const Value round = isDecided ? Value(decided) : isBefore ? Value(yetToCome) : match.round;
	// A number that the record lacks clears the picture instead of forming a path from nothing.
	control("Image_19").setPicture(turn.isNone() ? "" : picture("Game", turn));
	control("T_Text_Round").setPicture(round.isNone() ? "" : picture("Round", round));
	control("Text_Stage").setText(isDecided ? "胜负已分" : isBefore ? "即将开战" : roundName(match));
	// Between two fights, with nothing to wait for that has a known end, the clock is hidden.
	control("Panel_Time").setVisible(isFighting || isBefore || isDecided);
	// A running fight brings its own remaining time: at server time 1000, a leftTime of 83 sets
	// the end to 1083. In the other two cases the end has to be asked for.
	if (isFighting) {
		clockEnds = Utils::getServerTime() + match.leftTime.integer();
	}
	if (isBefore || isDecided) {
		// The answer is a push with the time until the war begins or ends.
		InteractGuildBattle::getInstance().queryStriveBattleStatus().send();
	}
	// Draws the new time at once instead of leaving the old one until the next tick.
	showTime();
}

// The player's own guild stands on the left.
void GuildCityKingPrepare::showMatch()
{
	struct Side {
		Value id;
		Value name;
		Value score;
	};
	const int guild = InteractUser::getInstance().record().guild_id;
	Side own{match.redGuildId, match.redGuildName, match.redGuildScore};
	Side other{match.blueGuildId, match.blueGuildName, match.blueGuildScore};
	if (other.id == guild) {
		std::swap(own, other);
	}
	// Needed beside hasWon, because an undecided match would otherwise look like a defeat and give
	// the other side the victory mark.
	const bool isDecided = match.winGuildId.number() > 0;
	const bool hasWon = match.winGuildId == guild;
	const auto show = [this](const std::string& panel, const std::string& name, const Value& score, bool isWinner) {
		control(panel + "/T_Text_Name").setText(name);
		control(panel + "/T_Text_record").setText(numberText(score.number()));
		control(panel + "/Image_Victory").setVisible(isWinner);
	};
	// BG_Blue holds the player's guild even if the server calls it red. If guild 2 is blue and
	// wins, the swap makes it own and the mark appears here.
	show("BG_Blue", own.name.text(), own.score, isDecided && hasWon);
	// Without an opponent the panel shows the text for a pass in place of a name.
	show("BG_Red", other.id.number() > 0 ? other.name.text() : LocaleGlobal::guildFightPass, other.score,
	     isDecided && !hasWon);
}

void GuildCityKingPrepare::hearStatus(const Event& push)
{
	// The same push reports on other activities, which must not touch this clock.
	if (push["activityType"] != cityKingWar.em_activity) {
		return;
	}
	if (isBattleOn(push["activityStatus"].integer())) {
		clockEnds = Utils::getServerTime() + push["leftTime"].integer();
		showTime();
	} else {
		control("Panel_Time").setVisible(false);
	}
}

void GuildCityKingPrepare::showTime()
{
	const auto left = Utils::formatTime(Utils::getLeftTime(clockEnds));
	control("Panel_Time/T_Text_Time").setText(left.min + ":" + left.sec);
}

void GuildCityKingPrepare::showMembers()
{
	ask(InteractGuildBattle::getInstance().queryGuildMemberInStriveSceneInfos(), [this](const Event& reply) {
		// The window expects the own name before the opponent's, so the colours are resolved here.
		// The names come from the match as it is when the reply arrives.
		const bool isRed = match.redGuildId == InteractUser::getInstance().record().guild_id;
		openWindow("GuildBattleAttendLayer", EMGameSceneType::BATTLE_STRIVE_SCENE, reply["memberVos"],
		           reply["inSceneNum"], reply["memberNum"], reply["opponentGuildId"],
		           isRed ? match.redGuildName : match.blueGuildName, isRed ? match.blueGuildName : match.redGuildName);
	});
}

void GuildCityKingPrepare::fight(const Event& invitation)
{
	// Marks the invitation as taken and tests the former value in one step. A second push would
	// otherwise start another countdown and change the scene twice.
	if (std::exchange(isInvited, true)) {
		return engine::log("[GUILDCITYKINGPREPARE] ERROR IN FIGHTTICKER");
	}
	// The values are taken out of the event now because the callback below runs only when the
	// countdown is over.
	const Value turn = invitation["turn"];
	const Value group = invitation["group"];
	const Value opponent = invitation["opponent"];
	const std::string name = GCLDCityData(opponent).user_name.text();
	countDown([name](int seconds) { return LocaleGlobal::STARTFIGHT_HUANGCHENG_AFTER(name, seconds); },
	          [turn, group, opponent] {
		          // The player leaves the square on the server before the scene is replaced; the
		          // change doesn't wait for an answer.
		          cityKingWar.leave().send();
		          SceneManager::relpaceScene("SceneCityKingFight", turn, group, opponent);
	          });
}

} // namespace

static const ScreenEntry<GuildCityKingPrepare, Value> entry("GuildCityKingPrepare", [] {
	return Value::record({{"redGuildId", 1},
	                      {"redGuildName", "虎贲军"},
	                      {"redGuildScore", 7},
	                      {"blueGuildId", 2},
	                      {"blueGuildName", "天策府"},
	                      {"blueGuildScore", 5},
	                      {"guildMemberNum", 26},
	                      {"inpreSceneNum", 12},
	                      {"infight", true},
	                      {"leftTime", 83},
	                      {"round", 2},
	                      {"turn", 1},
	                      {"lastTurn", false}});
});
