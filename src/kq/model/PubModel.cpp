/*
 * Reads the design tables from JSON files into one shared store and answers look-ups in it.
 * `designTables` pairs each file with the function that reads it; `load` finds the entry by the
 * file's name, opens a DesignFile and passes both to that function. Simple tables share the
 * template `rows`, while the others have functions of their own that also split rows or build
 * indexes. An invalid row is skipped, but a missing or unreadable file ends the load of its table
 * with a message for the caller.
 */
#include "kq/model/PubModel.h"

#include "kq/dm/AlertDM.h"
#include "kq/dm/BeautyDM.h"
#include "kq/dm/BeautySlimDM.h"
#include "kq/dm/CimeliaDM.h"
#include "kq/dm/CityKingRewardsDM.h"
#include "kq/dm/CopyDM.h"
#include "kq/dm/CreatureTipsDM.h"
#include "kq/dm/CurrencyDM.h"
#include "kq/dm/DailyMissionDM.h"
#include "kq/dm/DailyValueRewardDM.h"
#include "kq/dm/DropDM.h"
#include "kq/dm/ElfCopyDM.h"
#include "kq/dm/EquipAdvanceDM.h"
#include "kq/dm/EquipDM.h"
#include "kq/dm/EquipStonesDM.h"
#include "kq/dm/FirstChargePackDM.h"
#include "kq/dm/ForeNoticeDM.h"
#include "kq/dm/FunctionDescDM.h"
#include "kq/dm/GroupsDM.h"
#include "kq/dm/GuideDM.h"
#include "kq/dm/GuildShopsDM.h"
#include "kq/dm/GuildSkillDM.h"
#include "kq/dm/HeroDM.h"
#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/HeroFightDM.h"
#include "kq/dm/HeroStyleDM.h"
#include "kq/dm/LevelDM.h"
#include "kq/dm/MissionsDM.h"
#include "kq/dm/MonthSignDM.h"
#include "kq/dm/MorphShopDM.h"
#include "kq/dm/NpcDM.h"
#include "kq/dm/PropDM.h"
#include "kq/dm/PropFromDM.h"
#include "kq/dm/ProtossDM.h"
#include "kq/dm/RankInfoDM.h"
#include "kq/dm/ReadRows.h"
#include "kq/dm/RelationsDM.h"
#include "kq/dm/RewardPacksDM.h"
#include "kq/dm/RoleLevelExpDM.h"
#include "kq/dm/SeigeLevelDM.h"
#include "kq/dm/SkillDM.h"
#include "kq/dm/SlotsBlessDM.h"
#include "kq/dm/StyleDM.h"
#include "kq/dm/StyleRelationDM.h"
#include "kq/dm/TipDM.h"
#include "kq/dm/TreasureBoxDM.h"
#include "kq/dm/VipDM.h"
#include "kq/dm/WearDM.h"
#include "kq/vo/ShopItemVO.h"
#include "vtk/packed/Purchases.h"

#include "host/ZKGameDataCache.h"

#include "engine/Json.h"

#include <algorithm>

namespace {

// Holds the text of one design file and parses it anew for each `read`, so several lists can be
// taken from the same file. Mistakes that concern the whole file are thrown as DesignMistake,
// which `PubModel::load` turns into its result.
class DesignFile {
public:
	explicit DesignFile(const std::string& name)
	{
		auto content = ZKGameDataCache::getInstance().getStringFromFile(name);
		if (!content) {
			throw DesignMistake("", "is missing");
		}
		text = std::move(*content);
	}

	// Calls the function for each row below `root`, with its position from 1. Logs and skips invalid rows.
	void read(const char* root, const std::function<void(const engine::Value& row, int position)>& take) const
	{
		// Counts invalid rows too, so the others keep their numbers: if the second of three rows
		// is skipped, the remaining ones are still 1 and 3.
		int position = 0;
		const engine::Value rest = json(root, [&](const engine::Value& row) {
			const DesignPlace place(root, ++position);
			tryToRead([&] {
				checkObject(row);
				take(row, position);
			});
		});
		readList(rest, root);
	}

	// Fills a table with one object per row, numbered by the column `key` or, without one, by
	// position. The table is emptied first, so a second load leaves no old rows behind. If the
	// file then proves unreadable, the old content is gone as well.
	template <class Row>
	void read(const char* root, Rows<Row>& table, const char* key = nullptr) const
	{
		table = Rows<Row>::none();
		read(root, [&](const engine::Value& row, int position) { addRow(table, row, position, key); });
	}

