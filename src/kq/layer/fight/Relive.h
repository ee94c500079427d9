#pragma once

#include "kq/layer/Layer.h"

#include "host/Fighters.h"

class ZKGameScene;

// After a defeat, the player has ten seconds to pay for fighting on, three times in a fight. Nothing is shown until
// then.
class Relive : public Layer {
public:
	// The lord gets up with these properties. Each blessing raises one of them until the end of the fight.
	Relive(ZKGameScene& fight, RoleRecord lord);

private:
	void hdGameOverLose();
	void open();
	void close();
	void ticker();
	static void giveUp();
	void reqFightRevival(int em_fightRevivalType);
	void revive(int em_fightRevivalType);
	void bless();

	ZKGameScene& fight;
	RoleRecord lord;
	int ReliveTimes = 0;
	int sec = 0;
	engine::Handle countdown;
};
