/*
 * Tells the player what keeps them out of the war by showing, of three panels in one layout, the
 * one that belongs to the given reason.
 */
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "vtk/em/EMGuildBattleQualification.h"

namespace {

// Who can take part in the war for the city king, and why the player can't (EMGuildBattleQualification).
class GuildBattleQualifationLayer : public PopUp {
public:
	explicit GuildBattleQualifationLayer(int em_guildBattleQualification)
	    : PopUp("MainScene_Qualification", "Panel_Qualification", "T_Btn_Cancel")
	{
		constexpr std::pair<int, const char*> reasons[] = {
		    {EMGuildBattleQualification::no_guild, "Panel_Content_2"},
		    {EMGuildBattleQualification::no_qualification, "Panel_Content_3"},
		    {EMGuildBattleQualification::no_battleStart, "Panel_Content_4"}};
		for (const auto& [reason, panel] : reasons) {
			// Each panel is set either way, so the visibility stored in the layout doesn't matter.
			// A code outside the table hides all three.
			control(panel).setVisible(reason == em_guildBattleQualification);
		}
	}
};

} // namespace

static const ScreenEntry<GuildBattleQualifationLayer, int> entry("GuildBattleQualifationLayer",
                                                                 EMGuildBattleQualification::no_qualification);
