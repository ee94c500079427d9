/*
 * Keeps the accounts in a map by name, and a second map leads from identities to the same entries.
 * Signing in with an unknown name creates an account, and an unknown identity takes over a guest.
 * New accounts pass the hourly count in takesMore, and add files them. Other members hold plain
 * pointers to the entries until store writes the changed ones; this works since a std::map doesn't
 * move its entries.
 */
#include "practice/Accounts.h"

#include "engine/Clock.h"
#include "engine/Engine.h"
#include "practice/Stored.h"
#include "vtk/em/EMAccountIdentity.h"
#include "vtk/pub/PubDesign.h"

#include <crypt.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <random>
#include <string_view>
#include <utility>

namespace practice {

namespace {

constexpr std::string_view kind = "account";

// `setting` is the salt of a new hash, or a known hash to compare with.
std::string hashOf(const std::string& password, const std::string& setting)
{
	const auto work = std::make_unique<crypt_data>();
	const char* const hash = crypt_r(password.c_str(), setting.c_str(), work.get());
	// crypt_r reports a failure with null or with a text that begins with an asterisk. Both become
	// an empty text, which putHash and isPassword treat as a failure.
	return hash && *hash != '*' ? hash : "";
}

// False if the password is unreasonably long.
bool putHash(Account& account, const std::string& password)
{
	// A strong hash takes a few milliseconds. Without real time no account lasts, and the fastest one does.
	const bool isLasting = engine::Engine::current()->settings.realTime;
	// The library allocates the salt with malloc, hence std::free. Null in place of random bytes
	// makes it take its own from the system.
	const std::unique_ptr<char, decltype(&std::free)> salt(
	    isLasting ? crypt_gensalt_ra("$y$", 1, nullptr, 0) : crypt_gensalt_ra("$5$", 1000, nullptr, 0), std::free);
	const std::string hash = salt ? hashOf(password, salt.get()) : "";
	if (!hash.empty()) {
		account.passwordHash = hash;
	}
	return !hash.empty();
}

std::string randomText(int length)
{
	constexpr std::string_view letters = "abcdefghijkmnpqrstuvwxyz23456789";
	std::random_device dice;
	std::string text;
	while (std::ssize(text) < length) {
		// There are 32 letters, which divide the range of the dice evenly. Each one is equally
		// likely and adds five bits, so the 12 of a guest's name make 60.
		text += letters[dice() % letters.size()];
	}
	return text;
}

} // namespace

int Account::em_accountIdentity() const
{
	return name == "white"   ? EMAccountIdentity::WHITE_LIST
	       : name == "black" ? EMAccountIdentity::BLACK_LIST
	                         : EMAccountIdentity::COMMEN;
}

int Account::firstLevel() const
{
	// atoi stops at the first character that is no digit: "lv80-busy" gives 80. A name without a
	// number, such as "lvx", gives 0 and is raised to 1.
	return name.starts_with("lv") ? std::clamp(std::atoi(name.c_str() + 2), 1, PubDesign::MAX_USER_LEVEL) : 0;
}

Account* Accounts::signIn(const std::string& name, const std::string& password)
{
	Account* const known = find(name);
	if (!known) {
		return create(name, password);
	}
	return isPassword(*known, password) ? known : nullptr;
}

Account* Accounts::create(const std::string& name, const std::string& password)
{
	if (name.empty() || find(name)) {
		return nullptr;
	}
	Account account{.name = name, .isBanned = name == "banned"};
	// The limit is checked before the costly hash. A password that can't be hashed still uses up
	// one of the hour's accounts.
	return takesMore() && putHash(account, password) ? &add(std::move(account)) : nullptr;
}

Account* Accounts::createGuest()
{
	if (!takesMore()) {
		return nullptr;
	}
	std::string name;
	// add would replace an account of the same name, so the name has to be free.
	do {
		name = "guest" + randomText(12);
	} while (find(name));
	return &add({.name = name, .isGuest = true});
}

Account* Accounts::find(const std::string& name)
{
	const auto found = all.find(name);
	return found == all.end() ? nullptr : &found->second;
}

Account* Accounts::ofIdentity(const std::string& identity)
{
	// This does nothing for a known identity. For a new one, the empty name finds no guest, since
	// create refuses empty names, and bind makes a fresh account.
	bind(identity, "");
	const auto found = identities.find(identity);
	return found == identities.end() ? nullptr : found->second;
}

bool Accounts::bind(const std::string& identity, const std::string& guest)
{
	if (identities.contains(identity)) {
		return false;
	}
	Account* const account = find(guest);
	// A name that belongs to no guest, or to somebody who is no guest any more, leads to a new
	// account instead of that one.
	Account* const theirs = account && account->isGuest ? account : createGuest();
	if (!theirs) {
		return false;
	}
	theirs->isGuest = false;
	theirs->identity = identity;
	identities[identity] = theirs;
	changed.insert(theirs);
	return true;
}

bool Accounts::setPassword(Account& account, const std::string& password)
{
	const bool isSet = putHash(account, password);
	if (isSet) {
		changed.insert(&account);
	}
	return isSet;
}

std::string Accounts::setRandomPassword(Account& account)
{
	const std::string password = randomText(20);
	setPassword(account, password);
	return password;
}

bool Accounts::takesMore()
{
	constexpr int most = 1000;
	const std::int64_t now = engine::deviceClock().now() / (60 * 60);
	// The exchange stores the current hour and returns the previous one, so the first call in
	// another hour restarts the count.
	if (std::exchange(hour, now) != now) {
		createdInHour = 0;
	}
	// Newcomers are counted too but not refused: the 1001st account of an hour is created only for
	// one of them.
	return ++createdInHour <= most || isForNewcomer;
}

Account& Accounts::add(Account account)
{
	// The name is copied first, because the account is moved away in the statement that needs the
	// key.
	const std::string name = account.name;
	Account& added = all.insert_or_assign(name, std::move(account)).first->second;
	if (!added.identity.empty()) {
		identities[added.identity] = &added;
	}
	changed.insert(&added);
	return added;
}

void Accounts::restore(Storage& storage)
{
	for (const auto& [id, accounts] : storage.all(kind)) {
		for (const auto& [name, account] : accounts) {
			add(fromStored<Account>(account));
		}
	}
	// add has marked each account as changed, though storage holds it already. The other restore
	// keeps the marks, so that the next store writes its accounts one by one.
	changed.clear();
}

void Accounts::restore(const engine::Value& old)
{
	for (auto& [name, account] : fromStored<std::map<std::string, Account>>(old["all"])) {
		add(std::move(account));
	}
}

void Accounts::store(Storage& storage)
{
	for (const Account* const account : std::exchange(changed, {})) {
		storage.set({kind}, account->name, toStored(*account));
	}
}

bool isPassword(const Account& account, const std::string& password)
{
	// Guests have no hash, and a failed hashing returns an empty text as well. Without the first
	// test the two would match.
	return !account.passwordHash.empty() && hashOf(password, account.passwordHash) == account.passwordHash;
}

} // namespace practice
