#include "practice/answers/Elves.h"

#include "kq/dm/ElfCopyDM.h"
#include "kq/model/PubModel.h"
#include "practice/Judge.h"
#include "practice/Server.h"
#include "vtk/em/EMProperties.h"
#include "vtk/pub/PubDesign.h"
#include "vtk/pub/PubDesignGlobal.h"

#include <algorithm>
#include <cstdint>
#include <set>
#include <vector>

using engine::Value;

// Elves are heroes whom lords meet while they search an area. Whoever wins their fight may open their chests.
namespace practice {

namespace {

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
		constexpr std::size_t most = 100;
		if (met.size() >= most) {
			met.erase(met.begin());
		}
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
	const FightResult result{.pickedUp = pack(player.fight.drops)};
	return endVictory(player, won, {"logActivityElfBoss", {}}, result, [&player]() -> Reply {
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
	    player.trade({{.em_properties = EMProperties::MONEY, .count = PubDesignGlobal::ELF_OPEN_CHEST_MONEY}}, drops);
	if (!refusal) {
		elf->opened.insert(chest);
	}
	return refusal;
}

const Feature elves([](Answers& answer) {
	answer("loadElfInfos", loadElves);
	answer("startActivityElfBoss", challengeElf);
	answer("logActivityElfBoss", defeatElf);
	answer("openActivityElfBossBoxReward", openElfChest);
	answer.eachDay([](Player& player) {
		std::erase_if(player.of<Elves>().met, [&](const Elf& elf) { return elf.leaves <= player.server.now(); });
	});
});

} // namespace

Value meetElf(Player& player, int kind)
{
	return recordOf(player, player.of<Elves>().add(player, kind));
}

} // namespace practice
