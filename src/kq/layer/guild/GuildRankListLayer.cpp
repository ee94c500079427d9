/*
 * Loads the ranking one page at a time and shows it in a list with the player's guild beneath. A
 * page that is asked for becomes the current one only when its answer arrives; `show` then draws
 * the list, the page number and, if it is on that page, the player's guild.
 */
#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/guild/GuildEntry.h"
#include "kq/component/list/ScrollViewEx.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/dp/Guild.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/vo/GuildInfoVO.h"

#include <string>
#include <vector>

using engine::Value;
using engine::Widget;

namespace {

// All guilds of the server in their order, page by page, and below them the player's own guild.
class GuildRankListLayer : public PopUp {
public:
	GuildRankListLayer();

private:
	void load(int wanted);
	void show();
	// Turns a place on the page, from 1, into a rank among all guilds. With 10 guilds a page,
	// place 3 on page 2 has rank 10 + 3 = 13.
	int rankOf(int place) const { return (page - 1) * PubDesign::DEAFAULT_GUILD_PAGE_COUNT + place; }

	int page = 1;
	int pages = 1;
	std::vector<GuildInfoVO> guilds;
	ScrollViewEx rows;
};

GuildRankListLayer::GuildRankListLayer() : PopUp("GuildUI_RankList", "Panel_Ranking", "T_Btn_Cancel")
{
	const InteractGuild& interact = InteractGuild::getInstance();
	control("Panel_Mine").setVisible(interact.guild != nullptr);
	if (interact.guild) {
		// Filled from the player's own data at first. The rank isn't known until a page with this
		// guild has been loaded, so the 0 is covered by dashes.
		GuildInfoVO own(interact.guild);
		own.user_name_admin = interact.presidentName();
		showGuild(control("Panel_Mine"), own, 0);
		control("Panel_Mine/T_Value_Ranker").setText("--");
	}
	onRepeat("T_Btn_Pre", [this] { load(page - 1); });
	onRepeat("T_Btn_Next", [this] { load(page + 1); });
	rows.fill(control<engine::ScrollView>("Container"),
	          {0, "GuildUI_GuildRankUnit", "Panel_Unit",
	           [this](Widget& row, int place) { showGuild(row, guilds[place - 1], rankOf(place)); }},
	          1, {.spaceY = 2});
	showPage(*this, page, pages);
	load(page);
}

void GuildRankListLayer::load(int wanted)
{
	// `pages` is the total from the last answer. It starts at 1, which lets the first request
	// through.
	if (wanted < 1 || wanted > pages) {
		return TipsWndSingle::show({.text = LocaleGlobal::REACHEND});
	}
	const auto turn = [this, wanted](const Event& reply) {
		// This `rows` hides the list of the same name; `show` works on the list. `page` and
		// `guilds` are set together before it, because ranks are counted from both.
		const auto rows = reply["guildInfoVOs"].items();
		page = wanted;
		pages = reply["totalPage"].toInt();
		guilds = std::vector<GuildInfoVO>(rows.begin(), rows.end());
		show();
	};
	ask(InteractGuild::getInstance().loadGuildInfoList(wanted),
	    {.onSuccess = turn, .refusal = Refusal::Silence, .mustArrive = true, .showsSpinner = false});
}

void GuildRankListLayer::show()
{
	showPage(*this, page, pages);
	rows.updateUnits(static_cast<int>(guilds.size()));
	// The player's guild keeps its place while other pages are shown.
	for (int place = 1; place <= std::ssize(guilds); ++place) {
		if (guilds[place - 1].id == InteractUser::getInstance().record().guild_id) {
			showGuild(control("Panel_Mine"), guilds[place - 1], rankOf(place));
		}
	}
}

const ScreenEntry<GuildRankListLayer> entry("GuildRankListLayer");

} // namespace
