#include "kq/interact/PlayerFigure.h"

#include "kq/dm/HeroFashionDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "vtk/Packed.h"
#include "vtk/em/EMRoleType.h"

#include "host/ZKGameScene.h"

#include <algorithm>

namespace {

int playerId()
{
	return static_cast<int>(InteractUser::getInstance().user->id.integer());
}

} // namespace

std::string Utils::getRoleSkeleton()
{
	const User& user = *InteractUser::getInstance().user;
	if (const auto fashion = PubModel::getInstance().getHeroFashionById(user.usedheroFashion)) {
		return fashion->skeleton.text();
	}
	return user.em_roleType == EMRoleType::FEMALE ? "woman" : "man";
}

bool Utils::isHeroFashionHave(int fashionId)
{
	const auto fashions = unpack<packed::Id>(InteractUser::getInstance().record().heroFashions);
	return std::ranges::find(fashions, fashionId, &packed::Id::id) != fashions.end();
}

bool Utils::isHasProtoss()
{
	constexpr int companion = 1;
	return std::ranges::any_of(
	    unpack<packed::StarSpirit>(InteractUser::getInstance().record().starSpirits),
	    [](const packed::StarSpirit& spirit) { return spirit.id == companion && spirit.level > 0; });
}

void Utils::updateRole(const std::string& skeleton)
{
	if (ZKGameScene* city = DataWarehouse::getInstance().sceneMain) {
		city->updateRole(playerId(), skeleton);
	}
}

void Utils::roleMorph()
{
	updateRole(getRoleSkeleton());
}

void Utils::updateBeauty(const std::string& skeleton)
{
	if (ZKGameScene* city = DataWarehouse::getInstance().sceneMain) {
		city->updateBeauty(playerId(), skeleton);
	}
}
