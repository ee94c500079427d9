#pragma once

// What a donation of coins or yuanbao (EMProperties) is worth: contribution for the member, and the rest for his guild.
struct Donation {
	double contribution = 0;
	double exp = 0;
	double wealth = 0;
	double vitality = 0;

	static Donation of(int em_properties, int amount);
};
