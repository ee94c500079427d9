#pragma once

#include "host/Fighters.h"

#include "engine/Node.h"

#include <memory>
#include <string_view>
#include <vector>

class CreatureFigure;

// What the scene tells everybody who listens to engine::events().
inline constexpr std::string_view ZK_GAME_EVENT_LOADING_PERCENT = "ZK_GAME_EVENT_LOADING_PERCENT";
inline constexpr std::string_view ZK_GAME_EVENT_GAME_QUIT = "ZK_GAME_EVENT_GAME_QUIT";

// The scene in which the city and every fight are simulated and drawn.
class ZKGameScene : public engine::Scene {
public:
	// A lord who has been added.
	struct Role {
		RoleRecord record;
		std::vector<FighterRecord> partners;
		std::weak_ptr<CreatureFigure> figure;
	};

	static std::shared_ptr<ZKGameScene> create();

	// Stop and start the simulation; child nodes go on. Starting twice is harmless.
	void sceneUnscheduleUpdateWithPriority() { simulates = false; }
	void sceneScheduleUpdateWithPriority(int priority);
	bool isSimulating() const { return simulates; }

	Role& addRole(const RoleRecord& role, bool isPlayer);
	void addPartner(const FighterRecord& partner, Role& role);
	// Of another player who is shown; unknown ids change nothing.
	void updateRole(int id, std::string_view skeleton);
	void updateBeauty(int id, std::string_view skeleton);

	// Marks who speaks.
	static constexpr int lord = 0;
	void selectNpc(int id);
	void selectRole();
	int speaker() const { return speaking; }

	const std::vector<int>& getScriptIds() const { return scripts; }
	int getLoadingPercent() const { return loadingPercent; }
	void setLoadingPercent(int percent);

	const std::vector<std::unique_ptr<Role>>& roles() const { return all; }

	void draw(engine::Canvas& canvas) const override;

private:
	// All scenes share their listeners, so one that leaves says nothing more.
	void raise(std::string_view event) const;
	Role* roleById(int id) const;

	std::vector<std::unique_ptr<Role>> all;
	std::vector<int> scripts;
	int loadingPercent = 0;
	int speaking = lord;
	bool simulates = true;
};
