/*
 * Walks the visible part of a node tree, parents before children, and keeps each touchable node
 * that input finds at the node's own middle, so covered ones drop out.
 */
#include "tests/Targets.h"

#include "engine/Input.h"
#include "engine/Node.h"

#include <algorithm>
#include <iterator>

std::vector<Target> targetsOn(const engine::Node& node)
{
	std::vector<Target> targets;
	if (node.isVisible()) {
		const engine::Point middle = node.worldBounds().centre();
		if (node.takesTouches() && engine::input().nodeAt(middle) == &node) {
			targets.push_back({node.name, middle});
		}
		for (const engine::NodePtr& child : node.children()) {
			std::ranges::move(targetsOn(*child), std::back_inserter(targets));
		}
	}
	return targets;
}
