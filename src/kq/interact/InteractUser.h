#pragma once

#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "vtk/dp/User.h"
#include "vtk/interact/AbsInteractUser.h"

#include <memory>

// The player as the game server knows them, and the heartbeat of the connection to it.
class InteractUser : public AbsInteractUser {
public:
	static InteractUser& getInstance() { return engine::single<InteractUser>(); }
	InteractUser();

	// Null before the first game login.
	std::shared_ptr<User> user;
	// Takes the record from the reply to a game login or to the creation of a role.
	void updateUser(const engine::Value& record);

	// The player can sign in for a new day. The city then opens the page for it.
	bool isSign = false;

	void stopHeartBeat();

	void loginResponse(const engine::Value& em_error, const engine::Value& record) override;
	void loginMethodTwoResponse(const engine::Value& em_error, const engine::Value& record) override;
	void pushUpdateServerTime(const engine::Value& time) override;
	void pushUpdateSigns(const engine::Value& time, const engine::Value& sign) override;

private:
	void startHeartBeat();
	void beat();
	void answerLogin(std::string_view event, const engine::Value& em_error, const engine::Value& record);

	engine::Handle heartBeat;
	// Number of unanswered heartbeats minus one; -1 after a reply.
	int syncTime = -1;
};