	// Returns the content except for the rows below `root`, which are passed to `takeRow`.
	engine::Value json(const char* root = "", const engine::ItemTaker& takeRow = nullptr) const
	{
		// The parser reports by return value and message; from here on the mistake travels as an
		// exception.
		std::string mistake;
		auto read = engine::readJson(text, &mistake, root, takeRow);
		if (!read) {
			throw DesignMistake("", mistake);
		}
		return std::move(*read);
	}

private:
	std::string text;
};

// Describes how one file gets into the store. `read` receives its own entry, so that one function
// can serve several files with different roots and keys.
struct Table {
	const char* file;
	const char* root;
	const char* key; // The column with the number of a row. Null: rows are numbered by position.
	void (*read)(PubModel& store, const DesignFile& file, const Table& table);
};

// Turns a member of the store into a reading function at compile time: `rows<&PubModel::heroes>`
// has the signature that Table::read needs and fills `heroes`.
template <auto rowsOfStore>
void rows(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.*rowsOfStore, table.key);
}

// Files one row under the number of each piece of equipment that it lists. A row with the
// `equip_ids` 11 and 12 is found under both numbers, and both lead to the same object.
void equipAdvances(PubModel& store, const DesignFile& file, const Table& table)
{
	store.equipAdvances = Rows<EquipAdvanceDM>::none();
	file.read(table.root, [&](const engine::Value& row, int) {
		const auto advance = std::make_shared<EquipAdvanceDM>(row);
		for (const engine::Value& id : advance->equip_ids.items()) {
			// Each id is tried on its own, so an invalid one costs only its own entry and not the
			// rest of the row.
			tryToRead([&] { store.equipAdvances.put(checkNumber(id, table.key), advance); });
		}
	});
}

// Loads the chapters and then gathers their stages in `levels`, so that a stage can be found
// without its chapter.
void chapters(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.copys, table.key);
	store.levels = Rows<LevelDM>::none();
	for (const auto& chapter : store.copys) {
		for (const auto& level : chapter->levels) {
			// If two chapters contain the same stage id, the stage of the earlier chapter stays.
			// `getCopyLevel` still finds the later one through its chapter.
			if (!store.levels[level->id]) {
				store.levels.put(level->id, level);
			}
		}
	}
}

// Loads the missions and builds the reverse index from feature to mission.
void missions(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.Missions, table.key);
	store.func2Mission.clear();
	for (const auto& mission : store.Missions) {
		for (const engine::Value& feature : mission->em_function.items()) {
			// A 0 in the list makes no entry. If several missions name a feature, the last one in
			// the table's order wins: with feature 3 in missions 12 and 20, `func2Mission[3]` is
			// 20.
			if (feature != 0) {
				store.func2Mission[feature.integer()] = mission->id;
			}
		}
	}
}

// Fills a map by the text id of its rows, for ids that are no numbers. If an id occurs twice, the
// later row replaces the earlier one.
template <auto placesOfStore>
void places(PubModel& store, const DesignFile& file, const Table& table)
{
	(store.*placesOfStore).clear();
	file.read(table.root, [&](const engine::Value& row, int) {
		const auto places = std::make_shared<PropFromDM>(row);
		(store.*placesOfStore)[places->id] = places;
	});
}

// Splits one file into two tables by `is_show`. Both keep the position in the file as the number,
// so each may have gaps: if only the second of three offers isn't shown, `propshops` has 1 and 3,
// and `propAddshops` has 2.
void propShop(PubModel& store, const DesignFile& file, const Table& table)
{
	store.propshops = Rows<GuildShopsDM>::none();
	store.propAddshops = Rows<GuildShopsDM>::none();
	file.read(table.root, [&](const engine::Value& row, int position) {
		const auto offer = std::make_shared<GuildShopsDM>(row);
		(offer->is_show == 1 ? store.propshops : store.propAddshops).put(position, offer);
	});
}

// Takes the number of rows as the highest level, so the levels in the file have to run from 1
// without gaps.
void roleLevels(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.roleLevelExps, table.key);
	store.ROLE_MAX_LEVEL = store.roleLevelExps.size();
}

// Here the root holds a single pack and not a list of rows. The whole content is parsed, and only
// the rewards of the pack are kept.
void monthCard(PubModel& store, const DesignFile& file, const Table& table)
{
	store.monthCards = readRow<RewardPacksDM>(file.json(), table.root)->rewards;
}

// Takes two lists from one file. Neither has a key, so missions and rewards are both numbered by
// position, which is what `getDailyMissionReward` expects.
void dailyMissions(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.dailymissions);
	file.read("valueRewards", store.valueRewards);
}

// Loads the styles and lists for each hero the relations that contain him. A relation with the
// heroes 5 and 8 is added to the lists of both.
void temple(PubModel& store, const DesignFile& file, const Table& table)
{
	file.read(table.root, store.styles, table.key);
	// The relations are appended, so without this a second load would list them twice.
	store.hero_styles.clear();
	for (const auto& style : store.styles) {
		for (const auto& relation : style->relations) {
			for (const engine::Value& hero : relation->creature_ids.items()) {
				store.hero_styles[hero.integer()].append(relation);
			}
		}
	}
}

