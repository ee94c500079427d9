#include "kq/interact/InteractUser.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"

namespace {

// The entry to everything about guilds: the player's own guild, or for a player without one the list of all guilds. It
// closes with the screen that it shows.
class GuildLayer : public Layer {
public:
	// Begins with this tab of the player's guild, by default with the first one.
	explicit GuildLayer(int tab)
	{
		const bool hasGuild = InteractUser::getInstance().record().guild_id > 0;
		addChild(hasGuild ? createScreen("GuildMainLayer", tab) : createScreen("GuildApplyLayer"));
	}

private:
	void childrenChanged() override
	{
		if (children().empty()) {
			once(0, [this] { removeFromParent(); });
		}
	}
};

const ScreenEntry<GuildLayer, int> entry("GuildLayer");

} // namespace
