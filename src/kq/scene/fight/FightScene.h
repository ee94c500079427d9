#pragma once

#include "kq/layer/Screens.h"
#include "kq/scene/Scene.h"

#include "host/ZKEnum.h"
#include "host/ZKGameScene.h"

#include <functional>
#include <string>

// A fight, from the loading overlay to the way back into the city. The host's scene simulates and draws it. Each kind
// of fight is a class that says where it takes place, who fights, and what follows each end.
class FightScene : public ZKGameScene, public SceneHooks {
protected:
	struct Kind {
		int stageType = ZK_STAGE_TYPE_FIGHT;
		// The kind of fight (EMBeforeFight) by which the city knows what to open afterwards. 0 changes nothing.
		int em_beforeFight = 0;
		// Whether the server records the player's fight value before the fight and after a victory, and the story
		// scenes that he has seen.
		bool isLogged = true;
		// Whether a player who quits comes into the city. Other kinds have a way of their own, or can't be left.
		bool quitsToCity = true;
	};

	// The levels are the names in `stage_levels` of a design row.
	FightScene(const Kind& kind, const engine::Value& levels);

	// Called while the scene loads. By default, the player fights with his heroes.
	virtual void addFighters();

	virtual void onWin() {}
	// By default, shows the defeat.
	virtual void onLose();
	virtual void onTimeUp() { onLose(); }
	void showVictory(const engine::Value& rewards);

	// Sends the result until the server has answered it, so that a lost connection costs the player nothing. He is told
	// of a refusal and then returns to the city.
	void report(Request result, std::function<void(const Event& reply)> onSuccess);
	// The same for results without a reply.
	void tell(const Request& result);
	void logAfterFight();

	// The player's side.
	static Role player();
	// The hit points that the player's lord has left, as a share of those with which he has entered the fight.
	double hpShare() const;
	// The spirit accompanies the lord if the player has one.
	void addSpirit();

private:
	void enterStage(const engine::Value& levels);
	void logBeforeFight();

	// Identifies the fight in the server's records. Empty if it isn't logged.
	std::string code;
	double fullHp = 0;
};
