/*
 * Attaches animated effects to nodes as children and dims nodes through their opacity.
 */
#include "kq/util/Effects.h"

#include "host/ZKUIDisplayAPI.h"

UIEffect& Utils::addEffect(engine::Node& node, std::string_view effect, std::string_view action, bool loops,
                           bool isCentred, std::string_view endEvent)
{
	const auto added = ZKUIDisplayAPI::createWithName(effect, action, loops, endEvent);
	if (isCentred) {
		// The centre is computed once from the present size, so the node must have its size before
		// the call.
		added->setPosition({node.contentSize().width / 2, node.contentSize().height / 2});
	}
	node.addChild(added);
	return *added;
}

void Utils::setDimmed(engine::Node& node, bool isDimmed)
{
	constexpr int pale = 140;
	constexpr int full = 255;
	node.setOpacity(isDimmed ? pale : full);
}
