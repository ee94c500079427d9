/*
 * Reads the device clock, and greys whole trees of nodes while one shared table remembers the
 * colours that ungrayNode gives back.
 */
#include "host/Stub.h"

#include "engine/Clock.h"
#include "engine/Single.h"

#include <unordered_map>

using engine::Node;

namespace {

constexpr engine::Color grey{90, 90, 90};

// The original colours of grey nodes.
struct GreyNodes {
	struct Entry {
		engine::Life life;
		engine::Color color;
	};
	std::unordered_map<const Node*, Entry> colors;
};

} // namespace

std::optional<double> Stub::getTimeMs()
{
	return engine::deviceClock().milliseconds();
}

void Stub::grayNode(Node& node)
{
	auto& colors = engine::single<GreyNodes>().colors;
	// Entries of nodes that are gone must leave first: a new node at the same address would
	// otherwise pass for grey already.
	std::erase_if(colors, [](const auto& entry) { return !entry.second.life; });
	if (colors.try_emplace(&node, node.life(), node.color).second) {
		// Panels have colours of their own, which must not become brighter.
		node.color = node.color.through(grey);
	}
	for (const engine::NodePtr& child : node.children()) {
		grayNode(*child);
	}
}

void Stub::ungrayNode(Node& node)
{
	auto& colors = engine::single<GreyNodes>().colors;
	if (const auto original = colors.find(&node); original != colors.end() && original->second.life) {
		// A colour that was set while the node was grey is lost here.
		node.color = original->second.color;
		colors.erase(original);
	}
	for (const engine::NodePtr& child : node.children()) {
		ungrayNode(*child);
	}
}