// The tables in the order of loading.
constexpr Table designTables[] = {
    {"creature", "creatures", "id", rows<&PubModel::heroes>},
    {"box_firstbuy", "boxes", nullptr, rows<&PubModel::firstBuyBoxes>},
    {"box_gold", "boxes", nullptr, rows<&PubModel::goldBoxes>},
    {"box_qingtong", "boxes", nullptr, rows<&PubModel::qingTongBoxes>},
    {"box_silver", "boxes", nullptr, rows<&PubModel::silverBoxes>},
    {"cimelia", "cimelias", "id", rows<&PubModel::cimelias>},
    {"equip", "equips", "id", rows<&PubModel::Equips>},
    {"equip_advance", "advances", "equip_ids", equipAdvances},
    {"equip_stone", "equip_stones", "id", rows<&PubModel::equipStones>},
    {"elf", "levels", "id", rows<&PubModel::elfCopys>},
    {"first_charge_pack", "first_charge_pack", "id", rows<&PubModel::FirstChargePack>},
    {"guild_skill", "skills", nullptr, rows<&PubModel::GuildSkills>},
    {"guild_shop", "shopItems", nullptr, rows<&PubModel::GuildShops>},
    {"level", "levels", "id", chapters},
    {"level_packs", "level_packs", nullptr, rows<&PubModel::levelpacks>},
    {"mission", "missions", "id", missions},
    {"month_signs", "month_signs", nullptr, rows<&PubModel::MonthSigns>},
    {"npc", "npcs", "id", rows<&PubModel::Npcs>},
    {"online_packs", "online_packs", nullptr, rows<&PubModel::OnlinePacks>},
    {"prop", "props", "em_prop", rows<&PubModel::Props>},
    {"propfroms", "propfroms", nullptr, places<&PubModel::PropFroms>},
    {"prop_shop", "shopItems", nullptr, propShop},
    {"pvp_rankInfos", "rankInfos", nullptr, rows<&PubModel::pvpRankInfos>},
    {"relation", "relations", nullptr, rows<&PubModel::relations>},
    {"group", "groups", nullptr, rows<&PubModel::groups>},
    {"sevendays_packs", "sevendays_packs", nullptr, rows<&PubModel::SevendaysPacks>},
    {"skill", "skills", nullptr, rows<&PubModel::skills>},
    {"guide", "guides", "id", rows<&PubModel::guides>},
    {"month_card_pack", "month_card_pack", nullptr, monthCard},
    {"role_level_exp", "levels", "level", roleLevels},
    {"hero_style", "hero_styles", "id", rows<&PubModel::heroStyles>},
    {"beauty", "beauties", "id", rows<&PubModel::beauties>},
    {"beauty_slim", "beauty_slim", "id", rows<&PubModel::beautySlims>},
    {"tips", "tips", nullptr, rows<&PubModel::tips>},
    {"hero_fights", "levels", "id", rows<&PubModel::hero_fights>},
    {"castle_attack", "levels", "id", rows<&PubModel::castle_attacks>},
    {"castle_defence", "levels", "id", rows<&PubModel::castle_defences>},
    {"enemy_attack", "levels", "id", rows<&PubModel::enemy_attacks>},
    {"siege_levels", "siege_levels", "id", rows<&PubModel::seigeLevels>},
    {"siege_rankInfos", "siege_rankInfos", nullptr, rows<&PubModel::seigeRankInfos>},
    {"func_disc", "func_disc", "em_function", rows<&PubModel::funcDescs>},
    {"style_shop", "shopItems", nullptr, rows<&PubModel::styleshops>},
    {"style", "styles", "id", temple},
    {"style_level", "levels", "id", rows<&PubModel::styleCopys>},
    {"creature_tips", "creature_tips", nullptr, rows<&PubModel::creaturetips>},
    {"wear", "wears", "id", rows<&PubModel::wears>},
    {"pvp_shop", "shopItems", nullptr, rows<&PubModel::pvpShopItems>},
    {"hero_fashion", "fashions", "id", rows<&PubModel::heroFashions>},
    {"daily_missions", "daily_missions", nullptr, dailyMissions},
    {"alerts", "alerts", "em_alertType", rows<&PubModel::alerts>},
    {"itemfroms", "propfroms", nullptr, places<&PubModel::itemfroms>},
    {"porperties", "currencys", "emproperties", rows<&PubModel::Currencys>},
    {"treasureboxes", "treasureboxes", "ID", rows<&PubModel::treasureboxes>},
    {"forenotices", "forenotices", "day", rows<&PubModel::forenotices>},
    {"vip", "vips", "vip_level", rows<&PubModel::vips>},
    {"morph_shop", "items", "sort_id", rows<&PubModel::morphShopItems>},
    {"slots_bless", "slots_bless", nullptr, rows<&PubModel::slotsBless>},
    {"sevendays_fund", "sevendays_fund", nullptr, rows<&PubModel::SevendaysFund>},
    {"imperial_hegemony", "rankInfos", nullptr, rows<&PubModel::cityKingRewards>},
    {"protoss", "protoss", "id", rows<&PubModel::protoss>},
};

} // namespace

