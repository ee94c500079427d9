/*
 * Opens three inherited fields to other code: the getters return references to the stored values,
 * so a later set shows through them, and the setters replace the whole value.
 */
#pragma once

#include "vtk/dp/Reward.h"

// A mail of the reward mailbox.
class SystemRewardVO : public Reward {
public:
	using Reward::Reward;

	const engine::Value& getServerId() const { return server_id; }
	void setServerId(engine::Value to) { server_id = std::move(to); }

	const engine::Value& getUserId() const { return user_id; }
	void setUserId(engine::Value to) { user_id = std::move(to); }

	const engine::Value& getEmReward() const { return em_reward; }
	void setEmReward(engine::Value to) { em_reward = std::move(to); }
};
