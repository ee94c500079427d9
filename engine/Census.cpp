/*
 * Keeps a running count of nodes by dynamic type and sums it up by readable name on demand.
 */
#include "engine/Census.h"

#include "engine/Log.h"
#include "engine/Node.h"

#include <typeinfo>

namespace engine {

// The node must be complete here and in gone(), as typeid sees only the base class during
// construction and destruction.
void Census::born(const Node& node)
{
	++counts[typeid(node)];
}

void Census::gone(const Node& node)
{
	--counts[typeid(node)];
}

std::map<std::string, int> Census::living() const
{
	std::map<std::string, int> living;
	for (const auto& [type, count] : counts) {
		if (count > 0) {
			living[nameInCode(type.name())] += count;
		}
	}
	return living;
}

} // namespace engine
