#include "practice/PlayerRecord.h"

#include "practice/Packing.h"

#include <algorithm>
#include <functional>

using engine::Value;

namespace practice {

namespace {

// How a part of the record travels: a plain value as itself, a collection as a byte string.
template <class Plain>
Value travelling(const Plain& value)
{
	if constexpr (requires { Value(value); }) {
		return value;
	} else {
		return engine::Bytes{Packing::of(value)};
	}
}

std::string bytesOf(int number)
{
	return Packing()(number, 1).bytes();
}

std::string bytesOf(const Item& item)
{
	return item.slot();
}

std::string bytesOf(const auto& record)
{
	return Packing::of(record);
}

template <class Thing>
Value travelling(const Numbered<Thing>& things)
{
	std::string bytes;
	for (const Thing& thing : things) {
		bytes += bytesOf(thing);
	}
	return engine::Bytes{std::move(bytes)};
}

// One field of the record: its name, and the pushes that tell of a change to the whole or to the thing with a number.
struct Field {
	template <class Part>
	Field(std::string_view name, Part PlayerRecord::*part, std::string_view push = {})
	    : name(name), push(push), value([part](const PlayerRecord& player) { return travelling(player.*part); })
	{
	}
	template <class Thing>
	Field(std::string_view name, Numbered<Thing> PlayerRecord::*part, std::string_view push = {},
	      std::string_view pushOne = {})
	    : name(name), push(push), pushOne(pushOne), length(bytesOf(Thing()).size()),
	      value([part](const PlayerRecord& player) { return travelling(player.*part); })
	{
	}

