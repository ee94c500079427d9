#include "host/ZKGameScene.h"

#include "host/ZKCreatureDisplayAPI.h"

#include "engine/Canvas.h"
#include "engine/Events.h"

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
