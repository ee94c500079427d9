#include "kq/component/dialog/TipCommon.h"
#include "kq/component/frame/Windows.h"
#include "kq/component/guild/GuildEntry.h"
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/model/SoundManager.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/vo/GuildInfoVO.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// All guilds, page by page, for a player without one. He applies to some of them or founds his own. The list closes
// when he belongs to a guild.
class GuildApplyLayer : public PopUp {
public:
	GuildApplyLayer();

private:
	void turnTo(int page);
	void load(int page);
	void loadApplications();
	void show();
	void fillRow(Widget& row, int place);

	bool hasAppliedTo(const GuildInfoVO& guild) const;
	void apply(const GuildInfoVO& guild);
	void withdraw(const GuildInfoVO& guild);
	void showChange(const char* what);

	int page = 1;
	int pageCount = 1;
	int shownPage = 0;
	std::vector<GuildInfoVO> guilds;
	// The ids of the guilds that have not answered yet.
	std::vector<Value> applications;
	// Shows the page that has been loaded, as soon as the applications to its guilds are known. Until then the list
	// goes on with the rows of the former page.
	std::function<void()> turn;
	ScrollViewAsync rows;
};

GuildApplyLayer::GuildApplyLayer()
    : PopUp("GuildUI_ApplyFor", "Panel_ApplyFor", "T_Btn_Cancel", {ClickSound::Close, "GuildUI_ApplyFor+T_Btn_Cancel"})
{
	control("Text_Nothing").setVisible(false);
	onRelease("T_Btn_CreatGuild", [] { openWindow("GuildCreatLayer"); });
	onRepeat("T_Btn_Pre", [this] { turnTo(page - 1); });
	onRepeat("T_Btn_Next", [this] { turnTo(page + 1); });
	listen(InteractGuild::getInstance(), InteractGuild::GUILD_PUSHUPDATENEWMEMBERAPPLYREFUSE,
	       [this] { loadApplications(); });
	listen(InteractGuild::getInstance(), InteractGuild::GUILD_PUSHUPDATENEWMEMBERAPPLYAGREE,
	       [] { SoundManager::getInstance().playBtnCloseClick(); });
	follow({&User::guild_id}, [this] {
		if (InteractUser::getInstance().record().guild_id > 0) {
			Close();
		}
	});
	showPage(*this, page, pageCount);
	load(page);
}

void GuildApplyLayer::turnTo(int next)
{
	if (next < 1 || next > pageCount) {
		return showCommonTip(LocaleGlobal::REACHEND);
	}
	load(next);
}

void GuildApplyLayer::load(int next)
{
	const auto take = [this, next](const Event& reply) {
		turn = [this, next, reply] {
			page = next;
			pageCount = std::max(1, reply["totalPage"].toInt());
			const auto records = reply["guildInfoVOs"].items();
			guilds = std::vector<GuildInfoVO>(records.begin(), records.end());
		};
		loadApplications();
	};
	ask(InteractGuild::getInstance().loadGuildInfoList(next), {.onSuccess = take, .mustArrive = true});
}

void GuildApplyLayer::loadApplications()
{
	const auto take = [this](const Event& reply) {
		applications.clear();
		for (const Value& guild : reply["guildIdInfoVOs"].items()) {
			applications.push_back(guild["id"]);
		}
		if (const auto call = std::exchange(turn, nullptr)) {
			call();
		}
		show();
	};
	ask(InteractGuild::getInstance().loadMyGuildApplyList(),
	    {.onSuccess = take, .refusal = Refusal::Silence, .mustArrive = true});
}

void GuildApplyLayer::show()
{
	showPage(*this, page, pageCount);
	control("Text_Nothing").setVisible(guilds.empty());
	const int count = static_cast<int>(guilds.size());
	if (std::exchange(shownPage, page) == page) {
		return rows.updateUnits(count);
	}
	rows.fill(control<engine::ScrollView>("Container"),
	          {count, "GuildUI_GuildUnit", "Panel_Unit", [this](Widget& row, int place) { fillRow(row, place); }}, 1,
	          {.spaceY = 4});
}

void GuildApplyLayer::fillRow(Widget& row, int place)
{
	const GuildInfoVO& guild = guilds[place - 1];
	showGuild(row, guild, (page - 1) * PubDesign::DEAFAULT_GUILD_PAGE_COUNT + place);
	const bool isFull = guild.userCount.number() >= memberLimit(guild.exp.number());
	const bool hasApplied = hasAppliedTo(guild);
	engine::control(row, "T_Text_MemberMax").setVisible(isFull);
	engine::control(row, "T_Text_Audit").setVisible(!isFull && hasApplied);
	engine::control(row, "T_Text_ApplyFor").setVisible(!isFull && !hasApplied);
	Widget& box = engine::control(row, "T_Btn_Apply");
	box.setEnabled(!isFull);
	box.setSelected(!isFull && hasApplied);
	// The tick follows the server, not the tap.
	onRelease(box, [this, &box, guild, hasApplied] {
		box.setSelected(hasApplied);
		hasApplied ? withdraw(guild) : apply(guild);
	});
}

bool GuildApplyLayer::hasAppliedTo(const GuildInfoVO& guild) const
{
	return std::ranges::find(applications, guild.id) != applications.end();
}

void GuildApplyLayer::apply(const GuildInfoVO& guild)
{
	if (applications.size() >= PubDesign::COUNT_ONE_USER_GUILD_APPLY) {
		return showCommonTip(LocaleGlobal::THREEAPPLAY);
	}
	if (InteractUser::getInstance().record().level < guild.minLevel.number() ||
	    RoleProp::getRoleProperties().fightValue < guild.minFightValue.number()) {
		openWindow("ShowGuildConditionLayer", guild.minLevel.number(), guild.minFightValue.number());
		// The guild may have changed its conditions since the list was loaded, so that the next try succeeds.
		return load(page);
	}
	// After a refusal, the list is out of date: the guild is full, for example, or no longer exists.
	ask(InteractGuild::getInstance().applyGuild(guild.id),
	    {.onSuccess = [this](const Event&) { showChange(LocaleGlobal::APPLAYSUCCESS); },
	     .onRefusal = [this](const Event&) { load(page); }});
}

void GuildApplyLayer::withdraw(const GuildInfoVO& guild)
{
	ask(InteractGuild::getInstance().cancel_apply(guild.id),
	    [this](const Event&) { showChange(LocaleGlobal::APPLAYCANCLE); });
}

void GuildApplyLayer::showChange(const char* what)
{
	showCommonTip(what);
	loadApplications();
}

const ScreenEntry<GuildApplyLayer> entry("GuildApplyLayer");

} // namespace
