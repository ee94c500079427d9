/*
 * Prepares the client for one edition and brings up its first scene. startGame makes files and art
 * available, sets up the simulated device and the global switches, and then starts the store
 * agent, music and login before it jumps to the scene.
 */
#include "kq/Start.h"

#include "kq/layer/login/TessomLogin.h"
#include "kq/model/DataManager.h"
#include "kq/scene/SceneManager.h"
#include "kq/scene/ScenePortrait.h"
#include "kq/util/Globals.h"
#include "kq/vo/ItemSigns.h"
#include "vtk/em/EMPackage.h"

#include "host/Channels.h"
#include "host/Device.h"
#include "host/MissingArt.h"
#include "host/Sdk.h"

#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Random.h"

namespace {

// Simulates the kind of phone that the edition is made for. The game's own edition runs on any device.
void usePhoneOf(int edition)
{
	device().edition = edition;
	StoreAgent::script().present = edition == EMPackage::VANDREL;
	// For VELMIC the director's platform stays as it is.
	if (edition != EMPackage::VELMIC) {
		// The range includes both ends and relies on the editions between them having consecutive
		// numbers.
		const bool isApple = edition == EMPackage::TW_IOS_FACEBOOK || edition == EMPackage::CN_IOS ||
		                     (edition >= EMPackage::VANDREL_IOS_BDYX && edition <= EMPackage::VANDREL_IOS_XYZS);
		engine::director().platform = isApple ? engine::Platform::IPhone : engine::Platform::Android;
	}
}

void setSwitches(int edition)
{
	Globals& all = globals();
	const bool overseasPhone = edition == EMPackage::TW_IOS_FACEBOOK;
	// Set for every edition, unlike the switches below.
	all.SKIP_RELATIONCS = true;
	all.USE_GOOGLE_CONV = overseasPhone;
	all.USE_FACEBOOK_ADS = overseasPhone;
	all.USE_OBB = edition == EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB ||
	              edition == EMPackage::TW_ANDROID_GOOGLEPLAY_FACEBOOK_IAB2;
	all.RMT_VER = edition != EMPackage::VELMIC;
	all.HOT_UPDATE = edition != EMPackage::VELMIC;
}

void startStoreAgent()
{
	StoreAgent* const agent = StoreAgent::getInstance();
	// Without an agent there is nothing to set up, and the start goes on.
	if (!agent) {
		return;
	}
	engine::log("vandrel init");
	agent->init(StoreAgent::buildSettings());
	agent->loadAllPlugins();
	// Asked for after the plugins are loaded; there may be no user plugin.
	if (auto* user = agent->getUserPlugin()) {
		user->setActionListener([](int code, const std::string&) {
			engine::log("on user action listener.");
			if (code == StoreAgent::ready) {
				engine::log("init success: " + std::to_string(code));
			}
		});
	}
}

} // namespace

void startGame(const StartOptions& options)
{
	for (const char* folder : {"src", "res", "res/UIStudio/UI/"}) {
		engine::files().addSearchPath(folder);
	}
	paintMissingArt();
	paintItemSigns();
	usePhoneOf(options.edition);
	globals().LOGIN_HOST = options.loginHost;
	globals().LOGIN_PORT = options.loginPort;
	globals().LOGIN_CHECK = options.loginCheck;
	// The edition is read back from the Sdk instead of the options, so the device gets it first.
	setSwitches(Sdk::getEMPackage());

	engine::log("main" + std::string(40, '-'));
	// Seeded with the time, so that random results differ from one start to the next.
	engine::dice().seed(static_cast<std::uint64_t>(engine::deviceClock().now()));
	startStoreAgent();
	DataManager::getInstance().initMusic();
	startTessomLogin();
	SceneManager::jumpTo(engine::make<ScenePortrait>());
}
