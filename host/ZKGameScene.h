#pragma once

#include "host/Fighters.h"

#include "engine/Node.h"

#include <memory>
#include <string_view>
#include <vector>

class CreatureFigure;

// Events that the scene raises through engine::events().
inline constexpr std::string_view ZK_GAME_EVENT_LOADING_PERCENT = "ZK_GAME_EVENT_LOADING_PERCENT";
inline constexpr std::string_view ZK_GAME_EVENT_GAME_QUIT = "ZK_GAME_EVENT_GAME_QUIT";
// A script of the stage has been played to its end.
inline constexpr std::string_view ZK_GAME_EVENT_COMPLETE_SCRIPT = "ZK_GAME_EVENT_COMPLETE_SCRIPT";

// The scene that simulates and draws the fights.
class ZKGameScene : public engine::Scene {
public:
	// A lord in the scene, with the heroes at his side.
	struct Role {
		RoleRecord record;
		std::vector<FighterRecord> partners;
		std::weak_ptr<CreatureFigure> figure;
	};

	static std::shared_ptr<ZKGameScene> create();

	// Stop and start the simulation. Child nodes are not affected.
	void sceneUnscheduleUpdateWithPriority() { simulates = false; }
	void sceneScheduleUpdateWithPriority(int priority);
	bool isSimulating() const { return simulates; }

	Role& addRole(const RoleRecord& role, bool isPlayer);
	void addPartner(const FighterRecord& partner, Role& role);

	// The scripts of the stage, such as story scenes.
	const std::vector<int>& getScriptIds() const { return scripts; }
	void setScriptIds(std::vector<int> ids) { scripts = std::move(ids); }
	int getLoadingPercent() const { return loadingPercent; }
	void setLoadingPercent(int percent);

	const std::vector<std::unique_ptr<Role>>& roles() const { return all; }

	void draw(engine::Canvas& canvas) const override;

private:
	// Does nothing once the scene leaves: the listeners may already belong to the next one.
	void raise(std::string_view event) const;

	std::vector<std::unique_ptr<Role>> all;
	std::vector<int> scripts;
	int loadingPercent = 0;
	bool simulates = true;
};
