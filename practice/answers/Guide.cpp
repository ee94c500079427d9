#include "practice/Answers.h"

#include <algorithm>

namespace practice {

namespace {

const Feature guide([](Answers& answer) {
	answer("finishGuide", [](Player& player, int guideId) {
		constexpr int last = 99;
		if (guideId >= 1 && guideId <= last && std::ranges::find(player.guide, guideId) == player.guide.end()) {
			player.guide.add(guideId);
		}
	});
});

} // namespace

} // namespace practice
