/*
 * Runs short scale and move actions on dialog nodes. Opening with bigBack also moves the anchor to
 * the middle, and smallOut relies on the anchor it finds.
 */
#include "kq/model/AnimationManager.h"

#include "engine/Actions.h"

using engine::call;
using engine::scaleTo;
using engine::sequence;

namespace {

// Lets a node grow and shrink around its middle, wherever its layout has anchored it.
void anchorInMiddle(engine::Node& node)
{
	constexpr engine::Point middle{0.5, 0.5};
	// The position has to move with the anchor, or the node would jump. With the anchor at (0, 0)
	// and a size of 200 x 100, the shift is (100, 50).
	const engine::Point moved = middle - node.anchor();
	const engine::Size size = node.contentSize();
	node.setAnchor(middle);
	node.setPosition(node.position() + engine::Point{moved.x * size.width, moved.y * size.height});
}

} // namespace

void AnimationManager::bigBack(engine::Node& node)
{
	anchorInMiddle(node);
	node.setScale(0.8);
	node.run(sequence(scaleTo(0.055, 1.15), scaleTo(0.05, 1)));
}

void AnimationManager::moveUp(engine::Node& node)
{
	node.run(engine::moveBy(0.08, {0, 80}));
}

void AnimationManager::smallOut(engine::Node& node, std::function<void()> after)
{
	// Starts from full size even if the opening animation is still under way. The node ends at 0.7
	// of its size and isn't removed here; that is up to the function called last.
	node.setScale(1);
	node.run(sequence(scaleTo(0.05, 1.15), scaleTo(0.045, 0.7), call(std::move(after))));
}
