#include "kq/component/dialog/TipCommon.h"
#include "kq/component/dialog/TipsWnd.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/layer/guild/GuildMemberList.h"
#include "vtk/em/EMError.h"
#include "vtk/em/EMGuildMemberJob.h"
#include "vtk/locale/LocaleEMError.h"
#include "vtk/locale/LocaleGlobal.h"

namespace {

// What the leaders of a guild can do: manage the members and leave; the president can also hand over the guild or
// dismiss it. The menu closes when the player gets another post.
class GuildAdministratLayer : public PopUp {
public:
	GuildAdministratLayer() : GuildAdministratLayer(InteractGuild::getInstance().guildJob()) {}

private:
	explicit GuildAdministratLayer(int em_guildMemberJob);
	void open(GuildMemberList::Purpose purpose);
	void quit();
	void dismiss();
};

GuildAdministratLayer::GuildAdministratLayer(int job)
    : PopUp(job == EMGuildMemberJob::president ? "GuildUI_GuildAdministratTips" : "GuildUI_GuildAdministratTips_1",
            "Panel_Administrat", "T_Btn_Cancel")
{
	// In the layout, the names of this button and of T_Btn_Administrat are exchanged.
	onRelease("T_Btn_Transfer", [this] { open(GuildMemberList::Manage); });
	onRelease("T_Btn_Quit", [this] { quit(); });
	if (job == EMGuildMemberJob::president) {
		onRelease("T_Btn_Administrat", [this] { open(GuildMemberList::Transfer); });
		onRelease("T_Btn_Dismiss", [this] {
			TipsLayer::show({.text = LocaleGlobal::SURETODISMISS, .onOk = whileHere([this] { dismiss(); })});
		});
	}
	listen(InteractUser::getInstance(), InteractUser::RECORD_CHANGED, [this, job] {
		if (InteractGuild::getInstance().guildJob() != job) {
			Close();
		}
	});
}

void GuildAdministratLayer::open(GuildMemberList::Purpose purpose)
{
	constexpr int aboveMenu = 10;
	addChild(createScreen("GuildMemberList", static_cast<int>(purpose)), aboveMenu);
}

void GuildAdministratLayer::quit()
{
	if (GuildMemberList::isFrozen()) {
		return showCommonTip(LocaleGlobal::CANNT_QUITE_GUILD_DURING_HCZB);
	}
	ask(InteractGuild::getInstance().quitGuild(), nullptr);
}

void GuildAdministratLayer::dismiss()
{
	InteractGuild& guild = InteractGuild::getInstance();
	if (guild.members.size() > 1) {
		return showCommonTip(LocaleEMError::label(EMError::GUILD_CAN_NOT_DISMISS));
	}
	ask(guild.dismissGuild(), {.showsSpinner = false});
}

const ScreenEntry<GuildAdministratLayer> entry("GuildAdministratLayer");

} // namespace
