/*
 * Holds the player's record and keeps it current. updateUser() replaces the whole record, while
 * receivePush() lets store() change single fields and then passes the event on. Both report
 * through announceChange(), which merges changes into one RECORD_CHANGED. Login replies start a
 * heartbeat that gives up the connection when the server stays silent.
 */
#include "kq/interact/InteractUser.h"

#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractGuild.h"
#include "kq/interact/NoticeLog.h"
#include "kq/model/ConnectModel.h"
#include "kq/model/SocketConnect.h"
#include "kq/model/TimeManager.h"
#include "kq/model/hub/SharedValues.h"
#include "kq/sdk/SdkManager.h"
#include "kq/util/Time.h"
#include "vtk/PlayerField.h"
#include "vtk/constant/SocketType.h"
#include "vtk/dp/Guild.h"
#include "vtk/dp/UserGuild.h"
#include "vtk/packed/HeroStars.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/vo/ChatVO.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/NearestInt.h"

#include <algorithm>
#include <iterator>
#include <utility>

using engine::scheduler;
using engine::Value;

namespace {

// Pushes of a new value that PlayerField doesn't list: its field is used by the client only, or has another push, too.
struct OtherField {
	std::string_view push;
	int User::*member;
};

constexpr OtherField otherFields[] = {
    {"pushUpdateLifeUpdateTime", &User::lifeUpdateTime},
    {"pushUpdateEnergyUpdateTime", &User::energyUpdateTime},
    {"pushUpdateRewardCount", &User::RewardCount},
    {"pushUpdateOnlineTime_reward", &User::onlineTime_reward},
    {"pushNoticeUserUpdateSearchReportNum", &User::searchNoticeNum},
};

} // namespace

InteractUser& InteractUser::getInstance()
{
	return engine::single<InteractUser>();
}

InteractUser::~InteractUser() = default;

InteractUser::InteractUser()
{
	// Any answer to syncStatus resets the count of unanswered beats that beat() raises.
	addEventListener(USER_SYNCSTATUSRESPONSE, [this] { syncTime = -1; });
	scheduler().every(1, [this] { countOnlineTime(); });
}

void InteractUser::updateUser(const Value& record)
{
	// A record of the same account keeps the guild, chat and item data, since only the record
	// itself is new.
	if (user && user->id != record["id"]) {
		// Another account has signed in.
		InteractGuild::getInstance().userGuild = nullptr;
		InteractGuild::getInstance().guild = nullptr;
		InteractGuild::getInstance().members = {};
		InteractGuild::getInstance().applyCount = {};
		SharedValues::getInstance() = {};
		forgetPersonalChat();
		updateItemIndexs.clear();
		isRoleLevelUp = false;
	}
	// This makes a new object, so pointers taken from user earlier keep showing the old record.
	user = std::make_shared<User>(record);
	announceChange();
}

void InteractUser::receivePush(std::string_view push, const Value& values, Event event)
{
	// The record changes before the event goes out, so listeners already read the new values.
	// Without a record the push is not stored, but its event is still raised.
	if (user && store(push, values)) {
		announceChange();
	}
	if (push == "pushAlerts") {
		NoticeLog::getInstance().add(event);
	}
	dispatchEvent(std::move(event));
}

void InteractUser::announceChange()
{
	// Only the first change schedules an event. Three pushes before the scheduler runs thus raise
	// RECORD_CHANGED once. The flag is cleared before the dispatch, so changes made by listeners
	// are announced again.
	if (user && !std::exchange(hasChanged, true)) {
		scheduler().once(0, [this] {
			hasChanged = false;
			dispatchEvent({RECORD_CHANGED});
		});
	}
}

// False if the push changes nothing of the record.
bool InteractUser::store(std::string_view push, const Value& values)
{
	if (const auto* const field = std::ranges::find(otherFields, push, &OtherField::push);
	    field != std::end(otherFields)) {
		(*user).*(field->member) = values[1].toInt();
	} else if (push == "pushUpdatePveByLevelId") {
		// The stage may be new to the record, so its id is written, too.
		const packed::Stage stage{values[1].toInt(), values[2].toInt()};
		packed::overwrite(user->pves, {values[1].integer(), packed::Stage::length}, packed::write(stage));
	} else if (push == "pushUpdateMysteryShopStatusByIndex") {
		// The last byte of each offer tells whether it is sold.
		constexpr int length = 21;
		// The number of the byte within an offer counts from 0, so length - 1 = 20 is the last of
		// 21.
		packed::overwrite(user->mysteryShop,
		                  {values[1].integer(), length, PubDesign::COUNT_MYSTERY_SHOP_ITEM, length - 1},
		                  values[2].text());
	} else if (push == "pushUpdateSigns") {
		// Some servers send another state than the number of days. That follows with the next record.
		int next = getSignedDays();
		engine::increase(next, 1);
		// After 4 signed days only a 5 is accepted; any other number leaves signs as it was.
		user->signs = values[2] == next ? next : user->signs;
	} else if (push == "pushNoticeUserOneHeroStarChange") {
		setHeroStars({values[1].toInt(), values[2].toInt()});
	} else {
		return applyPush(*user, push, values);
	}
	return true;
}

