#pragma once

#include "engine/Widget.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The host application's access to layouts, design files and sounds.
class ZKGameDataCache {
public:
	static ZKGameDataCache& getInstance();

	// Creates the controls of a layout file: "UIStudio/UI/", the layout's name and ".json".
	std::shared_ptr<engine::Widget> widgetFromFile(std::string_view path);
	// Returns the text of a design file: "res/datas/", the table's name and ".json". None if there is no such file.
	std::optional<std::string> getStringFromFile(std::string_view path);

	// An effect comes from the left if `side` is -1, and from the right if it is 1.
	void playEffect(std::string_view name, bool loops, double side = 0);
	void playMusic(std::string_view name);
	void stopMusic();

	// When music is switched on again, the latest requested piece starts.
	void setMusicEnable(bool enabled);
	void setEffectEnable(bool enabled);
	void setOtherRoleVisible(bool visible) { otherRoleVisible = visible; }
	bool isOtherRoleVisible() const { return otherRoleVisible; }

	// The ids of stage scripts that the player has finished, which the host then skips.
	void completeScripts(std::vector<int> ids) { completed = std::move(ids); }
	const std::vector<int>& completedScripts() const { return completed; }

private:
	std::string music;
	bool musicEnabled = true;
	bool effectEnabled = true;
	bool otherRoleVisible = true;
	std::vector<int> completed;
};
