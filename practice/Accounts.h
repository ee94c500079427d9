#pragma once

#include "vtk/em/EMAccountIdentity.h"

#include <map>
#include <string>

namespace practice {

struct Account {
	// The name may choose special properties, see Accounts.
	Account(std::string name, std::string password);

	const std::string name;
	std::string password;
	int em_accountIdentity = EMAccountIdentity::COMMEN;
	bool isBanned = false;
	// Guests can keep their account when they sign in with another company.
	bool isGuest = false;
	// The level of the player that the account gets on each server. At 0 the client creates a new one.
	int firstLevel = 0;
	bool isBusy = false;
};

// The accounts of the login server. An unknown account is created with the password of its first login. It has no
// player yet, so the client creates one, who is led through his first steps. Special names:
//
//	lv1, lv80 ...    a player of that level on every server, who needs no guide
//	lv80-busy ...    such a player who can do, improve or take something on every screen, so that marks and buttons show
//	lv1-guanyu ...   another player of that level
//	white            may enter servers under maintenance
//	black            may not enter any server
//	banned           may not sign in
class Accounts {
public:
	// nullptr if the password is wrong.
	Account* signIn(const std::string& name, const std::string& password);
	// nullptr if the name is empty or taken.
	Account* create(const std::string& name, const std::string& password);
	Account& createGuest();
	// nullptr if there is no such account.
	Account* find(const std::string& name);

	// The account of somebody who has signed in with another company.
	Account& ofIdentity(const std::string& identity);
	// Turns the guest's account into the one of this identity. False if the identity has an account already.
	bool bind(const std::string& identity, const std::string& guest);

private:
	std::map<std::string, Account> accounts;
	std::map<std::string, Account*> identities;
	int guests = 0;
};

} // namespace practice
