/*
 * Keeps the scenes on a stack whose last element runs, and two more nodes that lie above it.
 * Requests to replace, push or pop a scene only store a function, and the stack stays as it is
 * until changeScene takes and runs it. The window's size in points follows from the frame and the
 * design size. The helpers at the end fit a node to that size and listen for its changes for as
 * long as the node lives.
 */
#include "engine/Director.h"

#include "engine/Actions.h"
#include "engine/Canvas.h"
#include "engine/Events.h"
#include "engine/Node.h"
#include "engine/Single.h"

#include <algorithm>
#include <utility>

namespace engine {

void Director::runScene(ScenePtr scene)
{
	if (scenes.empty() && scene) {
		scenes.push_back(std::move(scene));
		scenes.back()->enter();
	}
}

void Director::replaceScene(ScenePtr scene)
{
	change = [this, scene = std::move(scene)] {
		while (!scenes.empty()) {
			endScene();
		}
		scenes.push_back(scene);
		scene->enter();
	};
}

void Director::pushScene(ScenePtr scene)
{
	change = [this, scene = std::move(scene)] {
		if (!scenes.empty()) {
			scenes.back()->leave(false);
		}
		scenes.push_back(scene);
		scene->enter();
	};
}

void Director::popScene()
{
	change = [this] {
		// With one scene left the request has no effect, so there is still a scene to run.
		if (scenes.size() > 1) {
			endScene();
			scenes.back()->enter();
		}
	};
}

void Director::endScene()
{
	// It stays the running scene until it has left.
	const ScenePtr old = scenes.back();
	old->leave(true);
	scenes.pop_back();
}

void Director::changeScene()
{
	// The member is emptied first, so that a change requested while scenes enter or leave here is
	// kept for the next call.
	if (const auto due = std::exchange(change, nullptr)) {
		due();
	}
}

void Director::put(NodePtr& place, NodePtr node)
{
	if (place == node) {
		return;
	}
	// The place already holds the new node while the old one leaves; the local pointer keeps the
	// old one alive until then.
	if (const NodePtr old = std::exchange(place, std::move(node))) {
		old->leave(true);
	}
	if (place) {
		place->enter();
	}
}

void Director::setFrameSize(std::optional<Size> pixels)
{
	const Size before = windowSize();
	frame = pixels;
	// Only the shape matters: going from 960 x 640 to 1920 x 1280 pixels leaves the size in points
	// at 960 x 640, and nothing is dispatched.
	if (windowSize() != before) {
		events().dispatch(windowResized);
	}
}

Size Director::windowSize() const
{
	const Size shape = frame.value_or(design);
	// The smaller ratio keeps the whole design visible. For 1920 x 1080 pixels and a design of 960
	// x 640 it is 1.6875, which gives about 1138 x 640 points.
	const double scale = std::min(shape.width / design.width, shape.height / design.height);
	return {shape.width / scale, shape.height / scale};
}

std::vector<Node*> Director::touchOrder() const
{
	std::vector<Node*> order;
	for (Node* root : {overlay.get(), notification.get(), static_cast<Node*>(runningScene())}) {
		if (root) {
			order.push_back(root);
		}
	}
	return order;
}

void Director::draw()
{
	if (!screen) {
		return;
	}
	screen->begin(windowSize());
	const std::vector<Node*> order = touchOrder();
	for (auto root = order.rbegin(); root != order.rend(); ++root) {
		screen->draw(**root);
	}
	screen->end();
}

void Director::setNotificationNode_update(Node* node)
{
	moving = node;
	// The raw pointer doesn't keep the node alive, so its life is stored with it and checked
	// before each step.
	movingLife = node ? node->life() : Life();
}

void Director::drawNotificationNode()
{
	constexpr double moment = 1.0 / 60;
	if (movingLife) {
		motion().step(moment, moving);
	}
	if (screen && notification) {
		screen->begin(windowSize());
		screen->draw(*notification);
		screen->end();
	}
}

void Director::end()
{
	setOverlay(nullptr);
	setNotificationNode(nullptr);
	while (!scenes.empty()) {
		endScene();
	}
	// A pending scene may request another change while it is destroyed here.
	const std::function<void()> never = std::exchange(change, nullptr);
}

void coverWindow(Node& picture)
{
	const auto follow = [&picture](const Value&) {
		const Size window = director().windowSize();
		const Size size = picture.contentSize();
		// The larger ratio leaves no gap: a picture of 1000 x 500 in a window of 960 x 720 is
		// scaled by 1.44 to 1440 x 720.
		picture.setScale(std::max(window.width / size.width, window.height / size.height));
	};
	follow({});
	events().listen(windowResized, follow, 0, picture.life());
	keepAt(picture, windowMiddle);
}

Director& director()
{
	return single<Director>();
}

void fillWindow(Node& node)
{
	node.setContentSize(director().windowSize());
	const auto follow = [&node, filled = node.contentSize()](const Value&) mutable {
		// A size other than the one set here last came from other code, and is left alone.
		if (node.contentSize() == filled) {
			filled = director().windowSize();
			node.setContentSize(filled);
		}
	};
	events().listen(windowResized, follow, 0, node.life());
}

void keepAt(Node& node, Point share, Point distance)
{
	const auto follow = [&node, share, distance](const Value&) {
		const Size window = director().windowSize();
		node.setPosition(Point{share.x * window.width, share.y * window.height} + distance);
	};
	follow({});
	events().listen(windowResized, follow, 0, node.life());
}

} // namespace engine