PubModel& PubModel::getInstance()
{
	return engine::single<PubModel>();
}

PubModel::PubModel() = default;
PubModel::~PubModel() = default;

std::vector<std::string> PubModel::tables()
{
	std::vector<std::string> files;
	for (const Table& table : designTables) {
		files.emplace_back(table.file);
	}
	return files;
}

// Invalid rows alone don't make a load fail: they are left out, and the result is still "". A name
// that isn't in `designTables` is reported like a damaged file.
std::string PubModel::load(const std::string& file)
{
	const std::string name = "res/datas/" + file + ".json";
	const DesignPlace place(name.c_str());
	try {
		const auto* const table = std::ranges::find(designTables, file, &Table::file);
		if (table == std::end(designTables)) {
			throw DesignMistake("", "is not a design table");
		}
		table->read(*this, DesignFile(name), *table);
	} catch (const DesignMistake& mistake) {
		return mistake.text;
	}
	return "";
}

// Searches with `find`, because `[]` would add an empty entry for an unknown item and isn't
// possible in a const method.
Found<PropFromDM> PubModel::getPropFrom(const std::string& item) const
{
	const auto found = PropFroms.find(item);
	return found == PropFroms.end() ? nullptr : found->second;
}

Found<PropFromDM> PubModel::getItemsFrom(const std::string& item) const
{
	const auto found = itemfroms.find(item);
	return found == itemfroms.end() ? nullptr : found->second;
}

// Looks only among the stages of the given chapter. An unknown chapter gives null, just as an
// unknown stage does.
Found<LevelDM> PubModel::getCopyLevel(const engine::Value& chapter, const engine::Value& id) const
{
	const auto copy = getCopy(chapter);
	return copy ? copy->levels[id] : nullptr;
}

// Skills are numbered by position, so the pair of skill and advance level has to be searched for
// row by row. The first match counts.
Found<SkillDM> PubModel::getSkill(const engine::Value& em_skill, const engine::Value& adv_level) const
{
	const auto found = std::ranges::find_if(
	    skills, [&](const auto& skill) { return skill->emSkill == em_skill && skill->advLevel == adv_level; });
	return found == skills.end() ? nullptr : *found;
}

// With 80 levels, level 85 gives row 80. Before the table is loaded the limit is 0, so it must be
// loaded first.
Found<RoleLevelExpDM> PubModel::getRoleLevelExpByLevel(const engine::Value& level) const
{
	return roleLevelExps[std::min<double>(level.number(), ROLE_MAX_LEVEL)];
}

// `high_rank` is the better and so the smaller number of a bracket. With the brackets 1 to 1, 2 to
// 10 and 11 to 5000, rank 5 gives the second and rank 6000 gives null.
Found<RankInfoDM> PubModel::getPvpRankInfoByRank(int rank) const
{
	constexpr int worstOfAll = 1000000;
	Found<RankInfoDM> found;
	for (const auto& bracket : pvpRankInfos) {
		const int low = bracket->low_rank;
		// Rank 0 accepts each bracket that ends at 1000000 or before. As the loop doesn't stop at
		// a match, the last such bracket is returned, so the rows have to stand from the best rank
		// to the worst.
		if ((bracket->high_rank <= rank && rank <= low) || (rank == 0 && low <= worstOfAll)) {
			found = bracket;
		}
	}
	return found;
}

// Keeps the order of the packed list and doesn't merge entries: an item that is listed twice gives
// two pairs.
std::vector<std::pair<int, int>> PubModel::decodeTimesInfo(const engine::Value& bytes)
{
	std::vector<std::pair<int, int>> times;
	for (const packed::Purchases& purchases : unpack<packed::Purchases>(bytes)) {
		times.emplace_back(purchases.shopItemId, purchases.times);
	}
	return times;
}

// Builds one ShopItemVO from each entry, in the order in which the server lists them.
std::vector<ShopItemVO> PubModel::decodePropInfo(const engine::Value& shopItems)
{
	return {shopItems.items().begin(), shopItems.items().end()};
}
