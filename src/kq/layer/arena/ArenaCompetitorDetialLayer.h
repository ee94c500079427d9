#pragma once

#include "kq/component/frame/Tabs.h"
#include "kq/dm/LevelEquipDM.h"
#include "kq/dm/WashedWearDM.h"
#include "kq/layer/Layer.h"

#include <map>
#include <vector>

// A lord of the ladder: his figure, what he wears, and the main heroes of his team. Above another screen it has a shade
// and a button that closes it. The list of the best lords has one beside it, which it fills again for each of them.
class ArenaCompetitorDetialLayer : public Layer {
public:
	// Whom the panel shows.
	static constexpr int Competitor = 0;
	static constexpr int Player = 1;

	ArenaCompetitorDetialLayer(int kind, const engine::Value& record, bool isShaded);

	// Shows a competitor from his record (PVPRank), or the player himself, who needs none. Without a shade, everything
	// stands at the left of the window's middle.
	void setCompetitorDetial(int kind, const engine::Value& record, bool isShaded);

private:
	void showSlots();

	std::map<int, WearPtr> wears;
	std::vector<EquipPtr> equips;
	int ownerLevel = 0;
	Tabs contents;
};
