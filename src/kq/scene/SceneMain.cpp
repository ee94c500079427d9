#include "kq/scene/SceneMain.h"

#include "kq/interact/InteractUser.h"
#include "kq/util/Screens.h"

#include "engine/Controls.h"
#include "engine/Text.h"

SceneMain::SceneMain()
{
	load({[this] { greet(); }});
}

void SceneMain::greet()
{
	const auto& user = InteractUser::getInstance().user;
	const std::string who = user ? user->name.text() + " Lv." + engine::numberText(user->level.number()) : "";
	const auto text = engine::make<engine::Text>("SceneMain  " + who, 28);
	text->name = "SceneMain";
	text->setPosition({contentSize().width / 2, contentSize().height / 2});
	addChild(text);
}

static const ScreenEntry<SceneMain> entry("SceneMain");
