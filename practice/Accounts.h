#pragma once

#include "vtk/em/EMAccountIdentity.h"

#include <map>
#include <string>

namespace practice {

struct Account {
	Account(std::string name, std::string password);

	const std::string name;
	std::string password;
	int em_accountIdentity = EMAccountIdentity::COMMEN;
	bool isBanned = false;
	// Nobody's in particular yet, so that whoever holds it may take it along.
	bool isGuest = false;
	// Of the player who waits on each server; 0: there is none before the client creates one.
	int firstLevel = 1;
};

// Everybody who has signed in since the practice server was started.
//
// Who is not known yet gets an account with the password that comes along, and on each server a player of level 1.
// Some names get more, or less:
//
//	lv10, lv80 ...   a player of that level
//	newcomer         no player, so that the way leads to the creation of one
//	white            may enter servers under maintenance
//	black            may enter no server
//	banned           may not even sign in
class Accounts {
public:
	// None when the password is wrong.
	Account* signIn(const std::string& name, const std::string& password);
	// None when the name is taken already, or is none.
	Account* create(const std::string& name, const std::string& password);
	// With a name and a password that nobody had to think of.
	Account& createGuest();
	// None when nobody is called so.
	Account* find(const std::string& name);

	// The account of somebody whom another company vouches for.
	Account& ofIdentity(const std::string& identity);
	// From now on the guest's account is theirs. False when they have one already.
	bool bind(const std::string& identity, const std::string& guest);

private:
	std::map<std::string, Account> accounts;
	std::map<std::string, Account*> identities;
	int guests = 0;
};

} // namespace practice
