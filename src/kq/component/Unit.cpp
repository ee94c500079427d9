#include "kq/component/Unit.h"

#include "host/ZKGameDataCache.h"

#include <algorithm>

std::shared_ptr<engine::Widget> Unit::create(std::string_view layout, std::string_view widget)
{
	const auto root = ZKGameDataCache::getInstance().widgetFromFile("UIStudio/UI/" + std::string(layout) + ".json");
	engine::Node* const found = root->find(widget);
	if (!found || found == root.get()) {
		return found ? root : nullptr;
	}
	const auto& siblings = found->parent()->children();
	const engine::NodePtr cell = *std::ranges::find(siblings, found, &engine::NodePtr::get);
	cell->removeFromParent(false);
	return std::dynamic_pointer_cast<engine::Widget>(cell);
}
