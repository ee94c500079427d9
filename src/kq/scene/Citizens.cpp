/*
 * Puts players into the city and sets their looks and followers by user id. The player's own data
 * comes from his InteractUser record, that of others from the server's MainSceneUserVO.
 */
#include "kq/scene/Citizens.h"

#include "kq/dm/BeautyDM.h"
#include "kq/interact/InteractUser.h"
#include "kq/interact/PlayerFigure.h"
#include "kq/model/PubModel.h"
#include "vtk/vo/MainSceneUserVO.h"

#include "host/City.h"

namespace {

std::string beautySkeleton(const engine::Value& id)
{
	const auto beauty = PubModel::getInstance().getBeauty(id);
	// A beauty without a design row gives an empty skeleton instead of a null access.
	return beauty ? beauty->skeleton : "";
}

int playerId()
{
	return InteractUser::getInstance().record().id;
}

} // namespace

void citizens::addPlayer(City& city)
{
	// The role comes first because dressPlayer then updates it by the same id.
	city.addRole({playerId(), InteractUser::getInstance().record().name, Utils::getRoleSkeleton()});
	dressPlayer(city);
}

void citizens::dressPlayer(City& city)
{
	const int id = playerId();
	city.updateRole(id, Utils::getRoleSkeleton());
	city.updateBeauty(id, beautySkeleton(InteractUser::getInstance().record().beauty_follower));
	city.updatePet(id, Utils::isHasProtoss() ? spirit : "");
}

void citizens::addOther(City& city, const MainSceneUserVO& user)
{
	const int id = user.user_id.toInt();
	city.addOtherRole(
	    {id, user.user_name.text(), Utils::getRoleSkeleton(user.user_heroRingHeroId, user.user_em_roleType)});
	city.updateBeauty(id, beautySkeleton(user.user_beautyFollowerId));
}
