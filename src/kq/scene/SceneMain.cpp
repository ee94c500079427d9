/*
 * Builds the main city and keeps it up to date while the player is there. The constructor
 * registers the listeners and passes the loading steps to load(): the player's figure, the
 * interface, then the requests to the server, with the greeting and the level-up at the close. The
 * reply about other players becomes figures in the city, and a check each second reloads the
 * activities when the game day is over. Guild news arrive as pushes and are shown as dialogs.
 */
#include "kq/scene/SceneMain.h"

#include "kq/component/dialog/TipsWnd.h"
#include "kq/component/frame/Windows.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/ScriptManager.h"
#include "kq/interact/TimedBattles.h"
#include "kq/layer/city/CityMissions.h"
#include "kq/model/AssetsManager.h"
#include "kq/model/DataManager.h"
#include "kq/model/GuideHandler.h"
#include "kq/model/SoundManager.h"
#include "kq/rules/GameDay.h"
#include "kq/scene/BackKey.h"
#include "kq/scene/Citizens.h"
#include "kq/scene/Greeting.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Time.h"
#include "vtk/em/EMFuliViewType.h"
#include "vtk/locale/LocaleGlobal.h"
#include "vtk/vo/MainSceneUserVO.h"

#include "host/City.h"

namespace {

void openGuild()
{
	openWindow("GuildLayer");
}

} // namespace

SceneMain::SceneMain() : city(engine::make<City>())
{
	DataManager::getInstance().applyAccount();
	AssetsManager::getInstance().addTexturesCache();
	Utils::addBackListener(*this);
	addChild(city);

	// The listeners stand before load(), whose last step sends the request that showOtherRoles()
	// waits for.
	InteractUser& player = InteractUser::getInstance();
	listen(player, InteractUser::RECORD_CHANGED, [this] { citizens::dressPlayer(*city); });
	listen(player, InteractUser::USER_LOADMAINSCENEUSERVOSRESPONSE,
	       [this](const Event& reply) { showOtherRoles(reply); });
	listenToGuild();
	load({[this] { citizens::addPlayer(*city); }, [this] { addInterface(); }, [this] { arrive(); }}, [this] {
		greet();
		celebrateLevels();
	});
}

// Also when the player comes back from a scene that has covered the city.
void SceneMain::onEnter()
{
	InteractActivity::getInstance().showIn(life());
	SoundManager::getInstance().playMusic("zhucheng");
}

void SceneMain::showOtherRoles(const Event& reply)
{
	for (const engine::Value& record : reply["user"].items()) {
		const MainSceneUserVO user(record);
		citizens::addOther(*city, user);
		// An id above 0 gives the same spirit figure whatever its number; an id of 0 passes an
		// empty name.
		city->updatePet(user.user_id.toInt(), user.user_starSpiritId.number() > 0 ? citizens::spirit : "");
	}
}

void SceneMain::addInterface()
{
	const auto interface = createScreen("MainUILayer");
	addChild(interface);
	// The missions need both the city and the interface, so the interface has to be created first.
	addChild(engine::make<CityMissions>(*city, interface));
	constexpr int belowButtons = 200;
	addChild(createScreen("NoticeShow", belowButtons), windows::Banner);
}

void SceneMain::arrive()
{
	InteractUser::getInstance().loadMainSceneUserVOs().send();
	loadActivityDatas();
	every(1, [this] {
		// loadActivityDatas() moves dayEnds on to the next day, so the condition holds for one
		// tick and not for all that follow. Because it tests for "at or after", a tick that comes
		// late still triggers the reload.
		if (Utils::getServerTime() >= dayEnds) {
			loadActivityDatas();
		}
	});
	TimedBattles::load();
	ScriptManager::completeScripts();
}

void SceneMain::loadActivityDatas()
{
	// The server may begin the day a little later.
	constexpr int margin = 2;
	InteractActivity::getInstance().loadActivityDatas().send();
	// If the day ends at 1000, dayEnds becomes 1002, and the first tick at 1002 or later loads the
	// data of the new day.
	dayEnds = Utils::getGameNextDayTime(Utils::getServerTime()) + margin;
}

void SceneMain::listenToGuild()
{
	using Guild = InteractGuild;
	struct News {
		std::string_view push;
		const char* text;
		void (*onOk)();
	};
	const News all[] = {{Guild::GUILD_PUSHUPDATENEWMEMBERAPPLYAGREE, LocaleGlobal::JoinGuildSuccess, openGuild},
	                    {Guild::GUILD_PUSHUPDATENEWMEMBERAPPLYREFUSE, LocaleGlobal::RefuseByGuildLeader, nullptr},
	                    {Guild::GUILD_PUSHUPDATEKICKMEMBER, LocaleGlobal::RemoveByGuildLeader, nullptr},
	                    {Guild::GUILD_PUSHUPDATEQUITGUILD, LocaleGlobal::MemberQuitGuild, nullptr},
	                    {Guild::GUILD_PUSHUPDATETRANSFERGUILD, LocaleGlobal::YouComeToBeLeader, nullptr},
	                    {Guild::GUILD_PUSHUPDATEDISMISSGUILD, LocaleGlobal::GuildDismiss, nullptr}};
	for (const auto& [push, text, onOk] : all) {
		// Text and handler are captured by value, because the table is gone by the time a push
		// arrives.
		listen(Guild::getInstance(), push, [text, onOk] { TipsLayer::show({.text = text, .onOk = onOk}); });
	}
}

// On a new day the page of the daily sign-in is the first thing that the player sees, unless a guide waits. Everything
// else comes after he has closed it.
void SceneMain::greet()
{
	constexpr double moment = 0.2;
	// A guide that starts takes the place of both the page and the greeting. Clearing isSign keeps
	// the page from opening on the next visit to the city, unless the flag is set again.
	if (GuideHandler::getInstance().start()) {
		InteractUser::getInstance().isSign = false;
		return;
	}
	if (!InteractUser::getInstance().isSign) {
		return greetPlayer();
	}
	const engine::NodePtr page = createScreen("FuliMainLayer", EMFuliViewType::DAILY_SIGN);
	windows::open(page);
	// The page is held weakly, since a strong pointer here would keep it alive and expired() would
	// never become true. Returning true ends the poll; otherwise the greeting would be repeated
	// every 0.2 seconds.
	poll(moment, [page = std::weak_ptr(page)] {
		if (page.expired()) {
			greetPlayer();
		}
		return page.expired();
	});
}

// The latest level may come from a fight, which the player has just left.
void SceneMain::celebrateLevels()
{
	InteractUser& player = InteractUser::getInstance();
	// The listener covers levels gained from now on, and the flag covers one gained before this
	// scene existed.
	listen(player, InteractUser::USER_PUSHUPDATELEVEL, playLevelUpAnimation);
	if (player.isRoleLevelUp) {
		playLevelUpAnimation();
	}
}

void SceneMain::playLevelUpAnimation()
{
	windows::openOnly(createScreen("RoleLevelUp"), windows::Celebration);
	SoundManager::getInstance().playEffect("tishi_jueseshengji");
	SoundManager::getInstance().playEffect("jq_29");
	SdkManager::getInstance().setDataStringLevelup();
}

static const ScreenEntry<SceneMain> entry("SceneMain");
