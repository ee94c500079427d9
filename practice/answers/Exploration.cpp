#include "practice/answers/Exploration.h"

#include "kq/dm/AreaDM.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/CreatureTipsDM.h"
#include "kq/dm/DropItem.h"
#include "kq/dm/ElfCopyDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/model/PubModel.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMDailyMission.h"
#include "vtk/em/EMProp.h"
#include "vtk/em/EMProperties.h"
#include "vtk/packed/Stage.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <vector>

using engine::Value;

namespace practice {

namespace {

using Design = PubDesignGlobal;

// A gift for one of the beauties. Half of them suit those who have joined the player already.
packed::Item gift(const Player& player, engine::Random& dice)
{
	const auto& all = player.design().getAllBeauties();
	std::vector<Found<BeautyDM>> pleased(all.begin(), all.end());
	if (dice.real() < 0.5) {
		const auto isStrange = [&player](const auto& row) {
			const auto own = std::ranges::find(player.beauty, row->id, &packed::Beauty::id);
			return own == player.beauty.end() || !own->called;
		};
		if (!std::ranges::all_of(pleased, isStrange)) {
			std::erase_if(pleased, isStrange);
		}
	}
	return prop(pleased[dice.whole(0, std::ssize(pleased) - 1)]->gift, 2 * player.level);
}

packed::Item breakthroughStones()
{
	return prop(EMProp::BEAUTY_BREAK_NVWASHI, 2);
}

// A fragment of the next beauty whom the player can win, or stones once he has enough for all of them.
packed::Item beautyFragment(const Player& player)
{
	const auto isMissing = [&player](const Found<BeautyDM>& row) {
		const auto own = std::ranges::find(player.beauty, row->id, &packed::Beauty::id);
		const Goods price = goodsOf(row->callDrops);
		const auto needed = std::ranges::find(price, EMProperties::BEAUTY_FRAGMENT, &packed::Item::em_properties);
		return own == player.beauty.end() || (!own->called && needed != price.end() && own->fragments < needed->count);
	};
	Found<BeautyDM> next;
	for (const auto& row : player.design().getAllBeauties()) {
		if (isMissing(row) && (!next || row->sort_id < next->sort_id)) {
			next = row;
		}
	}
	return next ? packed::Item{.em_properties = EMProperties::BEAUTY_FRAGMENT, .id = next->id, .count = 1}
	            : breakthroughStones();
}

// What equipment of the player's chapter is advanced with.
packed::Item material(const Player& player, engine::Random& dice)
{
	constexpr int chaptersPerKind = 4;
	constexpr int kinds = 4;
	const int kind = std::clamp((player.copyId - 1) / chaptersPerKind, 0, kinds - 1);
	const int first = dice.real() < 0.5 ? EMProp::EQUIP_BREAK_HEISHI : EMProp::EQUIP_BREAK_SHOUPI;
	return prop(first + kind, 3);
}

// Pays the energy for a search, whose findings are doubled during an activity.
Reply search(Player& player, Goods found)
{
	for (packed::Item& item : found) {
		item.count *= isRunning(player.server, EMActivity::SEARCH_DOUBLE_REWARD) ? 2 : 1;
	}
	Reply reply = player.give(found, {{.em_properties = EMProperties::ENERGY, .count = Design::SEARCH_ENERGY_COST}});
	if (!reply.code) {
		player.count(EMDailyMission::EXPLORE);
	}
	return reply;
}

Reply doSearch(Player& player)
{
	engine::Random& dice = player.server.dice;
	Goods found = findings(player);
	const bool isDouble = dice.real() < PubDesign::SEARCH_REWARD_DOUBLE_RATE;
	for (packed::Item& item : found) {
		item.count *= isDouble ? 2 : 1;
	}
	Reply reply = search(player, std::move(found));
	reply.values.set("tip_id", dice.whole(1, player.design().getAllCreatureTips().size()));
	reply.values.set("isDouble", isDouble);
	return reply;
}

// Elves: heroes whom lords meet while they search an area. Whoever wins their fight may open their chests.

struct Elf {
	int id = 0;
	int kind = 0; // the row of the design table
	int level = 0;
	std::int64_t leaves = 0;
	bool won = false;
	std::set<int> opened; // the numbers of his chests
};

struct Elves {
	std::vector<Elf> met;
	int last = 0;
	// Whose fight was begun last.
	int challenged = 0;

	// Players who can do something on every screen have met some already, and defeated one.
	void begin(Player& player)
	{
		const Account* const account = player.server.accounts().find(player.account);
		if (account && account->isBusy()) {
			add(player, 1).won = true;
			add(player, 2);
			add(player, 3);
		}
	}

	Elf& add(const Player& player, int kind)
	{
		met.push_back({.id = ++last,
		               .kind = kind,
		               .level = player.level,
		               .leaves = player.server.now() + PubDesign::SEARCH_ELF_EXIST_TIME});
		return met.back();
	}

