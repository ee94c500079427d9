/*
 * Lets the president tick one of five boxes for a member: four posts, the last of which is no_job,
 * and expulsion. commit() turns the ticked box into a question, and its confirmation leads to
 * allot() or expel(). Both end in decide(), which sends the request and closes the box when it
 * succeeds. The order of posts ties the boxes, the seat labels and the jobs together, so it has to
 * match the layout.
 */
#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/TickBoxes.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/guild/GuildMemberList.h"
#include "kq/model/SoundManager.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/em/EMGuildMemberJobNum.h"
#include "vtk/locale/LocaleGlobal.h"

using engine::Value;

namespace {

// The president gives a member a post, takes it away, or expels him.
class GuildAllocateBox : public PopUp {
public:
	GuildAllocateBox(const Value& userId, const std::string& userName);

private:
	void commit();
	void expel();
	void allot(int em_guildMemberJob);
	void decide(const Request& request);

	// Copies, because the constructor gets references and these are needed later, when the player
	// confirms.
	const Value allotUserId;
	const std::string allotUserName;
	TickBoxes boxes;
};

struct Choice {
	int em_guildMemberJob;
	int seats;
};

// In the order of their boxes. Behind them stands the one for expelling the member.
constexpr Choice posts[] = {{EMGuildMemberJob::governor, EMGuildMemberJobNum::governor_num},
                            {EMGuildMemberJob::zhongjun, EMGuildMemberJobNum::zhongjun_num},
                            {EMGuildMemberJob::xianfeng, EMGuildMemberJobNum::xianfeng_num},
                            {EMGuildMemberJob::no_job, 0}};

GuildAllocateBox::GuildAllocateBox(const Value& userId, const std::string& userName)
    : PopUp("GuildUI_Management", "Panel_Management", "T_Btn_Cancel"), allotUserId(userId), allotUserName(userName)
{
	control("Text_Name").setText(userName);
	auto taken = InteractGuild::calGuildMemberInfo(InteractGuild::getInstance().members);
	std::vector<engine::Widget*> all;
	// Boxes count from 1, and the one beyond the four posts is for expelling.
	for (int number = 1; number <= std::ssize(posts) + 1; ++number) {
		all.push_back(&control("T_Panel_Duties_" + std::to_string(number) + "/T_Draw_5"));
	}
	boxes.init(std::move(all));
	for (int number = 1; const Choice& post : posts) {
		engine::Widget& seats = control("T_Label_Number_" + std::to_string(number++));
		// no_job has 0 seats, so its label is hidden. A post with one of two seats taken shows
		// (1/2).
		seats.setVisible(post.seats > 0);
		seats.setText("(" + std::to_string(taken[post.em_guildMemberJob]) + "/" + std::to_string(post.seats) + ")");
	}
	// The button has no click sound of its own because commit() plays the closing sound when
	// nothing is ticked.
	onRelease("T_Btn_Commit", ClickSound::None, [this] { commit(); });
}

void GuildAllocateBox::commit()
{
	// 0 means that no box is ticked, which just closes the window. 1 to 4 stand for posts[0] to
	// posts[3], and 5 asks about expelling.
	const int number = boxes.ticked();
	if (number == 0) {
		SoundManager::getInstance().playBtnCloseClick();
		return Close();
	}
	if (number > std::ssize(posts)) {
		return TipsLayer::show(
		    {.text = LocaleGlobal::KickGuildMember(allotUserName), .onOk = whileHere([this] { expel(); })});
	}
	const int job = posts[number - 1].em_guildMemberJob;
	TipsLayer::show({.text = LocaleGlobal::AllotGuildJob(allotUserName, LocaleGlobal::GuildJobName(job)),
	                 .onOk = whileHere([this, job] { allot(job); })});
}

void GuildAllocateBox::expel()
{
	// This is checked after the confirmation, so it reflects the state at the moment the request
	// would be sent.
	if (GuildMemberList::isFrozen()) {
		return showCommonTip(LocaleGlobal::CANNT_KICK_MEMBER_DURING_HCZB);
	}
	decide(InteractGuild::getInstance().kickMember(allotUserId));
}

void GuildAllocateBox::allot(int em_guildMemberJob)
{
	decide(InteractGuild::getInstance().allotGuildJob(allotUserId, em_guildMemberJob));
}

void GuildAllocateBox::decide(const Request& request)
{
	// Without success, the window isn't closed here, and the president can choose again.
	ask(request, {.onSuccess = [this](const Event&) { Close(); }, .showsSpinner = false});
}

const ScreenEntry<GuildAllocateBox, Value, std::string> entry("GuildAllocateBox", 0, "赵子龙");

} // namespace
