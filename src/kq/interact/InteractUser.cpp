#include "kq/interact/InteractUser.h"

#include "kq/interact/InteractGuild.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/TimeManager.h"
#include "vtk/dp/UserGuild.h"

#include "engine/Clock.h"
#include "engine/Log.h"

#include <utility>

using engine::scheduler;
using engine::Value;

InteractUser::InteractUser()
{
	addEventListener(USER_SYNCSTATUSRESPONSE, [this] { syncTime = -1; });
}

void InteractUser::updateUser(const Value& record)
{
	if (user && user->id != record["id"]) {
		// Somebody else plays from now on.
		InteractGuild::getInstance().userGuild = nullptr;
		InteractGuild::getInstance().applyCount = {};
	}
	user = std::make_shared<User>(record);
}

void InteractUser::loginResponse(const Value& em_error, const Value& record)
{
	answerLogin(USER_LOGINRESPONSE, em_error, record);
}

void InteractUser::loginMethodTwoResponse(const Value& em_error, const Value& record)
{
	answerLogin(USER_LOGINMETHODTWORESPONSE, em_error, record);
}

// The line is kept alive from here on, unless a listener closes it.
void InteractUser::answerLogin(std::string_view event, const Value& em_error, const Value& record)
{
	startHeartBeat();
	dispatchEvent({event, {{"em_error", em_error}, {"user", record}}});
}

void InteractUser::startHeartBeat()
{
	constexpr double interval = 10;
	stopHeartBeat();
	syncTime = -1;
	heartBeat = scheduler().every(interval, [this] { beat(); });
}

void InteractUser::stopHeartBeat()
{
	scheduler().cancel(std::exchange(heartBeat, {}));
}

void InteractUser::beat()
{
	constexpr int patience = 2;
	if (++syncTime > 0) {
		engine::log("self.syncTime" + std::to_string(syncTime));
	}
	if (syncTime > patience) {
		return DataWarehouse::getInstance().onConnectFail();
	}
	syncStatus().send();
	if (user) {
		updateLife().send();
		updateEnergy().send();
		updateStyleTicket().send();
	}
}

void InteractUser::pushUpdateServerTime(const Value& time)
{
	DataWarehouse::getInstance().timeServer = time.integer();
	TimeManager::getInstance().timeOffset = time.integer() - engine::deviceClock().now();
}

void InteractUser::pushUpdateSigns(const Value& time, const Value& sign)
{
	isSign = true;
	AbsInteractUser::pushUpdateSigns(time, sign);
}
