#pragma once

#include "kq/dm/Rows.h"

#include "engine/Single.h"

#include <map>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

// The design data of the game, from heroes to shop prices.
//
// The tables are loaded at the start and don't change afterwards. Rows are numbered by an id, or by their position in
// the file, from 1. Look-ups return nothing if there is no such row.
//
// Screens call the functions; the tables themselves are for what no function offers, and for tests that change them.
class PubModel {
public:
	static PubModel& getInstance();
	// Defined in the source file, where the rows are known. This saves time in all files that use the tables.
	PubModel();
	PubModel(const PubModel&) = delete;
	PubModel& operator=(const PubModel&) = delete;
	~PubModel();

	// The names of all tables, in the order of loading.
	static std::vector<std::string> tables();
	// Returns "", or an error message if the table is missing or damaged, without which the game can't start.
	std::string load(const std::string& table);

	// Heroes, monsters and bosses
	Rows<class HeroDM> heroes;
	Rows<class HeroStyleDM> heroStyles;
	Rows<class HeroFashionDM> heroFashions;
	Rows<class RelationsDM> relations;
	Rows<class GroupsDM> groups;
	Rows<class CreatureTipsDM> creaturetips;
	Rows<class ProtossDM> protoss;
	Found<HeroDM> getHero(const engine::Value& id) const { return heroes[id]; }
	Found<HeroStyleDM> getHeroStyle(const engine::Value& id) const { return heroStyles[id]; }
	Found<HeroFashionDM> getHeroFashionById(const engine::Value& id) const { return heroFashions[id]; }
	const Rows<RelationsDM>& getAllRelations() const { return relations; }
	const Rows<GroupsDM>& getAllGroups() const { return groups; }
	const Rows<CreatureTipsDM>& getAllCreatureTips() const { return creaturetips; }
	Found<ProtossDM> getProtoss(const engine::Value& id) const { return protoss[id]; }

	// Items and equipment
	Rows<class EquipDM> Equips;
	Rows<class EquipAdvanceDM> equipAdvances;
	Rows<class EquipStonesDM> equipStones;
	Rows<class PropDM> Props;
	Rows<class WearDM> wears;
	Rows<class CimeliaDM> cimelias;
	Rows<class TreasureBoxDM> treasureboxes;
	Rows<class CurrencyDM> Currencys;
	// The places where an item can be found, by its kind and id ("9_3"), for the item's tip and for the shortage
	// dialog.
	std::unordered_map<std::string, Found<class PropFromDM>> PropFroms;
	std::unordered_map<std::string, Found<PropFromDM>> itemfroms;
	Found<EquipDM> getEquip(const engine::Value& id) const { return Equips[id]; }
	Found<EquipAdvanceDM> getequipAdvance(const engine::Value& equipId) const { return equipAdvances[equipId]; }
	Found<EquipStonesDM> getequipStone(const engine::Value& id) const { return equipStones[id]; }
	Found<PropDM> getProp(const engine::Value& em_prop) const { return Props[em_prop]; }
	Found<WearDM> getWear(const engine::Value& id) const { return wears[id]; }
	Found<CimeliaDM> getCimelia(const engine::Value& id) const { return cimelias[id]; }
	const Rows<CimeliaDM>& getAllCimelias() const { return cimelias; }
	Found<TreasureBoxDM> getTreasureBox(const engine::Value& id) const { return treasureboxes[id]; }
	Found<CurrencyDM> getCurrency(const engine::Value& emproperties) const { return Currencys[emproperties]; }
	Found<PropFromDM> getPropFrom(const std::string& item) const;
	Found<PropFromDM> getItemsFrom(const std::string& item) const;

	// Beauties
	Rows<class BeautyDM> beauties;
	Rows<class BeautySlimDM> beautySlims;
	Found<BeautyDM> getBeauty(const engine::Value& id) const { return beauties[id]; }
	const Rows<BeautyDM>& getAllBeauties() const { return beauties; }
	Found<BeautySlimDM> getBeautySlim(const engine::Value& room) const { return beautySlims[room]; }

	// Stages
	Rows<class CopyDM> copys;
	Rows<class LevelDM> levels; // The stages of all chapters.
	Rows<CopyDM> styleCopys;
	Rows<class ElfCopyDM> elfCopys;
	Rows<class HeroFightDM> hero_fights;
	Rows<HeroFightDM> castle_attacks;
	Rows<HeroFightDM> castle_defences;
	Rows<HeroFightDM> enemy_attacks;
	Rows<class SeigeLevelDM> seigeLevels;
	Found<CopyDM> getCopy(const engine::Value& id) const { return copys[id]; }
	const Rows<CopyDM>& getAllCopys() const { return copys; }
	Found<LevelDM> getLevel(const engine::Value& id) const { return levels[id]; }
	Found<LevelDM> getCopyLevel(const engine::Value& chapter, const engine::Value& id) const;
	Found<CopyDM> getStyleLevelById(const engine::Value& id) const { return styleCopys[id]; }
	Found<ElfCopyDM> getElfCopy(const engine::Value& id) const { return elfCopys[id]; }
	const Rows<HeroFightDM>& getHeroesFight() const { return hero_fights; }
	const Rows<HeroFightDM>& getCastleAttack() const { return castle_attacks; }
	const Rows<HeroFightDM>& getCastleDefence() const { return castle_defences; }
	const Rows<HeroFightDM>& getEnemyAttack() const { return enemy_attacks; }
	const Rows<SeigeLevelDM>& getAllSeigeLevels() const { return seigeLevels; }

