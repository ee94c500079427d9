/*
 * Fills a popup with one row per application and sends the answers to the server. The rows are
 * never edited locally: the constructor, the push listener and the end of each answer all go
 * through load, whose reply show copies into applications before it resizes the list. fillRow then
 * reads that vector by place, so the two must change together. The conditions button fetches the
 * current limits first and opens their screen with the reply.
 */
#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Text.h"
#include "vtk/dp/GuildApply.h"

#include "engine/Input.h"

#include <algorithm>
#include <utility>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The leaders of a guild accept or refuse applicants, and decide who can apply.
class GuildApplyAdministratLayer : public PopUp {
public:
	GuildApplyAdministratLayer();

private:
	void load();
	void show(const Value& guildApplys);
	void answer(Request request);
	void fillRow(Widget& row, const GuildApply& application);
	void openConditions();

	std::vector<GuildApply> applications;
	// True from the moment an answer is sent until onEnd. It tells the push listener whether the
	// player's own answer is under way.
	bool isAnswering = false;
	ListViewAsync rows;
};

GuildApplyAdministratLayer::GuildApplyAdministratLayer()
    : PopUp("GuildUI_MemberApply", "Panel_MemberApply", "T_Btn_Cancel")
{
	control("Text_Nothing").setVisible(false);
	// The list starts with zero rows and gets its count from show. Places count from 1, so place 1
	// reads applications[0].
	rows.fill(control<engine::ListView>("Container"),
	          {0, "GuildUI_MemberApplyUnit", "Panel_Unit",
	           [this](Widget& row, int place) { fillRow(row, applications[place - 1]); }});
	onRelease("Button_Conditions", [this] { openConditions(); });
	listen(InteractGuild::getInstance(), InteractGuild::GUILD_PUSHUPDATEADMINAPPLYCOUNT, [this] {
		// Other leaders answer applications, too, and then the rows move by themselves.
		if (!isAnswering) {
			engine::input().screenChanges(*this);
		}
		load();
	});
	load();
}

void GuildApplyAdministratLayer::load()
{
	ask(InteractGuild::getInstance().loadGuildApplyList(1),
	    {.onSuccess = [this](const Event& reply) { show(reply["guildApplys"]); },
	     .refusal = Refusal::Silence,
	     .mustArrive = true});
}

void GuildApplyAdministratLayer::show(const Value& guildApplys)
{
	// The vector is replaced before the row count changes, because fillRow indexes into it while
	// rows are being built.
	applications = std::vector<GuildApply>(guildApplys.items().begin(), guildApplys.items().end());
	control("Text_Nothing").setVisible(applications.empty());
	rows.updateUnits(static_cast<int>(applications.size()));
}

// The spinner takes all taps until the list has come again.
void GuildApplyAdministratLayer::answer(Request request)
{
	const auto finish = [this] {
		// The flag is cleared before the reload, so a push that comes during the reload counts as
		// somebody else's change again.
		isAnswering = false;
		load();
	};
	isAnswering = ask(std::move(request), {.onEnd = finish});
}

void GuildApplyAdministratLayer::fillRow(Widget& row, const GuildApply& application)
{
	engine::control(row, "T_Value_Level").setText(Utils::textOf(application.user_level));
	engine::control(row, "T_Text_GuildName").setText(application.user_name.text());
	engine::control(row, "T_Text_LeaderName").setText(Utils::textOf(application.user_fightValue));
	// The buttons keep a copy of the id, because the next show replaces the vector that
	// application refers to.
	onRelease(engine::control(row, "T_Btn_Agree"),
	          [this, id = application.id] { answer(InteractGuild::getInstance().agreeGuildApply(id)); });
	onRelease(engine::control(row, "T_Btn_Refuse"),
	          [this, id = application.id] { answer(InteractGuild::getInstance().refuseGuildApply(id)); });
}

void GuildApplyAdministratLayer::openConditions()
{
	ask(InteractGuild::getInstance().queryGuildApplyConditon(), [this](const Event& reply) {
		constexpr int aboveList = 11;
		// Raises a limit below 1 to 1, so a stored level of 0 opens the screen with 1, while 30
		// stays 30.
		const auto atLeastOne = [&reply](const char* name) { return std::max(reply[name].number(), 1.0); };
		addChild(createScreen("GuildSetConditionLayer", atLeastOne("level"), atLeastOne("fightValue")), aboveList);
	});
}

const ScreenEntry<GuildApplyAdministratLayer> entry("GuildApplyAdministratLayer");

} // namespace
