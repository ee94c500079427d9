#include "practice/Answers.h"

#include <algorithm>

namespace practice {

namespace {

const Feature guide([](Answers& answer) {
	answer("finishGuide", [](Player& player, int guideId) {
		constexpr int last = 99;
		if (guideId >= 1 && guideId <= last && std::ranges::count(player.guide, guideId, &packed::Id::id) == 0) {
			player.guide.add({guideId});
		}
	});
});

} // namespace

} // namespace practice
