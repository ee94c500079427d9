/*
 * Shows the attendance of a guild as a pop-up list and lets the player flip between the two sides
 * of a duel. Raw records become a sorted Guild in read, whether they come with the constructor or
 * in a later reply, and show puts such a Guild into the header count and the rows. The own guild
 * is fixed at construction. The opposing one is requested when it is first wanted and kept in
 * hostile once it has arrived.
 */
#include "kq/component/guild/GuildMember.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMGameSceneType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/GuildMemberDetailBattleVO.h"

#include <algorithm>
#include <optional>
#include <utility>

using engine::Value;
using engine::Widget;

namespace {

// The members of the player's guild, beginning with those who wait in the square. During a duel of two guilds, a button
// switches to the members of the other one.
class GuildBattleAttendLayer : public PopUp {
public:
	GuildBattleAttendLayer(int sceneType, const Value& memberVos, int inSceneNum, int memberNum,
	                       const Value& opponentGuildId, const std::string& myGuildName,
	                       const std::string& opponentGuildName);

private:
	// Both numbers are handed in beside the records, not counted from members, so the header and
	// the length of the list are independent of each other.
	struct Guild {
		std::vector<GuildMemberDetailBattleVO> members;
		int present = 0;
		int count = 0;
	};
	static Guild read(const Value& memberVos, int present, int count);
	void switchGuild();
	void show(const Guild& guild);
	void fillRow(Widget& row, int place, const GuildMemberDetailBattleVO& member);

	const Guild own;
	const std::string ownName;
	const std::string hostileName;
	// Tells which side the player wants to see. It is flipped before anything is loaded, so a late
	// reply can be checked against it.
	bool isShowHostilityGuild = false;
	std::optional<Guild> hostile; // once it has been loaded
	ScrollViewAsync rows;
};

GuildBattleAttendLayer::GuildBattleAttendLayer(int sceneType, const Value& memberVos, int inSceneNum, int memberNum,
                                               const Value& opponentGuildId, const std::string& myGuildName,
                                               const std::string& opponentGuildName)
    : PopUp("ArenaUI_Attend", "Panel_Attend", "T_Bnt_Cancel"), own(read(memberVos, inSceneNum, memberNum)),
      ownName(LocaleGlobal::GUILDBATTLE_MYGUILD_NAME(myGuildName)),
      hostileName(LocaleGlobal::GUILDBATTLE_HOSTILITYGUILD_NAME(opponentGuildName))
{
	// Without a positive opponent id there is nothing to switch to, so the button and the caption
	// are both hidden and only the own list remains.
	const bool hasOpponent = sceneType == EMGameSceneType::BATTLE_STRIVE_SCENE && opponentGuildId.number() > 0;
	control("Btn_Hostile").setVisible(hasOpponent);
	control("T_Text_").setVisible(hasOpponent);
	control("T_Text_").setText(ownName);
	onRelease("Btn_Hostile", {}, [this] { switchGuild(); });
	show(own);
}

GuildBattleAttendLayer::Guild GuildBattleAttendLayer::read(const Value& memberVos, int present, int count)
{
	// The cap keeps the header plausible: 15 present of 14 becomes (14/14).
	Guild guild{.present = std::min(present, count), .count = count};
	for (const Value& record : memberVos.items()) {
		guild.members.emplace_back(record);
	}
	// The status is negated to put the highest first, so statuses 0, 2, 1 end up as 2, 1, 0.
	// Members of equal status follow by the rank of their post, and the stable sort leaves full
	// ties in the order received.
	std::ranges::stable_sort(guild.members, {}, [](const GuildMemberDetailBattleVO& member) {
		return std::pair(-member.battleStatus.integer(), rankOfPost(member.guildJob));
	});
	return guild;
}

void GuildBattleAttendLayer::switchGuild()
{
	isShowHostilityGuild = !isShowHostilityGuild;
	control("T_Text_").setText(isShowHostilityGuild ? hostileName : ownName);
	// The button names the list that the next tap leads to, so its text is the opposite of the
	// caption above.
	control("Text_Hostile")
	    .setText(isShowHostilityGuild ? LocaleGlobal::GUILDBATTLE_MY_ATTENDMEMBER
	                                  : LocaleGlobal::GUILDBATTLE_HOSTILITY_ATTENDMEMBER);
	if (!isShowHostilityGuild) {
		return show(own);
	}
	if (hostile) {
		return show(*hostile);
	}
	// Empties the list and shows (0/0) while the request runs. Otherwise the own members would
	// stand under the name of the other guild.
	show({});
	ask(InteractGuildBattle::getInstance().queryOpponentGuildMemberInStriveSceneInfos(), [this](const Event& reply) {
		hostile = read(reply["memberVos"], reply["inSceneNum"].toInt(), reply["memberNum"].toInt());
		// The player may have switched back in the meantime. The reply is kept for the next
		// switch, but must not replace the own list on screen.
		if (isShowHostilityGuild) {
			show(*hostile);
		}
	});
}

void GuildBattleAttendLayer::show(const Guild& guild)
{
	control("T_Text_Number").setText("(" + std::to_string(guild.present) + "/" + std::to_string(guild.count) + ")");
	// The row callback owns a copy of the members, because guild can be a temporary, as in
	// show({}). Places count from 1 and the vector from 0, so place 1 reads members[0].
	rows.fill(control<engine::ScrollView>("UnitContainer"),
	          {static_cast<int>(guild.members.size()), "ArenaUI__AttendContent", "Panel_AttendContent",
	           [this, members = guild.members](Widget& row, int place) { fillRow(row, place, members[place - 1]); }},
	          1);
}

void GuildBattleAttendLayer::fillRow(Widget& row, int place, const GuildMemberDetailBattleVO& member)
{
	static const char* const states[] = {LocaleGlobal::GUILDBATTLE_MEMBER_BATTLESTATUE0,
	                                     LocaleGlobal::GUILDBATTLE_MEMBER_BATTLESTATUE1,
	                                     LocaleGlobal::GUILDBATTLE_MEMBER_BATTLESTATUE2};
	showMember(row, member, {"T_Text_Lv", "T_Text_Name", "T_Text_Power", "T_Text_Position"});
	engine::control(row, "T_Text_Ranking").setText(std::to_string(place));
	// The unsigned type lets one comparison cover both ends: a negative status turns into a huge
	// number, fails the test like 3 does, and gives an empty text.
	const std::size_t state = member.battleStatus.integer();
	engine::control(row, "T_Text_State").setText(state < std::size(states) ? states[state] : "");
	const bool isOwn = member.user_id == InteractUser::getInstance().record().id;
	engine::control(row, "T_BG_1").setVisible(isOwn);
}

Value exampleMembers()
{
	Value members = Value::list();
	for (int place = 1; place <= 14; ++place) {
		// The remainders spread the posts and states over the rows. Places 2, 5, 8, 11 and 14 get
		// status 2 and therefore lead the sorted list.
		members.append(Value::record({{"user_id", place},
		                              {"user_name", "赵子龙" + std::to_string(place)},
		                              {"user_level", 30 + place},
		                              {"user_fightValue", 12000 * place},
		                              {"guildJob", place % 5},
		                              {"battleStatus", place % 3}}));
	}
	return members;
}

} // namespace

static const ScreenEntry<GuildBattleAttendLayer, int, Value, int, int, Value, std::string, std::string>
    entry("GuildBattleAttendLayer", EMGameSceneType::BATTLE_STRIVE_SCENE, exampleMembers, 4, 14, 7, "白虎盟", "青龙会");
