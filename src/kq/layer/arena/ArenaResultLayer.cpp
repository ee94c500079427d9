/*
 * Shows up to ten duels from the player's log, each with its time, opponent, result and effect on
 * the rank. The constructor first empties the rows, then asks the server for the log and fills
 * them from the reply. The same lambda does both, and showDuel writes a single row.
 */
#include "kq/interact/InteractInfo.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/hub/Colors.h"
#include "kq/util/Time.h"
#include "vtk/dp/PVPLog.h"
#include "vtk/locale/LocaleGlobal.h"

using engine::Value;

namespace {

// The player's latest duels on the ladder: those that he has begun, and those of lords who have challenged him.
class ArenaResultLayer : public PopUp {
public:
	ArenaResultLayer();

private:
	void showDuel(const std::string& number, const PVPLog& duel);
};

ArenaResultLayer::ArenaResultLayer() : PopUp("ArenaUI_Result", "Panel_Result", "T_Bnt_Cancel_1")
{
	constexpr int rows = 10;
	// The request copies this lambda, because the reply arrives after the constructor has ended.
	const auto show = [this](const Value& duels) {
		control("T_Text_NoResult").setVisible(duels.size() == 0);
		// Rows without a duel are hidden in the same pass: 4 duels fill rows 1 to 4 and hide 5 to
		// 10. Duels after the tenth are not shown.
		for (int row = 1; row <= rows; ++row) {
			const std::string number = std::to_string(row);
			const bool isTaken = row <= std::ssize(duels.items());
			control("Panel_ResultUnit_" + number).setVisible(isTaken);
			if (isTaken) {
				showDuel(number, PVPLog(duels[row]));
			}
		}
	};
	// An empty list hides all rows but also shows the text for no results. That text is hidden
	// again right after, as nothing is known until the reply comes.
	show({});
	control("T_Text_NoResult").setVisible(false);
	ask(InteractInfo::getInstance().loadPvpLog(),
	    {.onSuccess = [show](const Event& reply) { show(reply["pvpLogs"]); }, .mustArrive = true});
}

void ArenaResultLayer::showDuel(const std::string& number, const PVPLog& duel)
{
	const bool isWon = duel.win.flag();
	// Four cases follow from the two flags. Won as attacker or lost as defender, the flags differ
	// and the rank has moved; lost as attacker or won as defender, they are equal and it stays.
	const bool wasAttacked = duel.beAttacked.flag();
	// The winner of a duel takes the better place, which is that of the attacked lord.
	const bool hasMoved = isWon != wasAttacked;
	control("T_Image_Kind_" + number)
	    .setPicture(wasAttacked ? "texture/icon/AdvanceSkill/defence_physics_buff.png"
	                            : "texture/icon/AdvanceSkill/attack_physics_buff.png");
	control("T_TextTime_" + number).setText(Utils::formatSimpleYearAndMonthAndDay(duel.time.integer()));
	control("T_TextCompetitor_Name_" + number).setText(duel.user_name_opp.text());
	control("T_TextResult_" + number).setText(isWon ? LocaleGlobal::tip_pvp_win : LocaleGlobal::tip_pvp_fail);
	control("T_TextResult_" + number).setTextColor(isWon ? Colors::ColorGreen : Colors::ColorGrey);
	// Both texts name the current rank; only the wording around it tells whether the duel changed
	// it.
	control("T_TextRankChange_" + number)
	    .setText(hasMoved ? LocaleGlobal::tip_change_rank(duel.currentRank)
	                      : LocaleGlobal::tip_not_change_rank(duel.currentRank));
}

const ScreenEntry<ArenaResultLayer> entry("ArenaResultLayer");

} // namespace
