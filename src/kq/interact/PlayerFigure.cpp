#include "kq/interact/PlayerFigure.h"

#include "kq/dm/HeroFashionDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/DataWarehouse.h"
#include "kq/model/PubModel.h"
#include "vtk/Packed.h"
#include "vtk/em/EMRoleType.h"

#include "host/ZKGameScene.h"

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
	return unpackIds<packed::Id>(InteractUser::getInstance().record().heroFashions).contains(fashionId);
}

bool Utils::isHasProtoss()
{
	constexpr int companion = 1;
	return unpackById<packed::StarSpirit>(InteractUser::getInstance().record().starSpirits, companion).level > 0;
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
