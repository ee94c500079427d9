#pragma once

class ZKGameScene;

// Stage scripts, such as story scenes, are played only once for each player. The game server remembers which ones the
// player has seen.
class ScriptManager {
public:
	// Reports the scripts of a fight to the server as soon as one of them has been played to its end.
	static void regist(const ZKGameScene& fight);
	// Tells the host which scripts it has to skip.
	static void completeScripts();
};
