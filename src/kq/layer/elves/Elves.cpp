/*
 * Gathers what the elf screens have in common: finding the hero behind an elf, starting the fight
 * and making a sample record. Both the hero and the fight are reached through the elf's level id,
 * which leads to a row of design data. If that row is missing, the hero is null and a challenge
 * ends without a request.
 */
#include "kq/layer/elves/Elves.h"

#include "kq/dm/ElfCopyDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/interact/InteractActivity.h"
#include "kq/interact/InteractUser.h"
#include "kq/layer/AskFor.h"
#include "kq/model/PubModel.h"
#include "kq/scene/SceneManager.h"
#include "kq/vo/ElfInfoVO.h"

#include <algorithm>
#include <string>

using engine::Value;

namespace {

// Each elf has ten fights: one for lords below level 20, and one more for every ten levels up to 100.
std::string fightFor(const ElfCopyDM& row)
{
	constexpr int levelsPerFight = 10;
	constexpr int last = 9;
	const int level = InteractUser::getInstance().record().level;
	// Level 35 gives 35 / 10 - 1 = 2, so the suffix is "_2". Level 19 gives 0 and no suffix, level
	// 5 gives -1, which is raised to 0, and level 120 gives 11, which is lowered to 9.
	const int harder = std::clamp(level / levelsPerFight - 1, 0, last);
	return row.stage_levels[1].text() + (harder > 0 ? "_" + std::to_string(harder) : "");
}

} // namespace

Found<HeroDM> heroOf(const ElfInfoVO& elf)
{
	const auto row = PubModel::getInstance().getElfCopy(elf.elf_level_id);
	return row ? PubModel::getInstance().getHero(row->boss_id) : nullptr;
}

void challenge(engine::Node& screen, const ElfInfoVO& elf)
{
	const auto row = PubModel::getInstance().getElfCopy(elf.elf_level_id);
	if (!row) {
		return;
	}
	// The fight is picked only when the server has agreed, from the lord's level at that moment.
	const auto fight = [row](const Event&) {
		SceneManager::relpaceScene("SceneSpriteFight", Value::list({fightFor(*row)}));
	};
	askFor(screen, InteractActivity::getInstance().startActivityElfBoss(elf.id),
	       {.onSuccess = fight, .refusal = Refusal::Dialog});
}

Value exampleElf()
{
	constexpr int id = 1;
	constexpr int hour = 3600;
	const auto row = PubModel::getInstance().getElfCopy(id);
	return Value::record({{"id", id},
	                      {"elf_level_id", id},
	                      {"level", 20},
	                      {"win", true},
	                      {"time", Utils::getServerTime() + hour},
	                      {"drops", pack(Rewards::decode(row->drops))}});
}
