/*
 * Plays the splash as a chain in which each picture starts the next step when its animation ends.
 * If a picture cannot be loaded, the next step follows at once, so a missing file shortens the
 * splash but does not stop it.
 */
#include "kq/scene/ScenePortrait.h"

#include "kq/model/Loading.h"
#include "kq/scene/SceneManager.h"
#include "kq/util/Globals.h"

#include "engine/Actions.h"
#include "engine/Director.h"
#include "engine/Sprite.h"

using engine::call;
using engine::sequence;

namespace {

// With both pictures the splash takes 1.5 + 0.5 + 0.5 + 1.5 = 4 seconds.
constexpr double showTime = 1.5;
constexpr double fadeTime = 0.5;

} // namespace

ScenePortrait::ScenePortrait()
{
	if (const auto logo = show("res/default/portrait.jpg")) {
		logo->run(sequence(engine::wait(showTime), engine::fadeOut(fadeTime), call([this] { showLogo1Back(); })));
	} else {
		showLogo1Back();
	}
}

engine::NodePtr ScenePortrait::show(const char* picture)
{
	const auto logo = engine::spriteFrom(picture);
	if (logo) {
		engine::coverWindow(*logo);
		addChild(logo);
	}
	return logo;
}

void ScenePortrait::showLogo1Back()
{
	if (const auto logo = show("res/default/portrait2.jpg")) {
		logo->setOpacity(0);
		logo->run(sequence(engine::fadeIn(fadeTime), engine::wait(showTime), call([this] { showLogo2Back(); })));
	} else {
		showLogo2Back();
	}
}

void ScenePortrait::showLogo2Back()
{
	const Globals& switches = globals();
	// One of these switches is enough to need the launcher.
	if (switches.RMT_VER || switches.HOT_UPDATE || switches.USE_OBB) {
		SceneManager::jumpTo("SceneLauncher");
	} else {
		loadGame();
	}
}