void InteractUser::loginResponse(const Value& em_error, const Value& record)
{
	answerLogin(USER_LOGINRESPONSE, em_error, record);
}

void InteractUser::loginMethodTwoResponse(const Value& em_error, const Value& record)
{
	answerLogin(USER_LOGINMETHODTWORESPONSE, em_error, record);
}

void InteractUser::answerLogin(std::string_view event, const Value& em_error, const Value& record)
{
	// This happens for failed logins, too, as em_error is only passed on to the listeners.
	startHeartBeat();
	if (record) {
		// The record is of now, which the server tells only after it.
		TimeManager::getInstance().timeServer = Utils::getServerTime();
	}
	// The server announces all activities again, so those that have ended meanwhile are dropped.
	InteractActivity::getInstance().forgetActivities();
	dispatchEvent({event, {{"em_error", em_error}, {"user", record}}});
}

void InteractUser::startHeartBeat()
{
	constexpr double interval = 10;
	// Without this, a second login would leave two timers running, and syncTime would rise twice
	// as fast.
	stopHeartBeat();
	syncTime = -1;
	heartBeat = scheduler().every(interval, [this] { beat(); });
}

void InteractUser::stopHeartBeat()
{
	// The exchange leaves an empty handle behind, so a timer isn't cancelled twice.
	scheduler().cancel(std::exchange(heartBeat, {}));
}

void InteractUser::beat()
{
	constexpr int mostUnanswered = 2;
	// Counting starts at -1, so the first beat gives 0. Without answers the next ones give 1, 2
	// and 3, and the fourth beat gives up the connection, as 3 > 2.
	if (++syncTime > 0) {
		engine::log("self.syncTime" + std::to_string(syncTime));
	}
	const auto connection = ConnectModel::getInstance().getConnect(SOCKETTYPE_APP);
	if (connection && syncTime > mostUnanswered) {
		return connection->lose("the game server does not answer the heartbeat");
	}
	syncStatus().send();
	if (user) {
		updateLife().send();
		updateEnergy().send();
		updateStyleTicket().send();
	}
}

void InteractUser::pushChatMessage(const Value& chatVO)
{
	const ChatVO message(chatVO);
	// The unread count is raised before the base class handles the message, so listeners that it
	// calls see the new count.
	countUnread(message.em_chatType.toInt());
	AbsInteractUser::pushChatMessage(chatVO);
	addToLogs(message);
}

void InteractUser::resetChatTip()
{
	msgCount.clear();
	dispatchEvent({CHAT_READ});
}

void InteractUser::pushUpdateItemByPackIndex(const Value& item_index, const Value& item)
{
	// Indexes pile up here, repeated ones included. updateUser() drops them when the account
	// changes.
	updateItemIndexs.push_back(item_index.toInt());
	AbsInteractUser::pushUpdateItemByPackIndex(item_index, item);
}

void InteractUser::pushUpdateLevel(const Value& level)
{
	isRoleLevelUp = true;
	SdkManager::getInstance().logLevelUp(level.toInt());
	AbsInteractUser::pushUpdateLevel(level);
}

void InteractUser::pushUpdateServerTime(const Value& time)
{
	TimeManager& clock = TimeManager::getInstance();
	clock.timeServer = time.integer();
	// Adding the offset to the device's time gives the server's time: with the server at 1000 and
	// the device at 990 it is 10.
	clock.timeOffset = clock.timeServer - engine::deviceClock().now();
}

void InteractUser::pushUpdateSigns(const Value& time, const Value& sign)
{
	// Set first, so that the flag already holds when the base class handles the push.
	isSign = true;
	AbsInteractUser::pushUpdateSigns(time, sign);
}
