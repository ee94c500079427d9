#include "engine/Text.h"
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/ServerList.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/pub/PubDesign.h"

using engine::Value;

namespace practice {

namespace {

Reply comeIn(Line& line, Player& player)
{
	player.enter(line);
	return {{"user", player.travelling(player.server.now())}};
}

// An account without a player on this server gets none, and creates one.
Reply enter(Line& line, int, std::string name, std::string password, Value, Value, Value, Value, int server_id)
{
	const Account* const account = line.server.accounts.signIn(name, password);
	if (!account) {
		return EMError::ACCOUNT_PWD_FAILED;
	}
	if (account->isBanned || account->em_accountIdentity == EMAccountIdentity::BLACK_LIST) {
		line.push("pushBlackUserInfo", {0});
		return EMError::BLACK_USER;
	}
	const ServerEntry* const entry = ServerEntry::find(server_id);
	if (!entry || !entry->isOpenTo(*account)) {
		return EMError::FAILED;
	}
	line.account = account;
	line.server_id = server_id;
	Players& players = line.server.players;
	Player* player = players.of(account->name, server_id);
	if (!player && account->firstLevel > 0) {
		const int lord = EMRoleType::MALE;
		player = &players.create(account->name, server_id, account->firstLevel, players.freeName(lord), lord);
	}
	return player ? comeIn(line, *player) : Reply();
}

Reply enterNewest(Line& line, int kind, std::string name, std::string password)
{
	return enter(line, kind, name, password, {}, {}, {}, {}, ServerEntry::newest().server_id);
}

Reply create(Line& line, std::string name, int, int em_roleType)
{
	Players& players = line.server.players;
	const auto length = engine::characterCount(name);
	// There may be one since the login, through another line.
	if (!line.account || players.of(line.account->name, line.server_id)) {
		return EMError::ACCOUNT_ERROR;
	}
	if (length == 0 || length > PubDesign::ROLE_NAMEMAXLEN || !EMRoleType::constains(em_roleType)) {
		return EMError::NAME_INVAID;
	}
	if (players.hasName(name)) {
		return EMError::USER_NAME_EXISTS;
	}
	return comeIn(line, players.create(line.account->name, line.server_id, 1, name, em_roleType));
}

// Another player, as they walk through the city.
Value walking(const Player& player)
{
	const bool hasSpirit = player.starSpirits.size() > 0 && player.starSpirits.begin()->level > 0;
	return Value::record({{"user_id", player.id},
	                      {"user_name", player.name},
	                      {"user_level", player.level},
	                      {"user_em_roleType", player.em_roleType},
	                      {"user_vip", player.vip},
	                      {"user_beautyFollowerId", player.beauty_follower},
	                      {"user_heroRingHeroId", player.usedheroFashion},
	                      {"user_starSpiritId", hasSpirit ? 1 : 0}});
}

Reply others(Player& player)
{
	Value others = Value::list();
	for (const Player* other : player.server.players.on(player.server_id)) {
		if (other != &player) {
			others.append(walking(*other));
		}
	}
	return {{"user", others}};
}

const Feature entering([](Answers& answer) {
	answer("login", enterNewest);
	answer("loginMethodTwo", enter);
	answer.greeting([](Player& player) { player.push("pushUpdateServerTime", {player.server.now()}); });

	answer("loadName", [](Line& line, int em_roleType) {
		return Reply{{"random_name", line.server.players.freeName(em_roleType)}};
	});
	answer("createUser", create);
	answer("createUserOperation", create);
	answer("createUserMethodThree", create);

	answer("loadMainSceneUserVOs", others);
	answer("syncStatus", [](Line&) {});
	answer("updateLife", [](Player& player) { player.repeat(&PlayerRecord::life); });
	answer("updateEnergy", [](Player& player) { player.repeat(&PlayerRecord::energy); });
	answer("updateStyleTicket", [](Player& player) { player.repeat(&PlayerRecord::styleTicket); });
});

} // namespace

} // namespace practice
