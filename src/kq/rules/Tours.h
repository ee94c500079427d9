#pragma once

#include <cstdint>

class SearchTourSimpleVO;

// Players pay for a tour when it sets out. For yuanbao it avoids attacks, or stays in a single country.
struct TourPrice {
	int coin;
	int money;

	static TourPrice of(bool isSenior, bool avoidsWar, int onlyCountry);
};

// The energy that an attack on somebody else's caravan takes.
int energyOfRobbery(bool isSenior);

// Where a caravan is at any time of the server's clock. A tour leads through the countries of EMCountry, from the last
// to the first and equally long through each, or stays in a single one.
struct Journey {
	static constexpr int legTime = 300;
	static constexpr int duration = 4 * legTime;

	std::int64_t ends = 0;
	// 0 for a tour through all countries.
	int onlyCountry = 0;

	// From the server's record, which tells how long the caravan stays in its present country.
	static Journey of(const SearchTourSimpleVO& tour, std::int64_t now);

	int country(std::int64_t now) const;
	// Until the caravan leaves its present country.
	int timeLeftInCountry(std::int64_t now) const;
	int timeLeft(std::int64_t now) const;
	// From 0 to 1.
	double progress(std::int64_t now) const;
	bool isFinished(std::int64_t now) const { return timeLeft(now) == 0; }

private:
	int legsAhead(std::int64_t now) const;
};