	// Missions and notices
	Rows<class MissionsDM> Missions;
	Rows<class NpcDM> Npcs;
	Rows<class DailyMissionDM> dailymissions;
	Rows<class DailyValueRewardDM> valueRewards;
	Rows<class AlertDM> alerts;
	Rows<class FunctionDescDM> funcDescs;
	std::unordered_map<int, int> func2Mission; // The mission that unlocks a feature (EMFunction).
	Rows<class GuideDM> guides;
	Rows<class TipDM> tips;
	Found<MissionsDM> getMission(const engine::Value& id) const { return Missions[id]; }
	const Rows<MissionsDM>& getAllMission() const { return Missions; }
	Found<NpcDM> getNpc(const engine::Value& id) const { return Npcs[id]; }
	const Rows<DailyMissionDM>& getAllDailyMissions() const { return dailymissions; }
	const Rows<DailyValueRewardDM>& getAllDailyMissionRewards() const { return valueRewards; }
	Found<DailyValueRewardDM> getDailyMissionReward(const engine::Value& position) const
	{
		return valueRewards[position];
	}
	Found<AlertDM> getAlert(const engine::Value& em_alertType) const { return alerts[em_alertType]; }
	Found<FunctionDescDM> getFunctionDesc(const engine::Value& em_function) const { return funcDescs[em_function]; }
	Found<GuideDM> getGuide(const engine::Value& id) const { return guides[id]; }
	const Rows<TipDM>& getTips() const { return tips; }

	// The role
	Rows<class RoleLevelExpDM> roleLevelExps;
	Rows<class SkillDM> skills;
	Rows<class StyleDM> styles;
	Rows<class VipDM> vips;
	int ROLE_MAX_LEVEL = 0;
	// The relations of the hero temple that contain a hero, by the hero's id.
	std::map<int, Rows<class StyleRelationDM>> hero_styles;
	Found<StyleDM> getStyle(const engine::Value& id) const { return styles[id]; }
	const Rows<StyleDM>& getAllStyles() const { return styles; }
	Found<VipDM> getVip(const engine::Value& level) const { return vips[level]; }
	const Rows<VipDM>& getAllVips() const { return vips; }
	Found<SkillDM> getSkill(const engine::Value& em_skill, const engine::Value& adv_level) const;
	// Returns the highest level's row for levels above it.
	Found<RoleLevelExpDM> getRoleLevelExpByLevel(const engine::Value& level) const;

	// Guilds, ranks and shops
	Rows<class GuildSkillDM> GuildSkills;
	Rows<class GuildShopsDM> GuildShops;
	Rows<GuildShopsDM> propshops;
	Rows<GuildShopsDM> propAddshops;
	Rows<GuildShopsDM> styleshops;
	Rows<GuildShopsDM> pvpShopItems;
	Rows<class MorphShopDM> morphShopItems;
	Rows<class RankInfoDM> pvpRankInfos;
	Rows<RankInfoDM> seigeRankInfos;
	Rows<class CityKingRewardsDM> cityKingRewards;
	Rows<class SlotsBlessDM> slotsBless;
	const Rows<GuildSkillDM>& getAllGuildSkills() const { return GuildSkills; }
	const Rows<GuildShopsDM>& getAllGuildShops() const { return GuildShops; }
	const Rows<GuildShopsDM>& getAllAddPropShops() const { return propAddshops; }
	const Rows<GuildShopsDM>& getAllStyleshop() const { return styleshops; }
	const Rows<GuildShopsDM>& getAllPvpShopItems() const { return pvpShopItems; }
	const Rows<MorphShopDM>& getAllMorphShopItems() const { return morphShopItems; }
	const Rows<RankInfoDM>& getAllPvpRankInfos() const { return pvpRankInfos; }
	const Rows<RankInfoDM>& getAllSeigeRankInfos() const { return seigeRankInfos; }
	const Rows<CityKingRewardsDM>& getAllCityKingRewards() const { return cityKingRewards; }
	const Rows<SlotsBlessDM>& getSlotsBless() const { return slotsBless; }
	// Returns the lowest bracket for rank 0, which unranked players have.
	Found<RankInfoDM> getPvpRankInfoByRank(int rank) const;
	// Decodes a purchase list of the player's record into pairs of shop item id and number of purchases.
	static std::vector<std::pair<int, int>> decodeTimesInfo(const engine::Value& bytes);
	// Decodes the offers of a shop as the server sends them.
	static std::vector<struct ShopItemVO> decodePropInfo(const engine::Value& shopItems);

	// Gifts
	Rows<class DropDM> firstBuyBoxes;
	Rows<DropDM> goldBoxes;
	Rows<DropDM> qingTongBoxes;
	Rows<DropDM> silverBoxes;
	Rows<DropDM> monthCards;
	Rows<class FirstChargePackDM> FirstChargePack;
	Rows<class RewardPacksDM> levelpacks;
	Rows<RewardPacksDM> OnlinePacks;
	Rows<RewardPacksDM> SevendaysPacks;
	Rows<RewardPacksDM> SevendaysFund;
	Rows<class MonthSignDM> MonthSigns;
	Rows<class ForeNoticeDM> forenotices;
	const Rows<DropDM>& getMonthCardPack() const { return monthCards; }
	const Rows<FirstChargePackDM>& getFirstChargePack() const { return FirstChargePack; }
	const Rows<RewardPacksDM>& getAllLevelPacks() const { return levelpacks; }
	const Rows<RewardPacksDM>& getAllOnlinePacks() const { return OnlinePacks; }
	const Rows<RewardPacksDM>& getAllSevendaysPacks() const { return SevendaysPacks; }
	const Rows<RewardPacksDM>& getAllSevendaysFund() const { return SevendaysFund; }
	const Rows<MonthSignDM>& getAllMonthSigns() const { return MonthSigns; }
	const Rows<ForeNoticeDM>& getAllForeNotices() const { return forenotices; }
};
