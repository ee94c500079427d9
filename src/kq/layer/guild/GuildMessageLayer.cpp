/*
 * Builds the guild page and keeps it up to date. The constructor hides the panels, sets up the
 * list and the buttons, and asks for the members; an answer with members makes the page ask for
 * the guild as well. `refresh` reads both from InteractGuild, at the start and when InteractUser
 * reports a changed record. It shows nothing until both are there, and it sorts the members before
 * the list reads them.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/guild/GuildEntry.h"
#include "kq/component/guild/GuildMember.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/hub/Colors.h"
#include "kq/model/reddots/RedDots.h"
#include "kq/rules/Levels.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "vtk/dp/Guild.h"
#include "vtk/em/EMError.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesignGlobal.h"
#include "vtk/vo/GuildMemberVO.h"

#include "engine/Text.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The first page of the player's guild: what it has reached, its notice and its members. From here, leaders manage the
// members and answer applications, and all others can leave.
class GuildMessageLayer : public Layer {
public:
	GuildMessageLayer();

private:
	void addButtons();
	void followMembers();
	void refresh();
	void showGuild(const Guild& guild);
	void fillRow(Widget& row, int place);
	void quit();

	// In the order of the rows. `fillRow` reads it by place, so it has to be replaced before
	// `rows` gets the new count.
	std::vector<GuildMemberVO> members;
	ListViewAsync rows;
};

// Only builds the request; the callers send it. The guild's id is read anew each time, so a change
// of guild is followed.
Request loadMembers()
{
	return InteractGuild::getInstance().loadGuildMembers(InteractUser::getInstance().record().guild_id);
}

// The president first, then those who have contributed most. A sort of the standard library would list members with
// equal contributions in another order than all clients do.
std::vector<GuildMemberVO> sortMemberVOs(const Value& records, const Value& presidentId)
{
	std::vector<GuildMemberVO> members(records.items().begin(), records.items().end());
	// The order by post decides where members with equal contributions start, and so how they end
	// up after the swaps below.
	std::ranges::stable_sort(members, {}, [](const GuildMemberVO& member) { return rankOfPost(member.guildJob); });
	const auto president = std::ranges::find(members, presidentId, &GuildMemberVO::user_id);
	if (president != members.end()) {
		// Whoever stood first takes the president's old place. If the president isn't in the list,
		// the first by post stays in front.
		std::swap(members.front(), *president);
	}
	// Starts at 1 to leave the front alone. A swap can carry a member past his equals: A with 5, B
	// with 5 and C with 9 become C, B, A, where a stable sort would give C, A, B.
	for (std::size_t place = 1; place < members.size(); ++place) {
		for (std::size_t later = place + 1; later < members.size(); ++later) {
			if (members[later].totalContribution.number() > members[place].totalContribution.number()) {
				std::swap(members[place], members[later]);
			}
		}
	}
	return members;
}

GuildMessageLayer::GuildMessageLayer()
{
	addLayout("GuildUI_Detail");
	// Hidden until `refresh` has a guild and members to put in, so that the bare layout isn't
	// seen.
	control("Panel_Guild").setVisible(false);
	control("T_Panel_Chairman").setVisible(false);
	control("T_Panel_Member").setVisible(false);
	rows.fill(control<engine::ListView>("T_MemberListContainer"),
	          {0, "GuildUI_MemberUnit", "Panel_MemberUnit", [this](Widget& row, int place) { fillRow(row, place); }});
	addButtons();
	followMembers();
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this] { refresh(); });
	refresh();
}

void GuildMessageLayer::addButtons()
{
	// `screen` is kept as a bare pointer, which holds because string literals are passed. The
	// screen itself is made at each tap.
	const auto add = [this](const char* button, const char* screen) {
		constexpr int abovePage = 10;
		onRelease(button, [this, screen] { addChild(createScreen(screen), abovePage); });
	};
	add("T_Btn_Contribute", "GuildContributionLayer");
	add("T_Btn_Edit", "GuildNoticeEdit");
	add("T_Btn_GuildAdministrat", "GuildAdministratLayer");
	add("T_Btn_ApplyAdministrat", "GuildApplyAdministratLayer");
	// Both panels have a button of this name, so the path has to tell which one is meant.
	add("T_Panel_Chairman/T_Btn_GuildList", "GuildRankListLayer");
	add("T_Panel_Member/T_Btn_GuildList", "GuildRankListLayer");
	onRelease("T_Btn_Quit", [this] { quit(); });
	RedDots::mark(control("T_Btn_ApplyAdministrat"), dots::guildApplications);
}

// The server doesn't tell when other members have changed, so the list is loaded again after everything that may change
// it, and the guild after each list.
void GuildMessageLayer::followMembers()
{
	InteractGuild& guild = InteractGuild::getInstance();
	for (const std::string_view change :
	     {InteractGuild::GUILD_PUSHUPDATEUSERGUILD, InteractGuild::GUILD_PUSHUPDATEQUITGUILD,
	      InteractGuild::GUILD_PUSHUPDATETRANSFERGUILD, InteractGuild::GUILD_AGREEGUILDAPPLYRESPONSE,
	      InteractGuild::GUILD_KICKMEMBERRESPONSE, InteractGuild::GUILD_ALLOTGUILDJOBRESPONSE,
	      InteractGuild::GUILD_TRANSFERGUILDRESPONSE, InteractGuild::GUILD_DONATECOINRESPONSE,
	      InteractGuild::GUILD_DONATEMONEYRESPONSE}) {
		listen(guild, change, [] { loadMembers().send(); });
	}
	// This must not be tied to the answer of `loadMyGuild`, nor may the list above contain it, or
	// the two requests would call each other without end.
	listen(guild, InteractGuild::GUILD_LOADGUILDMEMBERSRESPONSE, [&guild] { guild.loadMyGuild().send(); });
	ask(loadMembers(), {.refusal = Refusal::Silence, .mustArrive = true, .showsSpinner = false});
}

void GuildMessageLayer::refresh()
{
	const InteractGuild& interact = InteractGuild::getInstance();
	if (!interact.guild || interact.members.size() == 0) {
		return;
	}
	showGuild(*interact.guild);
	control("Panel_Guild").setVisible(true);
	control("T_Panel_Chairman").setVisible(interact.isLeader());
	control("T_Panel_Member").setVisible(!interact.isLeader());
	control("T_Btn_Edit").setVisible(interact.isLeader());

	members = sortMemberVOs(interact.members, interact.guild->user_id_admin);
	rows.updateUnits(static_cast<int>(members.size()));
}

void GuildMessageLayer::showGuild(const Guild& guild)
{
	const InteractGuild& interact = InteractGuild::getInstance();
	const auto [level, exp] = Utils::getGuildLevel(guild.exp.number());
	// The bar shows the share of this level's need: 30 of 120 gives 25 percent. `needed` must not
	// be 0, as it divides.
	const double needed = PubDesignGlobal::guild_level_exp(level);
	control("T_Text_GuildName").setText(guild.name.text());
	control("T_ChairmanName").setText(interact.presidentName());
	control("T_ValueGuildLevel").setText(std::to_string(level));
	control("T_EXP_Current").setText(engine::numberText(exp));
	control("T_Exp_Total").setText(engine::numberText(needed));
	control("T_FundProgressBar").setPercent(100 * exp / needed);
	control("T_MemberAmount").setText(membersOfLimit(interact.members.size(), guild.exp.number()));
	control("T_ValueFund").setText(Utils::textOf(guild.wealth));
	const std::string notice = guild.notice.text();
	control("T_Text").setText(notice.empty() ? "暂无宣言" : notice);
}

void GuildMessageLayer::fillRow(Widget& row, int place)
{
	// Places count from 1, the vector from 0.
	const GuildMemberVO& member = members[place - 1];
	showMember(row, member, {"T_Value_Level", "T_Text_MemberName", "T_Value_Combat", "T_Value_Duties"});
	engine::control(row, "T_Value_Ranker").setText(std::to_string(place));
	engine::control(row, "T_Value_Last")
	    .setText(member.online.flag() ? LocaleGlobal::OnLine
	                                  : Utils::getLsatLoginTime(member.lastOnlineTime.integer()));
	engine::control(row, "T_Value_Contribute").setText(Utils::textOf(member.totalContribution));
	// Place 1 is the president if the list has one. White is set explicitly, so that a row filled
	// again doesn't keep the orange of an earlier member.
	engine::control(row, "T_Text_MemberName").setTextColor(place == 1 ? Colors::ColorOrange : Colors::ColorWhite);
}

void GuildMessageLayer::quit()
{
	// Runs only after the player has confirmed, when this page may be gone. As it uses `this`, it
	// goes through `whileHere`.
	const auto leave = whileHere([this] { ask(InteractGuild::getInstance().quitGuild(), {.showsSpinner = false}); });
	TipsLayer::show({.text = LocaleGlobal::SURETOQUIT, .onOk = leave});
}

const ScreenEntry<GuildMessageLayer> entry("GuildMessageLayer");

} // namespace
