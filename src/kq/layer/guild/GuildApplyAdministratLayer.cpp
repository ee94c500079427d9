#include "kq/component/list/ScrollViewAsync.h"
#include "kq/interact/InteractGuild.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Text.h"
#include "vtk/dp/GuildApply.h"
#include "vtk/em/EMError.h"

#include <algorithm>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// The leaders of a guild accept or refuse applicants, and decide who can apply.
class GuildApplyAdministratLayer : public PopUp {
public:
	GuildApplyAdministratLayer();

private:
	void show(const Value& guildApplys);
	void fillRow(Widget& row, const GuildApply& application);
	void openConditions();

	std::vector<GuildApply> applications;
	ListViewAsync rows;
};

GuildApplyAdministratLayer::GuildApplyAdministratLayer()
    : PopUp("GuildUI_MemberApply", "Panel_MemberApply", "T_Btn_Cancel")
{
	control("Text_Nothing").setVisible(false);
	rows.fill(control<engine::ListView>("Container"),
	          {0, "GuildUI_MemberApplyUnit", "Panel_Unit",
	           [this](Widget& row, int place) { fillRow(row, applications[place - 1]); }});
	onRelease("Button_Conditions", [this] { openConditions(); });
	InteractGuild& guild = InteractGuild::getInstance();
	const auto load = [&guild] { guild.loadGuildApplyList(1).send(); };
	listen(guild, InteractGuild::GUILD_LOADGUILDAPPLYLISTRESPONSE, [this](const Event& reply) {
		if (reply["em_error"] == EMError::SUCCESS) {
			show(reply["guildApplys"]);
		}
	});
	for (const std::string_view reply :
	     {InteractGuild::GUILD_AGREEGUILDAPPLYRESPONSE, InteractGuild::GUILD_REFUSEGUILDAPPLYRESPONSE}) {
		listen(guild, reply, [load](const Event& answer) {
			refused(answer);
			load();
		});
	}
	// Other leaders answer applications, too.
	listen(guild, InteractGuild::GUILD_PUSHUPDATEADMINAPPLYCOUNT, load);
	load();
}

void GuildApplyAdministratLayer::show(const Value& guildApplys)
{
	applications = std::vector<GuildApply>(guildApplys.items().begin(), guildApplys.items().end());
	control("Text_Nothing").setVisible(applications.empty());
	rows.updateUnits(static_cast<int>(applications.size()));
}

// The requests don't wait for each other, so that a leader can quickly answer one applicant after the other.
void GuildApplyAdministratLayer::fillRow(Widget& row, const GuildApply& application)
{
	engine::control(row, "T_Value_Level").setText(Utils::textOf(application.user_level));
	engine::control(row, "T_Text_GuildName").setText(application.user_name.text());
	engine::control(row, "T_Text_LeaderName").setText(Utils::textOf(application.user_fightValue));
	onRelease(engine::control(row, "T_Btn_Agree"),
	          [id = application.id] { InteractGuild::getInstance().agreeGuildApply(id).send(); });
	onRelease(engine::control(row, "T_Btn_Refuse"),
	          [id = application.id] { InteractGuild::getInstance().refuseGuildApply(id).send(); });
}

void GuildApplyAdministratLayer::openConditions()
{
	ask(InteractGuild::getInstance().queryGuildApplyConditon(), [this](const Event& reply) {
		constexpr int aboveList = 11;
		const auto atLeastOne = [&reply](const char* name) { return std::max(reply[name].number(), 1.0); };
		addChild(createScreen("GuildSetConditionLayer", atLeastOne("level"), atLeastOne("fightValue")), aboveList);
	});
}

const ScreenEntry<GuildApplyAdministratLayer> entry("GuildApplyAdministratLayer");

} // namespace
