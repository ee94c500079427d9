/*
 * Puts a layout built from JSON and a clone of it into a running scene, starts its timelines,
 * resizes the frame between two steps of time, and then walks the tree in search of a place that
 * is not finite.
 */
#include "engine/Layout.h"

#include "engine/Director.h"
#include "engine/Engine.h"
#include "engine/Json.h"
#include "engine/Timeline.h"

#include <cmath>
#include <cstdlib>

using namespace engine;

namespace {

void expectFinite(const Node& node)
{
	// One infinity or NaN among the four numbers spoils their sum, and opposite infinities add up
	// to NaN, so a single test covers them.
	const Rect area = node.toWorld().bounds({0, 0, node.contentSize().width, node.contentSize().height});
	if (!std::isfinite(area.x + area.y + area.width + area.height)) {
		std::abort();
	}
	for (const NodePtr& child : node.children()) {
		expectFinite(*child);
	}
}

} // namespace

// Every layout can be built, cloned, animated and resized, and its controls have finite places.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
	const auto description = readJson({data, size});
	if (!description) {
		return 0;
	}
	Engine running;
	const auto scene = make<Scene>();
	director().runScene(scene);
	const auto root = layouts().build("Trial", *description);
	scene->addChild(root);
	scene->addChild(root->clone());
	for (const auto& [action, timeline] : (*description)["timelines"].fields()) {
		timelines().play("Trial", action);
	}
	running.frame(0.1);
	running.frame(0.1);
	director().setFrameSize(Size{1300, 640});
	running.frame(1000);
	expectFinite(*scene);
	return 0;
}
