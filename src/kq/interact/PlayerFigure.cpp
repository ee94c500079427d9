/*
 * Answers questions about the lord's looks from the costume, role and spirit fields. The overload
 * without parameters passes the player's own fields to the general one, so both follow the same
 * rule.
 */
#include "kq/interact/PlayerFigure.h"

#include "kq/dm/HeroFashionDM.h"
#include "kq/dm/LevelProtossDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/packed/Id.h"
#include "vtk/packed/StarSpirit.h"

std::string Utils::getRoleSkeleton(const engine::Value& fashionId, const engine::Value& em_roleType)
{
	// An id without a design row is treated like no costume, and the role decides.
	if (const auto fashion = PubModel::getInstance().getHeroFashionById(fashionId)) {
		return fashion->skeleton;
	}
	return em_roleType == EMRoleType::FEMALE ? "woman" : "man";
}

std::string Utils::getRoleSkeleton()
{
	const User& user = InteractUser::getInstance().record();
	return getRoleSkeleton(user.usedheroFashion, user.em_roleType);
}

bool Utils::isHeroFashionHave(int fashionId)
{
	return unpackIds<packed::Id>(InteractUser::getInstance().record().heroFashions).contains(fashionId);
}

bool Utils::isHasProtoss()
{
	const auto& spirits = InteractUser::getInstance().record().starSpirits;
	// A spirit of level 0 counts as none.
	return unpackById<packed::StarSpirit>(spirits, LevelProtossDM::companion).level > 0;
}
