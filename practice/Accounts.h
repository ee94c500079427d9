#pragma once

#include "practice/Storage.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>

namespace practice {

struct Account {
	std::string name;
	std::string passwordHash;
	// Guests can keep their account when they sign in with another company.
	bool isGuest = false;
	bool isBanned = false;
	// The company and the name there of somebody who signs in through it.
	std::string identity;

	// The name may choose special properties, see Accounts.
	int em_accountIdentity() const;
	// The level of the player that the account gets on each server. At 0 the client creates a new one.
	int firstLevel() const;
	bool isBusy() const { return firstLevel() > 0 && name.ends_with("-busy"); }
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
//
// Each account is stored on its own, so that signing up costs the same however many accounts there are. Clients that
// have signed in create only a limited number in an hour, so that a single one can't fill the disk with them.
class Accounts {
public:
	// Set while the server answers a client that hasn't signed in yet. It gets an account however many others there
	// were.
	bool isForNewcomer = false;

	// nullptr if the password is wrong, or if there were too many new accounts.
	Account* signIn(const std::string& name, const std::string& password);
	// nullptr if the name is empty or taken, the password is unreasonably long, or there were too many new accounts.
	Account* create(const std::string& name, const std::string& password);
	// Without a password, so that nobody can sign in yet. Whoever knows the name of a guest can bind the account to an
	// identity, so the name can't be guessed. nullptr if there were too many new accounts.
	Account* createGuest();
	// nullptr if there is no such account.
	Account* find(const std::string& name);

	// The account of somebody who has signed in with another company. nullptr if there were too many new accounts.
	Account* ofIdentity(const std::string& identity);
	// Turns the guest's account into the one of this identity. False if the identity has an account already, or if
	// there were too many new ones.
	bool bind(const std::string& identity, const std::string& guest);

	// False if the password is unreasonably long. The account then keeps its old one.
	bool setPassword(Account& account, const std::string& password);
	// For accounts whose owner doesn't type a password: the client gets a fresh one at each sign-in.
	std::string setRandomPassword(Account& account);

	void restore(Storage& storage);
	// Takes over the accounts of an earlier version, which stored all of them as one value.
	void restore(const engine::Value& old);
	// Stores what has changed since the last call.
	void store(Storage& storage);

private:
	// Counts another new account.
	bool takesMore();
	Account& add(Account account);

	std::map<std::string, Account> all;
	std::map<std::string, Account*> identities;
	std::set<const Account*> changed;
	std::int64_t hour = 0;
	int createdInHour = 0;
};

bool isPassword(const Account& account, const std::string& password);

} // namespace practice
