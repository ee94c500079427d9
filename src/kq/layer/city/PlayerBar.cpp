/*
 * Copies the player's record into the controls of a panel. It keeps no state, so it can be called
 * again at any time to bring them up to date.
 */
#include "kq/layer/city/PlayerBar.h"

#include "kq/interact/InteractUser.h"
#include "kq/interact/player/RoleProp.h"
#include "vtk/em/EMRoleType.h"

#include "engine/Director.h"
#include "engine/Text.h"
#include "engine/Widget.h"

using engine::control;
using engine::numberText;

void fillPlayerBar(engine::Node& panel)
{
	const User& user = InteractUser::getInstance().record();
	const std::string portrait = user.em_roleType == EMRoleType::FEMALE ? "texture/icon/woman" : "texture/icon/man";
	control(panel, "Btn_Role").setPictures(portrait + ".png", portrait + "_L.png");
	control(panel, "T_UserLV").setText("Lv." + numberText(user.level));
	control(panel, "textVip").setText(numberText(user.vip));
	control(panel, "textfight").setText(numberText(RoleProp::getRoleProperties().fightValue));

	// On a narrow window the money needs the place of the name.
	constexpr double narrow = 1.34;
	const engine::Size window = engine::director().windowSize();
	engine::Widget& name = control(panel, "T_Text_Name");
	name.setText(user.name);
	// A window of 1024 by 768 has a ratio of 1.333 and hides the name; 960 by 640 has 1.5 and
	// shows it.
	name.setVisible(window.width / window.height >= narrow);
}
