/*
 * Divides the rewards of a search into two groups: a few kinds appear as numbers at fixed places,
 * and the rest as a row of icons. The table of counters decides which group a kind belongs to. The
 * constructor does all the work, first with the rewards and then with the creature that tip_id
 * names, and nothing changes afterwards until a tap removes the layer.
 */
#include "kq/component/frame/Unit.h"
#include "kq/component/item/ItemDrop.h"
#include "kq/dm/CreatureTipsDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/layer/Layer.h"
#include "kq/layer/Screens.h"
#include "kq/model/AnimationManager.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMProperties.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Random.h"

#include <algorithm>
#include <iterator>
#include <vector>

using engine::Value;

namespace {

// What a search has found, and somebody whom the lord has met on the way. It closes at the next tap.
class SearchResultLayer : public Layer {
public:
	SearchResultLayer(const Value& rewards, bool isDouble, int tip_id);

private:
	void showRewards(const std::vector<ItemVO>& items);
	void showCreature(const CreatureTipsDM& creature);
};

// Kinds that are shown as numbers. All others have icons.
struct Counter {
	int em_properties;
	const char* icon;
	const char* number;
};
// Both halves of showRewards() read this table. A new row therefore gives a kind its number and
// takes it out of the icons at the same time; the layout must have both of the row's controls.
constexpr Counter counters[] = {
    {EMProperties::EXP, "IconExp", "T_Text_EXPNumber"},
    {EMProperties::COIN, "IconMoney", "T_Text_MoneyNumber"},
    {EMProperties::HERO_SOUL, "IconSoul", "T_Text_SoulNumber"},
};

SearchResultLayer::SearchResultLayer(const Value& rewards, bool isDouble, int tip_id)
{
	addLayout("EnchantressAppear");
	AnimationManager::moveUp(control("Panel_Animation_Flower"));
	control("TextDouble").setVisible(isDouble);
	control("BloodBG").setVisible(isDouble);
	showRewards(Rewards::decode(rewards));

	const auto& creatures = PubModel::getInstance().getAllCreatureTips();
	// If no creature has this id, the rewards stand alone.
	if (const auto creature = creatures[tip_id]) {
		showCreature(*creature);
	}
	onRelease("Panel_Shade", ClickSound::None, [this] { removeFromParent(); });
}

void SearchResultLayer::showRewards(const std::vector<ItemVO>& items)
{
	for (const Counter& counter : counters) {
		// Searches from the end, so the last entry of a kind counts and entries are not added up:
		// coins of 50 followed by coins of 80 show 80. A kind that was not found hides its icon
		// and its number.
		const auto item =
		    std::ranges::find(items.rbegin(), items.rend(), counter.em_properties, &ItemVO::em_properties);
		const bool isFound = item != items.rend();
		control(counter.icon).setVisible(isFound);
		control(counter.number).setVisible(isFound);
		control(counter.number).setText(isFound ? std::to_string(item->count) : "");
	}
	std::vector<ItemVO> others;
	// Keeps what has no row in counters, in the order of the rewards, so nothing is shown twice or
	// left out.
	std::ranges::copy_if(items, std::back_inserter(others), [](const ItemVO& item) {
		return std::ranges::find(counters, item.em_properties, &Counter::em_properties) == std::end(counters);
	});
	showItems(control("T_Panel_Icon"), others, {.canclick = false});
}

void SearchResultLayer::showCreature(const CreatureTipsDM& creature)
{
	control("T_HeroName").setText(creature.creature_name);
	// The tips count from 1, so with three of them the dice choose from 1 to 3. A creature without
	// tips skips this, as there would be no number to choose.
	if (const std::size_t count = creature.tips.size()) {
		control("Text_Conversation").setText(creature.tips[engine::dice().whole(1, count)]["tip"].text());
	}
	// The figure is found through the hero with the creature's id. Without such a hero, name and
	// words appear alone.
	if (const auto hero = PubModel::getInstance().getHero(creature.creature_id)) {
		Unit::showIn(control("T_Panel_Enchantress"), ZKCreatureDisplayAPI::createWithName(hero->skeleton));
	}
}

// The example rewards are given as a function, so the model need not be asked while this constant
// is being set up.
const ScreenEntry<SearchResultLayer, Value, bool, int> entry(
    "SearchResultLayer", [] { return pack(Rewards::decode(PubModel::getInstance().getLevel(1)->drops)); }, true, 1);

} // namespace
