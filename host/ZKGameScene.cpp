#include "host/ZKGameScene.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Canvas.h"
#include "engine/Events.h"

#include <algorithm>

namespace {

constexpr double ground = 120;
constexpr double stride = 140;

} // namespace

std::shared_ptr<ZKGameScene> ZKGameScene::create()
{
	return engine::make<ZKGameScene>();
}

void ZKGameScene::sceneScheduleUpdateWithPriority(int)
{
	simulates = true;
}

ZKGameScene::Role& ZKGameScene::addRole(const RoleRecord& role, bool)
{
	const auto figure = ZKCreatureDisplayAPI::createWithName(role.levelCreature.skeleton);
	figure->setPosition({stride * (1 + static_cast<double>(all.size())), ground});
	addChild(figure);
	all.push_back(std::make_unique<Role>(Role{role, {}, figure}));
	return *all.back();
}

void ZKGameScene::addPartner(const FighterRecord& partner, Role& role)
{
	role.partners.push_back(partner);
}

ZKGameScene::Role* ZKGameScene::roleById(int id) const
{
	const auto role = std::ranges::find(all, id, [](const auto& entry) { return entry->record.levelCreature.id; });
	return role == all.end() ? nullptr : role->get();
}

void ZKGameScene::updateRole(int id, std::string_view skeleton)
{
	if (Role* role = roleById(id)) {
		if (const auto figure = role->figure.lock()) {
			figure->setSkeleton(skeleton);
		}
	}
}

void ZKGameScene::updateBeauty(int id, std::string_view skeleton)
{
	constexpr int companion = 1;
	Role* role = roleById(id);
	const auto figure = role ? role->figure.lock() : nullptr;
	if (!figure) {
		return;
	}
	if (engine::Node* old = figure->childByTag(companion)) {
		old->removeFromParent();
	}
	if (!skeleton.empty()) {
		auto beauty = ZKCreatureDisplayAPI::createWithName(skeleton);
		beauty->setPosition({-20, 0});
		beauty->setScale(0.8);
		figure->addChild(beauty, 0, companion);
	}
}

void ZKGameScene::selectNpc(int id)
{
	speaking = id;
}

void ZKGameScene::selectRole()
{
	speaking = lord;
}

void ZKGameScene::setLoadingPercent(int percent)
{
	loadingPercent = percent;
	raise(ZK_GAME_EVENT_LOADING_PERCENT);
}

void ZKGameScene::raise(std::string_view event) const
{
	if (!isLeaving() && !isGone()) {
		engine::events().dispatch(event);
	}
}

void ZKGameScene::draw(engine::Canvas& canvas) const
{
	const engine::Size size = contentSize();
	canvas.fill({0, 0, size.width, size.height}, {120, 142, 150});
	canvas.fill({0, 0, size.width, ground + 40}, {128, 116, 92});
}
