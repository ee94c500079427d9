#pragma once

#include "engine/Scheduler.h"
#include "engine/Single.h"
#include "kq/interact/player/PlayerBeauties.h"
#include "kq/interact/player/PlayerChat.h"
#include "kq/interact/player/PlayerCimelias.h"
#include "kq/interact/player/PlayerClaims.h"
#include "kq/interact/player/PlayerHeroes.h"
#include "kq/interact/player/PlayerItems.h"
#include "kq/interact/player/PlayerProtoss.h"
#include "kq/interact/player/PlayerSkills.h"
#include "kq/interact/player/PlayerStages.h"
#include "kq/interact/player/PlayerStyles.h"
#include "kq/interact/player/PlayerTasks.h"
#include "kq/interact/player/PlayerWears.h"
#include "vtk/interact/AbsInteractUser.h"

// The player as the game server knows them, and the heartbeat of the connection to it.
class InteractUser : public AbsInteractUser,
                     public PlayerBeauties,
                     public PlayerChat,
                     public PlayerCimelias,
                     public PlayerClaims,
                     public PlayerHeroes,
                     public PlayerItems,
                     public PlayerProtoss,
                     public PlayerSkills,
                     public PlayerStages,
                     public PlayerStyles,
                     public PlayerTasks,
                     public PlayerWears {
public:
	static InteractUser& getInstance();
	InteractUser();
	~InteractUser() override;

	// Raised once at the end of a frame in which the player's record or guild membership has changed.
	static constexpr std::string_view RECORD_CHANGED = "InteractUser.RECORD_CHANGED";
	static constexpr std::string_view CHAT_READ = "InteractUser.CHAT_READ";

	// Takes the record from the reply to a game login or to the creation of a role.
	void updateUser(const engine::Value& record);
	// Makes RECORD_CHANGED follow.
	void announceChange();

	// The player can sign in for a new day. The city then opens the page for it.
	bool isSign = false;
	// The lord has reached a new level, which the city has not celebrated yet.
	bool isRoleLevelUp = false;

	// The player has opened or closed the chat, so all messages count as read.
	void resetChatTip();

	void stopHeartBeat();

	void loginResponse(const engine::Value& em_error, const engine::Value& record) override;
	void loginMethodTwoResponse(const engine::Value& em_error, const engine::Value& record) override;
	// Raises the event before the message is in the logs.
	void pushChatMessage(const engine::Value& chatVO) override;
	void pushUpdateItemByPackIndex(const engine::Value& item_index, const engine::Value& item) override;
	void pushUpdateLevel(const engine::Value& level) override;
	void pushUpdateServerTime(const engine::Value& time) override;
	void pushUpdateSigns(const engine::Value& time, const engine::Value& sign) override;

protected:
	// Updates the player's record before the push raises its event.
	void receivePush(std::string_view push, const engine::Value& values, Event event) override;

private:
	bool store(std::string_view push, const engine::Value& values);
	void startHeartBeat();
	void beat();
	void answerLogin(std::string_view event, const engine::Value& em_error, const engine::Value& record);

	bool hasChanged = false;
	engine::Handle heartBeat;
	// Number of unanswered heartbeats minus one; -1 after a reply.
	int syncTime = -1;
};
