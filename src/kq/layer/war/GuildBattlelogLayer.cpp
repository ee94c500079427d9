/*
 * Shows the report of one round as a pop-up. The constructor asks for it, and show fills the
 * header and then calls addDuels once for each kind of duel. Each call goes through the whole
 * report, picks the decided duels of its kind and appends them to the scroll list, with showSide
 * filling one half of a row. The reply speaks of red and blue; isBlue decides for the header and
 * the duels alike whether the sides are swapped.
 */
#include "kq/component/frame/Unit.h"
#include "kq/interact/InteractGuildBattle.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/util/Quality.h"
#include "vtk/em/EMStriveGroupType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/StriveSideMatchVO.h"

#include "engine/Log.h"
#include "engine/Text.h"

using engine::control;
using engine::Value;
using engine::Widget;

namespace {

// The latest round between the player's guild and its opponent in the war for the city king: the points of both, and
// all duels that have been decided. The player's own guild stands on the left.
class GuildBattlelogLayer : public PopUp {
public:
	GuildBattlelogLayer();

private:
	void show(const Event& reply);
	void addDuels(const char* caption, int em_striveGroupType, const Value& report, bool isBlue);
};

// A side of the match or of a duel.
struct Side {
	Value id;
	std::string name;
	Value job = {};
};

GuildBattlelogLayer::GuildBattlelogLayer() : PopUp("MainScene_Grand", "Panel_Grand", "T_Btn_Cancel")
{
	// Neither mark may show before the reply has told whether there is an opponent. The path
	// includes the panel because the rows of duels have controls of the same names.
	control("Panel_Guilds/Image_NotMatch_1").setVisible(false);
	control("Panel_Guilds/Image_NotMatch_2").setVisible(false);
	ask(InteractGuildBattle::getInstance().queryOneRoundReport(),
	    {.onSuccess = [this](const Event& reply) { show(reply); },
	     .onRefusal = [](const Event&) { engine::log("[onQueryOneRoundReportResponse]:错误"); },
	     .mustArrive = true});
}

void GuildBattlelogLayer::show(const Event& reply)
{
	struct Guild {
		Value id;
		Value name;
		Value score;
	};
	Guild own{reply["redGuildId"], reply["redGuildName"], reply["redScore"]};
	Guild other{reply["blueGuildId"], reply["blueGuildName"], reply["blueScore"]};
	// If the player's guild is not the blue one, red stays on the left.
	const bool isBlue = other.id == InteractUser::getInstance().record().guild_id;
	if (isBlue) {
		std::swap(own, other);
	}
	// An opponent id of 0 stands for a round without an opponent: the mark takes the place of the
	// name and the points.
	const bool hasOpponent = other.id.number() > 0;
	control("Label_57_0").setText(LocaleGlobal::TimesOfBattlelog(reply["round"]));
	control("T_Texte_Name_1").setText(own.name.text());
	control("T_Text_Number_1").setText("+" + engine::numberText(own.score.number()));
	control("Panel_Guilds/Image_NotMatch_2").setVisible(!hasOpponent);
	control("T_Texte_Name_2").setVisible(hasOpponent);
	control("T_Text_Number_2").setVisible(hasOpponent);
	control("T_Texte_Name_2").setText(other.name.text());
	control("T_Text_Number_2").setText("+" + engine::numberText(other.score.number()));
	using Group = EMStriveGroupType;
	// The order here is the order of the sections on screen, because addDuels appends to the list.
	for (const auto& [em_striveGroupType, caption] : {std::pair(Group::HUIZHANG_BATTLE, LocaleGlobal::presidentFight),
	                                                  {Group::ZHUJIANG_BATTLE, LocaleGlobal::lordFight},
	                                                  {Group::XIANFENG_BATTLE, LocaleGlobal::pioneerFight},
	                                                  {Group::CHENGYUAN_BATTLE, LocaleGlobal::memberFight}}) {
		addDuels(caption, em_striveGroupType, reply["report"], isBlue);
	}
	// This has to come after the loop, as it looks at what the loop has added. Without an opponent
	// the mark in the header is enough, so the text stays hidden.
	control("Text_Nothing").setVisible(hasOpponent && control("ScrollView_Items").children().empty());
}

void showSide(Widget& row, const std::string& ending, const Side& side, bool hasWon)
{
	// An id of 0 means that nobody stood on this side, and the mark replaces the name.
	const bool isThere = side.id != 0;
	Widget& name = engine::control(row, "T_Text_Name" + ending);
	name.setVisible(isThere);
	name.setText(side.name);
	name.setTextColor(Utils::getGulidMemberJobColor(side.job.toInt()));
	engine::control(row, "Image_NotMatch" + ending).setVisible(!isThere);
	engine::control(row, "Image_Victory" + ending).setVisible(hasWon);
	// Hides the draw mark on both halves. addDuels switches on the left one afterwards for a draw,
	// so it must do that after both calls.
	engine::control(row, "Image_Draw" + ending).setVisible(false);
}

void GuildBattlelogLayer::addDuels(const char* caption, int em_striveGroupType, const Value& report, bool isBlue)
{
	// winUserId has three meanings: -1 for a duel without a result, which is skipped, 0 for a
	// draw, and otherwise the id of the winner.
	constexpr int undecided = -1;
	Widget& list = control("ScrollView_Items");
	bool hasCaption = false;
	for (const Value& record : report.items()) {
		const StriveSideMatchVO duel(record);
		if (duel.matchType != em_striveGroupType || duel.winUserId == undecided) {
			continue;
		}
		// The caption is created with the first duel that passes the filter, so a kind without
		// decided duels leaves no empty heading.
		if (!std::exchange(hasCaption, true)) {
			const auto head = Unit::create("MainScene_AgainstPresident", "Panel_MainSceneGrandList_AgainstPresident");
			engine::control(*head, "Label_45_0").setText(caption);
			list.addChild(head);
		}
		Side own{duel.redUserId, duel.redUserName.text(), duel.redJob};
		Side other{duel.blueUserId, duel.blueUserName.text(), duel.blueJob};
		if (isBlue) {
			std::swap(own, other);
		}
		const auto row = Unit::create("MainScene_GrandList", "Panel_MainSceneGrandList");
		const bool isDraw = duel.winUserId == 0;
		// The test for a draw comes first because an empty side also has the id 0 and would
		// otherwise count as the winner. If blue player 12 beats red player 11 and isBlue is set,
		// own is 12 after the swap and the left side gets the victory mark.
		const bool hasWon = !isDraw && duel.winUserId == own.id;
		showSide(*row, "_1", own, hasWon);
		showSide(*row, "_2", other, !isDraw && !hasWon);
		engine::control(*row, "Image_Draw_1").setVisible(isDraw);
		list.addChild(row);
	}
}

} // namespace

static const ScreenEntry<GuildBattlelogLayer> entry("GuildBattlelogLayer");
