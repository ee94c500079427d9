/*
 * Lists the guild's members and offers one action on each, chosen by the purpose of the popup and
 * the player's post. The member request has no handler of its own: its result reaches show through
 * the guild's response event, and show copies, sorts and redraws. canActOn decides whether a row
 * has a button, and act picks what the button does. Expelling and handing over both pass through
 * confirm, while managing opens another screen on top.
 */
#include "kq/layer/guild/GuildMemberList.h"

#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/guild/GuildMember.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/Screens.h"
#include "kq/util/Text.h"
#include "kq/util/Time.h"
#include "kq/vo/ItemVO.h"
#include "vtk/em/EMFunction.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMProperties.h"
#include "vtk/locale/LocaleGlobal.h"

#include <algorithm>

using engine::Widget;

GuildMemberList::GuildMemberList(int purpose)
    : PopUp("GuildUI_MemberAdministrat", "Panel_MemberAdministrat", "T_Btn_Cancel"), purpose(purpose),
      isPresident(InteractGuild::getInstance().isPresident())
{
	if (purpose == Transfer) {
		// The heading must match the figure that fillRow puts in this column, which differs for a
		// transfer.
		control("Text_Contribution").setText(ItemVO({.em_properties = EMProperties::GUILD_CONTRIBUTION}).name);
	}
	rows.fill(control<engine::ListView>("Container"),
	          {0, "GuildUI_MemberUnit_Admin", "Panel_Unit", [this](Widget& row, int place) { fillRow(row, place); }});
	InteractGuild& guild = InteractGuild::getInstance();
	// Any load of the members redraws the list, not just the request below.
	listen(guild, InteractGuild::GUILD_LOADGUILDMEMBERSRESPONSE, [this] { show(); });
	ask(guild.loadGuildMembers(InteractUser::getInstance().record().guild_id),
	    {.refusal = Refusal::Silence, .mustArrive = true, .showsSpinner = false});
}

bool GuildMemberList::isFrozen()
{
	return TimedBattles::getInstance().find(EMFunction::activitySupremacy)->isOn();
}

void GuildMemberList::show()
{
	const engine::Value& records = InteractGuild::getInstance().members;
	members = std::vector<GuildMemberVO>(records.items().begin(), records.items().end());
	// The sort is stable, so members of equal rank keep the order in which the server sent them.
	std::ranges::stable_sort(members, {}, [](const GuildMemberVO& member) { return rankOfPost(member.guildJob); });
	rows.updateUnits(static_cast<int>(members.size()));
}

// Governors can't expel each other.
bool GuildMemberList::canActOn(const GuildMemberVO& member) const
{
	// With a governor as the player, ordinary members get a button, but the president and other
	// governors don't. The president gets one for everybody but himself.
	const bool isLeader =
	    member.guildJob == EMGuildMemberJob::president || member.guildJob == EMGuildMemberJob::governor;
	return member.user_id != InteractUser::getInstance().record().id && (isPresident || !isLeader);
}

void GuildMemberList::act(const GuildMemberVO& member)
{
	// The purpose is tested first, because a president who came to hand over the guild must not
	// land in its management.
	if (purpose == Transfer) {
		transfer(member);
	} else if (isPresident) {
		manage(member);
	} else {
		expel(member);
	}
}

void GuildMemberList::fillRow(Widget& row, int place)
{
	// Places count from 1, so the first row reads members[0].
	const GuildMemberVO& member = members[place - 1];
	showMember(row, member, {"T_Value_Level", "T_Text_GuildName", "T_Text_LeaderName", "T_Text_Duties"});
	engine::control(row, "T_Value_Ranker").setText(std::to_string(place));
	engine::control(row, "T_Text_Vitality")
	    .setText(Utils::textOf(purpose == Transfer ? member.contribution : member.totalContribution));
	// "Online" appears only when managing. For a transfer even a member who is online shows the
	// time from lastOnlineTime.
	engine::control(row, "T_Text_Last")
	    .setText(member.online.flag() && purpose == Manage ? LocaleGlobal::OnLine
	                                                       : Utils::getLsatLoginTime(member.lastOnlineTime.integer()));
	// The same order of cases as in act, so that the caption names what the tap does. Change both
	// together.
	const std::string_view shownCaption = purpose == Transfer ? "T_Text_Transfer"
	                                      : isPresident       ? "T_Text_Management"
	                                                          : "T_Text_ShotOff";
	for (const std::string_view caption : {"T_Text_ShotOff", "T_Text_Transfer", "T_Text_Management"}) {
		engine::control(row, caption).setVisible(caption == shownCaption);
	}
	Widget& button = engine::control(row, "T_Btn_ShotOff");
	button.setVisible(canActOn(member));
	// Holds a copy of the member, since show replaces the vector while the row may still exist.
	onRelease(button, [this, member] { act(member); });
}

void GuildMemberList::expel(const GuildMemberVO& member)
{
	// Checked before the question is asked, so the player isn't made to confirm something that
	// can't happen.
	if (isFrozen()) {
		return showCommonTip(LocaleGlobal::CANNT_KICK_MEMBER_DURING_HCZB);
	}
	confirm(LocaleGlobal::KickGuildMember(member.user_name), InteractGuild::getInstance().kickMember(member.user_id));
}

void GuildMemberList::transfer(const GuildMemberVO& member)
{
	confirm(LocaleGlobal::SURETOTRANFER, InteractGuild::getInstance().transferGuild(member.user_id));
}

void GuildMemberList::confirm(const std::string& question, const Request& request)
{
	// The request is captured by value, because the answer comes after confirm has returned.
	TipsLayer::show({.text = question, .onOk = whileHere([this, request] { ask(request, {.showsSpinner = false}); })});
}

void GuildMemberList::manage(const GuildMemberVO& member)
{
	constexpr int aboveList = 11;
	addChild(createScreen("GuildAllocateBox", member.user_id, member.user_name), aboveList);
}

static const ScreenEntry<GuildMemberList, int> entry("GuildMemberList", static_cast<int>(GuildMemberList::Manage));
