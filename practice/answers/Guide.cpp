#include "practice/Answers.h"
#include "vtk/packed/Id.h"

#include <algorithm>

namespace practice {

namespace {

void remember(Numbered<packed::Id>& finished, int id, int highest)
{
	if (id >= 1 && id <= highest && std::ranges::count(finished, id, &packed::Id::id) == 0) {
		finished.add({id});
	}
}

// The guide of new players and the story scenes.
const Feature guide([](Answers& answer) {
	answer("finishGuide", [](Player& player, int guideId) { remember(player.guide, guideId, 99); });
	answer("finishScript", [](Player& player, int scriptId) { remember(player.script, scriptId, 255); });
});

} // namespace

} // namespace practice
