#include "practice/Answers.h"
#include "practice/RewardMail.h"
#include "practice/Server.h"
#include "practice/answers/Activities.h"
#include "practice/answers/CapitalSiege.h"
#include "practice/answers/CityKing.h"
#include "practice/answers/Melee.h"
#include "practice/answers/Merchants.h"
#include "practice/answers/Recharge.h"
#include "vtk/em/EMActivity.h"
#include "vtk/em/EMProperties.h"
#include "vtk/em/EMReward.h"

#include "engine/Text.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <set>
#include <sstream>
#include <string>

namespace practice {

namespace {

// The gift codes that a player has used.
struct UsedCodes {
	std::set<std::string> codes;
};

// Battles of many players, which take place at fixed times. The players have some minutes to gather.
constexpr struct {
	int em_activity;
	bool (*begin)(World& world, int minutes);
	void (*end)(World& world);
} battles[] = {
    {EMActivity::ACTIVITY_MELEE, beginMelee, endMelee},
    {EMActivity::ACTIVITY_BATTLE_CHANGAN, openCapitalSiege, endCapitalSiege},
    {EMActivity::ACTIVITY_BATTLE_STRIVE, openCityKing, endCityKing},
};

// Codes that do something for people who try the game out:
//
//	charge 5               buys a product, as if with real money, by its number in the list of products
//	begin BUY_TOTAL_MONEY  begins an activity (EMActivity) for a day
//	end BUY_TOTAL_MONEY    ends it
//	begin ACTIVITY_BATTLE_CHANGAN 2
//	                       opens the square of a guild war, whose fights begin in two minutes
//
// Returns nothing for other texts, and otherwise whether it worked.
std::optional<bool> runCommand(Player& player, const std::string& text)
{
	std::istringstream words(text);
	std::string command;
	std::string what;
	words >> command >> what;
	what = engine::upperCase(what);
	if (command == "charge") {
		return what.size() < 4 &&
		       std::ranges::all_of(what, [](unsigned char letter) { return std::isdigit(letter); }) &&
		       credit(player, std::atoi(what.c_str()));
	}
	if (command != "begin" && command != "end") {
		return std::nullopt;
	}
	const auto em_activity = EMActivity::byName(what);
	if (!em_activity) {
		return false;
	}
	if (*em_activity == EMActivity::SUPER_MYSTERY_SHOP) {
		(command == "begin" ? sendMerchant : dismissMerchant)(player);
		return true;
	}
	for (const auto& [kind, begin, end] : battles) {
		if (kind != *em_activity) {
			continue;
		}
		if (command == "begin") {
			constexpr int longest = 60;
			int minutes = 0;
			words >> minutes;
			return begin(player.world, std::clamp(minutes, 0, longest));
		}
		end(player.world);
		return true;
	}
	Calendar& calendar = player.server.of<Calendar>();
	if (command == "begin") {
		return calendar.begin(player.server, *em_activity);
	}
	calendar.end(player.server, *em_activity);
	return true;
}

Reply enterCode(Player& player, std::string code)
{
	if (const auto works = runCommand(player, code)) {
		return *works ? Reply() : EMError::FAILED;
	}
	if (code != "TAOYUAN") {
		return EMError::FAILED;
	}
	if (!player.of<UsedCodes>().codes.insert(code).second) {
		return EMError::INFO_COUPON_CODE_TYPE_DUPLICATE;
	}
	const Goods gift{{.em_properties = EMProperties::MONEY, .count = 50},
	                 {.em_properties = EMProperties::COIN, .count = 20000}};
	sendReward(player, EMReward::COUPON_CODE, gift);
	return {{"rewards", pack(gift)}};
}

const Feature giftCodes([](Answers& answer) { answer("enterCouponCode", enterCode); });

} // namespace

} // namespace practice
