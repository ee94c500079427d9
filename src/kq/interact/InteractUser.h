#pragma once

#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "vtk/dp/User.h"
#include "vtk/interact/AbsInteractUser.h"

#include <memory>

// The player: the record that the game server keeps of him, and the beat that keeps the line alive.
class InteractUser : public AbsInteractUser {
public:
	static InteractUser& getInstance() { return engine::single<InteractUser>(); }
	InteractUser();

	// None before the first game login.
	std::shared_ptr<User> user;
	// The record of a game login or of a new role.
	void updateUser(const engine::Value& record);

	// A new day to sign for: the next loading ends with the page for it.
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
	// Beats without an answer, less one.
	int syncTime = -1;
};
