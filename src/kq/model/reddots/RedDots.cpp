/*
 * Keeps a list of followers, each with a rule, its last result and a callback. Every pass of
 * judge() first drops followers whose owner is gone, then evaluates the rules again and calls back
 * only where the result has changed.
 */
#include "kq/model/reddots/RedDots.h"

#include "kq/interact/InteractUser.h"
#include "kq/model/reddots/Marks.h"

#include "engine/Scheduler.h"
#include "engine/Single.h"

#include <utility>

RedDots::RedDots()
{
	InteractUser::getInstance().addEventListener(InteractUser::RECORD_CHANGED, [this] { judge(); });
	engine::scheduler().every(1, [this] { judge(); });
}

void RedDots::mark(engine::Node& control, Dot dot)
{
	// follow() reports later changes only, so the present state has to be shown here.
	Utils::setReddot(control, dot());
	follow(
	    dot, [&control](bool holds) { Utils::setReddot(control, holds); }, control.life());
}

void RedDots::follow(Dot dot, std::function<void(bool)> changed, engine::Life owner)
{
	engine::single<RedDots>().followers.push_back({dot, dot(), std::move(changed), std::move(owner)});
}

void RedDots::judge()
{
	std::erase_if(followers, [](const Follower& follower) { return !follower.owner; });
	for (Follower& follower : followers) {
		// The owner is checked again because a callback earlier in the same pass may have ended
		// its life.
		if (const bool holds = follower.dot(); follower.owner && std::exchange(follower.holds, holds) != holds) {
			follower.changed(holds);
		}
	}
}