	std::string_view name;
	std::string_view push;
	std::string_view pushOne;
	std::size_t length = 0;
	std::function<Value(const PlayerRecord&)> value;
};

const std::vector<Field>& fields()
{
	using Player = PlayerRecord;
	static const std::vector<Field> fields = {
	    {"id", &Player::id},
	    {"server_id", &Player::server_id},
	    {"em_roleType", &Player::em_roleType},
	    {"name", &Player::name},
	    {"level", &Player::level, "pushUpdateLevel"},
	    {"exp", &Player::exp, "pushUpdateExp"},
	    {"vip", &Player::vip, "pushUpdateVip"},
	    {"vipExp", &Player::vipExp, "pushUpdateVipExp"},
	    {"fightValue", &Player::fightValue, "pushUpdateFightValue"},

	    {"coin", &Player::coin, "pushUpdateCoin"},
	    {"money", &Player::money, "pushUpdateMoney"},
	    {"moneyBought", &Player::moneyBought, "pushUpdateMoneyBought"},
	    {"heroSoul", &Player::heroSoul, "pushUpdateHeroSoul"},
	    {"soulF", &Player::soulF, "pushUpdateSoulF"},
	    {"styleSoul", &Player::styleSoul, "pushUpdateStyleSoul"},
	    {"pvpPoint", &Player::pvpPoint, "pushUpdatePvpPoint"},
	    {"cimeliaFragment", &Player::cimeliaFragment, "pushUpdateCimeliaFragment"},
	    {"lifeAddedTimes", &Player::lifeAddedTimes, "pushUpdateLifeAddedTimes"},
	    {"energyAddedTimes", &Player::energyAddedTimes, "pushUpdateEnergyAddedTimes"},
	    {"shakeMoneyTreeTimes", &Player::shakeMoneyTreeTimes, "pushUpdateShakeMoneyTreeTimes"},

	    {"heroPackNum", &Player::heroPackNum, "pushUpdateHeroPackNum"},
	    {"heroes", &Player::heroes, "pushUpdateHeroes", "pushUpdateHeroByPackIndex"},
	    {"usedHeroes", &Player::usedHeroes, "pushUpdateUsedHeroes", "pushUpdateUsedHeroByIndex"},
	    {"affiliateHeros", &Player::affiliateHeros, "pushUpdateAffiliateDatas"},
	    {"heroStars", &Player::heroStars},
	    {"heroGet1Time", &Player::heroGet1Time, "pushUpdateHeroGet1Time"},
	    {"heroGet2Time", &Player::heroGet2Time, "pushUpdateHeroGet2Time"},
	    {"coinRaffleTodayTimes", &Player::coinRaffleTodayTimes, "pushUpdateCoinRaffleTodayTimes"},
	    {"coinRecruitNum", &Player::coinRecruitNum, "pushUpdateCoinRecruitNum"},
	    {"recruitTotalMoney", &Player::recruitTotalMoney, "pushUpdateRecriutTotalMoney"},
	    {"drawBlessHeroRecord", &Player::drawBlessHeroRecord, "pushUpdateDrawBlessHeroRecord"},
	    {"starSpirits", &Player::starSpirits, "pushUpdateStarSpirit"},

	    {"hero_style", &Player::hero_style, "", "pushUpdateHeroStyleByIndex"},
	    {"hero_styleLevel", &Player::hero_styleLevel, "pushUpdateHeroStyleLevel"},
	    {"hero_stylePackage", &Player::hero_stylePackage, "pushUpdateHeroStylePackge",
	     "pushUpdateHeroStylePackgeByIndex"},

	    {"itemPackNum", &Player::itemPackNum, "pushUpdateItemPackNum"},
	    {"items", &Player::items, "pushUpdateItems", "pushUpdateItemByPackIndex"},
	    {"usedEquips", &Player::usedEquips, "pushUpdateUsedEquips", "pushUpdateUsedEquipByIndex"},
	    {"gems", &Player::gems, "pushUpdateGems", "pushUpdateGemByIndex"},
	    {"wears", &Player::wears, "", "pushUpdateWearsByIndex"},
	    {"usedWears", &Player::usedWears, "", "pushUpdateUsedWearsByIndex"},
	    {"heroFashions", &Player::heroFashions, "pushUpdateHeroFashions"},
	    {"usedheroFashion", &Player::usedheroFashion, "pushUpdateUsedheroFashion"},
	    {"cimeliaPackNum", &Player::cimeliaPackNum, "pushUpdateCimeliaPackNum"},
	    {"cimeliaStep", &Player::cimeliaStep, "pushUpdateCimeliaStep"},
	    {"cimelias", &Player::cimelias, "pushUpdateCimelias", "pushUpdateCimeliaByPackIndex"},
	    {"usedCimelias", &Player::usedCimelias, "pushUpdateUsedCimelias", "pushUpdateUsedCimeliasByIndex"},
	    {"cimeliaCoinPool", &Player::cimeliaCoinPool, "pushUpdateCimeliaCoinPool",
	     "pushUpdateCimeliaCoinPoolByPackIndex"},
	    {"cimeliaMoneyPool", &Player::cimeliaMoneyPool, "", "pushUpdateCimeliaMoneyPoolByPackIndex"},

	    {"beauty", &Player::beauty, "", "pushUpdateBeautyByIndex"},
	    {"beauty_slimHouse", &Player::beauty_slimHouse, "", "pushUpdateBeautySlimHosueByIndex"},
	    {"beauty_follower", &Player::beauty_follower, "pushUpdateBeautyFollower"},

	    {"skills", &Player::skills, "pushUpdateSkills"},
	    {"mission", &Player::mission, "pushUpdateMissions"},
	    {"guide", &Player::guide, "pushUpdateGuide"},
	    {"script", &Player::script, "", "pushUpdateScript"},
	    {"copyId", &Player::copyId, "pushUpdateCopyId"},
	    {"levelId", &Player::levelId, "pushUpdateLevelId"},
	    {"eliteCopyId", &Player::eliteCopyId, "pushUpdatEliteCopyId"},
	    // One stage's push brings its stars, but not its id.
	    {"pves", &Player::pves, "pushUpdatePves"},
	    {"pveRewards", &Player::pveRewards, "pushUpdatePveRewards", "pushUpdatePveRewardsByIndex"},
	    {"elitePves", &Player::elitePves, "", "pushUpdateElitePvesByIndex"},
	    {"elitePveTimes", &Player::elitePveTimes, "pushUpdateElitePveTimes", "pushUpdateElitePveTimeByIndex"},
	    {"dailyMission", &Player::dailyMission, "pushUpdateDailyMission", "pushUpdateDailyMissionByIndex"},
	    {"dailyMissionReward", &Player::dailyMissionReward, "pushUpdateDailyMissionReward"},
	    {"everyDayTaskGetReward", &Player::everyDayTaskGetReward, "pushUpdateEveryDayTaskGetReward"},
	    {"gcldDailyData", &Player::gcldDailyData, "pushUpdateGcldDailyData"},
	    {"gcldGetRewards", &Player::gcldGetRewards, "pushUpdateGcldGetRewards"},
	    {"gcldCityCount", &Player::gcldCityCount, "pushUpdateGcldCityCount"},
	    {"gcldRaidNum", &Player::gcldRaidNum, "pushUpdateGcldRaidCityNum"},
	    {"raidGcldTimes", &Player::raidGcldTimes, "pushUpdateRaidGcldTimes"},

	    {"guild_id", &Player::guild_id, "pushUpdateGuild_id"},
	    {"pvpTimes", &Player::pvpTimes, "pushUpdatePvpTimes"},
	    {"pvpBuyTimes", &Player::pvpBuyTimes, "pushUpdatePvpBuyTimes"},
	    {"pvpNextTime", &Player::pvpNextTime, "pushUpdatePvpNextTime"},
	    {"topPvpRank", &Player::topPvpRank, "pushUpdateLastTopRVPRank"},
	    {"em_pvpTitle", &Player::em_pvpTitle, "pushUpdateEm_pvpTitle"},
	    {"congratulateNum", &Player::congratulateNum, "pushNoticeUserCongratulateNumChange"},
	    {"searchTourNum", &Player::searchTourNum, "pushUpdateSearchTimeNum"},
	    {"helpSearchNum", &Player::helpSearchNum, "pushHelpSearchNum"},

	    {"signs", &Player::signs},
	    {"onlineTime_reward", &Player::onlineTime_reward},
	    {"levelPacks_reward", &Player::levelPacks_reward, "pushUpdateLevelPacks_reward"},
	    {"sevenDayPacks_reward", &Player::sevenDayPacks_reward, "pushUpdateSevenDayPacks_reward"},
	    {"sevenFoundRecords", &Player::sevenFoundRecords, "pushUpdateSevenFoundRecords"},
	    {"firstCharge_reward", &Player::firstCharge_reward, "pushUpdateFirstCharge_reward"},
	    {"moneyFund", &Player::moneyFund, "pushUpdateMoneyFund"},
	    {"userChargeRecords", &Player::userChargeRecords, "pushUpdateChargeProductRecord"},
	    {"drawGrandTotalRecord", &Player::drawGrandTotalRecord, "pushUpdateDrawGrandTotalChargeRecord"},
	    {"vipBuyGiftDatas", &Player::vipBuyGiftDatas, "pushUpdateVIPBuyGiftRecord"},
	    {"shopItemBuyTimes", &Player::shopItemBuyTimes, "pushUpdateShopItemBuyTimes"},
	};
	return fields;
}

constexpr struct {
	std::string_view name;
	std::string_view time;
	std::string_view push;
	Refill PlayerRecord::*part;
} refills[] = {
    {"life", "lifeUpdateTime", "pushUpdateLife", &PlayerRecord::life},
    {"energy", "energyUpdateTime", "pushUpdateEnergy", &PlayerRecord::energy},
    {"styleTicket", "styleTicketUpdateTime", "pushUpdateStyleTicket", &PlayerRecord::styleTicket},
};

using Pushes = std::vector<PlayerRecord::Push>;

// The things of a collection that aren't what they were.
void tellEach(const Field& field, std::string_view is, std::string_view was, Pushes& pushes)
{
	for (std::size_t at = 0; at < is.size(); at += field.length) {
		const std::string_view thing = is.substr(at, field.length);
		if (at >= was.size() || was.substr(at, field.length) != thing) {
			pushes.push_back({field.pushOne, {at / field.length + 1, engine::Bytes{std::string(thing)}}});
		}
	}
}

void tell(const Field& field, const Value& is, const Value& was, Pushes& pushes)
{
	if (!field.pushOne.empty() && is.text().size() >= was.text().size()) {
		tellEach(field, is.text(), was.text(), pushes);
	} else if (!field.push.empty()) {
		pushes.push_back({field.push, {is}});
	}
}

} // namespace

void Refill::settle(std::int64_t now, int most, int interval)
{
	for (; amount < most && next > 0 && next <= now; next += interval) {
		++amount;
	}
	if (amount >= most) {
		next = 0;
	} else if (next == 0) {
		next = now + interval;
	}
}

Value PlayerRecord::travelling(std::int64_t now) const
{
	Value record;
	for (const Field& field : fields()) {
		record.set(field.name, field.value(*this));
	}
	for (const auto& [name, time, push, part] : refills) {
		record.set(name, (this->*part).amount);
		record.set(time, (this->*part).left(now));
	}
	return record;
}

Pushes PlayerRecord::changesSince(const PlayerRecord& before, std::int64_t now) const
{
	Pushes pushes;
	for (const auto& [name, time, push, part] : refills) {
		if (this->*part != before.*part) {
			pushes.push_back({push, {(this->*part).amount, (this->*part).left(now)}});
		}
	}
	for (const Field& field : fields()) {
		const Value is = field.value(*this);
		const Value was = field.value(before);
		if (is != was) {
			tell(field, is, was, pushes);
		}
	}
	for (const packed::HeroStars& hero : heroStars) {
		if (std::ranges::find(before.heroStars, hero) == before.heroStars.end()) {
			pushes.push_back({"pushNoticeUserOneHeroStarChange", {hero.id, hero.stars}});
		}
	}
	return pushes;
}

} // namespace practice
