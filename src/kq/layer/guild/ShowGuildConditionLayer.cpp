/*
 * Shows the level and fight value that a guild demands beside no other figures, and colours red
 * what the player doesn't reach. Both are compared once, when the window opens.
 */
#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "kq/layer/PopUp.h"
#include "kq/layer/Screens.h"
#include "kq/model/hub/Colors.h"

#include "engine/Text.h"

namespace {

// What a guild asks of its applicants. What the player lacks is red.
class ShowGuildConditionLayer : public PopUp {
public:
	ShowGuildConditionLayer(double level, double fightValue) : PopUp("GuildUI_Refused", "Panel_Refused", "T_Btn_Cancel")
	{
		show("T_Text_Lv", level, InteractUser::getInstance().record().level);
		show("T_Text_Power", fightValue, RoleProp::getRoleProperties().fightValue);
		onRelease("T_Btn_Commit", ClickSound::Close, [this] { Close(); });
	}

private:
	// Reaching the value exactly is enough: of 30 needed, 30 keeps the colour of the layout and 29
	// turns red.
	void show(const char* name, double needed, double reached)
	{
		control(name).setText(engine::numberText(needed));
		if (reached < needed) {
			control(name).setTextColor(Colors::ColorRed);
		}
	}
};

const ScreenEntry<ShowGuildConditionLayer, double, double> entry("ShowGuildConditionLayer", 30, 1000000);

} // namespace
