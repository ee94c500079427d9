#include "kq/interact/InteractUser.h"

#include "kq/model/ConnectModel.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/TimeManager.h"
#include "vtk/constant/SocketType.h"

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

// The line is kept alive from here on, unless a listener has just closed it.
void InteractUser::answerLogin(std::string_view event, const Value& em_error, const Value& record)
{
	keepsSilent = false;
	dispatchEvent({event, {{"em_error", em_error}, {"user", record}}});
	if (!keepsSilent) {
		startHeartBeat();
	}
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
	keepsSilent = true;
	scheduler().cancel(std::exchange(heartBeat, {}));
}

void InteractUser::beat()
{
	constexpr int patience = 2;
	if (++syncTime > patience) {
		ConnectModel::getInstance().destroyConnect(SOCKETTYPE_APP);
		syncTime = -1;
		DataWarehouse::getInstance().onConnectFail();
		return;
	}
	if (syncTime > 0) {
		engine::log("self.syncTime" + std::to_string(syncTime));
	}
	syncStatus();
	if (user) {
		updateLife();
		updateEnergy();
		updateStyleTicket();
	}
}

void InteractUser::pushUpdateServerTime(const Value& time)
{
	DataWarehouse& hub = DataWarehouse::getInstance();
	hub.timeServer = time.integer();
	hub.timeOffset = hub.timeServer - engine::deviceClock().now();
	TimeManager::getInstance().timeOffset = hub.timeOffset;
}
