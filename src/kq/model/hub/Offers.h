#pragma once

#include <set>
#include <string_view>
#include <vector>

// The offers that greet the player in the city: gifts for the first seven days, and for the first purchase of yuanbao.
class Offers {
public:
	// This part of DataWarehouse, for files that don't need the others.
	static Offers& getInstance();

	// Opens the offers that are due. Returns false if there are none.
	bool enterMainScene();
	// The screens of the offers that are due, from the lowest to the topmost. Each of them is due only once in a run,
	// also if the player has opened it himself.
	std::vector<std::string_view> takeDue();

	// Opens the recharge window, by choice with the page of a VIP level. A player who has never bought yuanbao gets the
	// offer for the first purchase instead.
	void offerRecharge(int vip = 0);

private:
	std::set<std::string_view> shown;
};
