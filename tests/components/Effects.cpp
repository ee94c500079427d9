/*
 * Starts all the drawn effects at once and expects, 1.1 seconds later, as many "ended" events as
 * there are effects, so one that never stops is missed in the count.
 */
#include "tests/Play.h"

#include "host/ZKUIDisplayAPI.h"

#include "engine/Drawing.h"

using Effects = Play;

// Mistakes in their descriptions are logged and fail the test.
TEST_F(Effects, AreUnderstoodAndEnd)
{
	hear("ended");
	const auto& effects = engine::drawings("effects")["effects"].fields();
	EXPECT_GT(effects.size(), 50);
	for (const auto& [name, description] : effects) {
		const auto space = std::min(name.find(' '), name.size() - 1);
		scene->addChild(ZKUIDisplayAPI::createWithName(name.substr(0, space), name.substr(space + 1), false, "ended"));
	}
	wait(1.1);
	EXPECT_EQ(heard().size(), effects.size());
}
