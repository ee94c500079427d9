#pragma once

#include "engine/Widget.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Layouts, design files and sounds, as the host application hands them out.
class ZKGameDataCache {
public:
	static ZKGameDataCache& getInstance();

	// A new tree, attached to nothing. The path is "UIStudio/UI/", the layout's name and ".json".
	std::shared_ptr<engine::Widget> widgetFromFile(std::string_view path);
	// The whole text of a file; none when there is none.
	std::optional<std::string> getStringFromFile(std::string_view path);
	// Brings everything below the node into its drawing order now instead of with the next picture.
	void sortAllChildrenRecursive(const engine::Node& node);

	// Before a scene of that type is made. Every type is 960 by 640.
	void resolutionByStageType(int stageType);

	void playEffect(std::string_view name, bool loops);
	void playMusic(std::string_view name);
	void stopMusic();

	// What is switched off is silent; music that was asked for meanwhile is heard once it is on again.
	void setMusicEnable(bool enabled);
	void setEffectEnable(bool enabled);
	void setOtherRoleVisible(bool visible) { otherRoleVisible = visible; }
	bool isOtherRoleVisible() const { return otherRoleVisible; }

	// Stage scripts that the player has been through and the host leaves out.
	void completeScripts(std::vector<int> ids) { completed = std::move(ids); }
	const std::vector<int>& completedScripts() const { return completed; }

private:
	std::string music;
	bool musicEnabled = true;
	bool effectEnabled = true;
	bool otherRoleVisible = true;
	std::vector<int> completed;
};
