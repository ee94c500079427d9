/*
 * Lives watch a shared token weakly, either a static one or one made when first needed.
 */
#include "engine/Life.h"

namespace engine {

Life Life::endless()
{
	static const std::shared_ptr<void> token = std::make_shared<char>();
	Life life;
	life.token = token;
	return life;
}

Life Living::life() const
{
	if (!token) {
		token = std::make_shared<char>();
	}
	Life life;
	life.token = token;
	return life;
}

} // namespace engine
