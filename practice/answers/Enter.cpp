/*
 * Brings accounts into the game. A login checks the password, the ban and the server, ties the
 * session to the account and server, and replies with the player's data if there is a player.
 * Creating a player depends on such a login, since it takes the account and server_id from the
 * session. Players who are online when the day changes get the same sign-in and announcements
 * without a new login.
 */
#include "practice/Answers.h"
#include "practice/Server.h"
#include "practice/ServerList.h"
#include "practice/Snapshot.h"
#include "practice/answers/SignIn.h"
#include "vtk/em/EMAccountIdentity.h"
#include "vtk/em/EMRoleType.h"
#include "vtk/pub/PubDesign.h"

#include <algorithm>

using engine::Value;

namespace practice {

namespace {

Reply enter(Session& session, Player& player)
{
	// Signing in comes before toValue, so that the record sent to the client includes what it
	// changes.
	signIn(player);
	player.enter(session);
	return {{"user", player.toValue(player.server.now())}};
}

void announceDay(Player& player)
{
	announceSignIn(player);
	player.push("pushUpdateServerTime", {player.server.now()});
}

// The reply has no "user" if the account has no player on this server. The client then creates one.
Reply logIn(Session& session, int, std::string name, std::string password, Value, Value, Value, Value, int server_id)
{
	const Account* const account = session.server.accounts().signIn(name, password);
	if (!account) {
		return EMError::ACCOUNT_PWD_FAILED;
	}
	// Set as soon as name and password match, so it also holds for sessions that are turned away
	// below.
	session.hasSignedIn = true;
	if (account->isBanned || account->em_accountIdentity() == EMAccountIdentity::BLACK_LIST) {
		session.push("pushBlackUserInfo", {0});
		return EMError::BLACK_USER;
	}
	const ServerEntry* const entry = ServerEntry::find(server_id);
	if (!entry || !entry->isOpenTo(*account)) {
		return EMError::FAILED;
	}
	// The session is bound before the player is looked up, because create needs the binding when
	// there is none.
	session.server.enter(session, *account);
	session.server_id = server_id;
	Players& players = session.server.players;
	Player* player = players.of(account->name, server_id);
	// A full server turns away only accounts that would need a new player; those who have one
	// still get in.
	if (!player && !players.hasRoom(server_id)) {
		return EMError::REGISTER_MAX_LIMIT;
	}
	// An account with a first level above zero gets its player at once, under a free name, and
	// skips the creation by the client.
	if (!player && account->firstLevel() > 0) {
		const int lord = EMRoleType::MALE;
		player = &players.create(*account, server_id, players.freeName(lord), lord);
	}
	return player ? enter(session, *player) : Reply();
}

Reply logInToNewest(Session& session, int kind, std::string name, std::string password)
{
	// This request names no server, so the newest is taken. The empty values fill parameters that
	// logIn ignores.
	return logIn(session, kind, name, password, {}, {}, {}, {}, ServerEntry::newest().server_id);
}

Reply create(Session& session, std::string name, int, int em_roleType)
{
	Players& players = session.server.players;
	// Each account has one player.
	if (!session.account || players.of(session.account->name, session.server_id)) {
		return EMError::ACCOUNT_ERROR;
	}
	if (!isValidName(name, PubDesign::ROLE_NAMEMAXLEN) || !EMRoleType::constains(em_roleType)) {
		return EMError::NAME_INVAID;
	}
	if (players.hasName(name)) {
		return EMError::USER_NAME_EXISTS;
	}
	if (!players.hasRoom(session.server_id)) {
		return EMError::REGISTER_MAX_LIMIT;
	}
	return enter(session, players.create(*session.account, session.server_id, name, em_roleType));
}

// Those who are online and, if there are few, some of the others.
Reply others(Player& player)
{
	constexpr std::size_t crowd = 20;
	Value others = Value::list();
	std::vector<const Player*> offline;
	for (const Player* other : player.world.players()) {
		if (!other->online()) {
			offline.push_back(other);
		} else if (other != &player && others.size() < crowd) {
			others.append(walkerRecord(*other));
		}
	}
	// The loop above stops adding at crowd, so the subtraction can't go below zero.
	const std::size_t invited = std::min(crowd - others.size(), offline.size());
	for (std::size_t place = 0; place < invited; ++place) {
		// Picks are spread evenly over the list: with 100 offline and 20 places they are 0, 5, 10
		// and so on up to 95. With nobody offline, invited is 0 and the division is never reached.
		others.append(walkerRecord(*offline[place * offline.size() / invited]));
	}
	return {{"user", others}};
}

const Feature entering([](Answers& answer) {
	answer("login", logInToNewest);
	answer("loginMethodTwo", logIn);
	answer.greeting(announceDay);
	// Those who are in the game needn't sign in again to have the new day.
	answer.eachDay([](Player& player) {
		if (player.online()) {
			signIn(player);
			announceDay(player);
		}
	});

	answer("loadName", [](Session& session, int em_roleType) {
		return Reply{{"random_name", session.server.players.freeName(em_roleType)}};
	});
	answer("createUser", create);
	answer("createUserOperation", create);
	answer("createUserMethodThree", create);

	answer("loadMainSceneUserVOs", others);
	answer("syncStatus", [](Session&) {});
	answer("updateLife", [](Player& player) { player.repeat(&PlayerData::life); });
	answer("updateEnergy", [](Player& player) { player.repeat(&PlayerData::energy); });
	answer("updateStyleTicket", [](Player& player) { player.repeat(&PlayerData::styleTicket); });
});

} // namespace

} // namespace practice