	// Null for elves whom the player hasn't met or who have left.
	Elf* find(int id, std::int64_t now)
	{
		const auto found = std::ranges::find(met, id, &Elf::id);
		return found != met.end() && found->leaves > now ? &*found : nullptr;
	}
};

Value recordOf(const Player& player, const Elf& elf)
{
	Value opened = Value::list();
	for (const int chest : elf.opened) {
		opened.append(chest);
	}
	return Value::record({{"id", elf.id},
	                      {"server_id", player.server_id},
	                      {"user_id", player.id},
	                      {"level", elf.level},
	                      {"elf_level_id", elf.kind},
	                      {"win", elf.won},
	                      {"time", elf.leaves},
	                      {"drops", pack(goodsOf(player.design().getElfCopy(elf.kind)->drops))},
	                      {"opened", opened}});
}

Reply loadElves(Player& player)
{
	Value elves = Value::list();
	for (const Elf& elf : player.of<Elves>().met) {
		elves.append(recordOf(player, elf));
	}
	return {{"elfInfos", elves}};
}

// Each area has an elf of its own, and drops in place of what lords usually find.
Reply searchArea(Player& player, int chapter)
{
	engine::Random& dice = player.server.dice;
	const auto row = player.design().getCopy(chapter);
	if (!row || std::ranges::count(player.pves, row->levels.lastNumber(), &packed::Stage::id) == 0) {
		return EMError::SEARCH_CANT_DO_PASS_MAX_COPY;
	}
	Reply reply = search(player, rollDrops(row->area->drops, dice));
	if (!reply.code && player.design().getElfCopy(chapter) && dice.real() < PubDesign::SEARCH_ELF_RATE) {
		reply.values.set("elfInfo", recordOf(player, player.of<Elves>().add(player, chapter)));
	}
	return reply;
}

Reply challengeElf(Player& player, int id)
{
	Elves& elves = player.of<Elves>();
	const Elf* const elf = elves.find(id, player.server.now());
	if (!elf || elf->won) {
		return EMError::PARAM_ERROR;
	}
	elves.challenged = id;
	const Goods drops{{.em_properties = EMProperties::COIN, .count = 500 * player.level}};
	return beginFight(player, {"logActivityElfBoss", {}}, {}, drops).code;
}

// The elf stays for a while, so that the lord has time for the chests.
Reply defeatElf(Player& player, bool won)
{
	if (!won) {
		return EMError::PARAM_ERROR;
	}
	return endFight(player, {"logActivityElfBoss", {}}, {.pickedUp = pack(player.fight.drops)}, [&player]() -> Reply {
		Elves& elves = player.of<Elves>();
		const auto elf = std::ranges::find(elves.met, elves.challenged, &Elf::id);
		if (elf != elves.met.end()) {
			elf->won = true;
			elf->leaves = player.server.now() + PubDesign::SEARCH_ELF_EXIST_TIME;
		}
		return {};
	});
}

// Every chest holds all of the elf's drops, and there are as many chests as drops.
Reply openElfChest(Player& player, int id, int chest)
{
	constexpr int most = 5;
	Elf* const elf = player.of<Elves>().find(id, player.server.now());
	if (!elf || !elf->won) {
		return EMError::PARAM_ERROR;
	}
	const Goods drops = goodsOf(player.design().getElfCopy(elf->kind)->drops);
	if (chest < 1 || chest > std::min<int>(most, std::ssize(drops))) {
		return EMError::INDEX_OUT_OF_RANGE;
	}
	if (elf->opened.contains(chest)) {
		return EMError::REWARD_ALREADY_ACCEPT;
	}
	const int refusal =
	    player.trade({{.em_properties = EMProperties::MONEY, .count = Design::ELF_OPEN_CHEST_MONEY}}, drops);
	if (!refusal) {
		elf->opened.insert(chest);
	}
	return refusal;
}

const Feature exploration([](Answers& answer) {
	answer("doSearch", doSearch);
	answer("doSearchArea", searchArea);
	answer("loadElfInfos", loadElves);
	answer("startActivityElfBoss", challengeElf);
	answer("logActivityElfBoss", defeatElf);
	answer("openActivityElfBossBoxReward", openElfChest);
	answer.eachDay([](Player& player) {
		std::erase_if(player.of<Elves>().met, [&](const Elf& elf) { return elf.leaves <= player.server.now(); });
	});
});

} // namespace

Goods findings(Player& player)
{
	engine::Random& dice = player.server.dice;
	const packed::Item coin{.em_properties = EMProperties::COIN, .count = 50 * player.level};
	const auto percent = dice.whole(1, 100);
	const packed::Item thing = percent <= 45   ? gift(player, dice)
	                           : percent <= 65 ? breakthroughStones()
	                           : percent <= 85 ? beautyFragment(player)
	                           : percent <= 95
	                               ? material(player, dice)
	                               : packed::Item{.em_properties = EMProperties::CIMELIA_FRAGMENT, .count = 1};
	return {coin, thing};
}

} // namespace practice
