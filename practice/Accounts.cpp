#include "practice/Accounts.h"

#include "engine/Engine.h"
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

// `setting` is the salt of a new hash, or a known hash to compare with.
std::string hashOf(const std::string& password, const std::string& setting)
{
	const auto work = std::make_unique<crypt_data>();
	const char* const hash = crypt_r(password.c_str(), setting.c_str(), work.get());
	return hash && *hash != '*' ? hash : "";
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
	return setPassword(account, password) ? &all.emplace(name, std::move(account)).first->second : nullptr;
}

Account& Accounts::createGuest()
{
	std::size_t number = 1;
	while (find("guest" + std::to_string(number))) {
		++number;
	}
	Account& guest = all["guest" + std::to_string(number)];
	guest.name = "guest" + std::to_string(number);
	guest.isGuest = true;
	return guest;
}

Account* Accounts::find(const std::string& name)
{
	const auto found = all.find(name);
	return found == all.end() ? nullptr : &found->second;
}

Account& Accounts::ofIdentity(const std::string& identity)
{
	bind(identity, "");
	return std::ranges::find(all, identity, [](const auto& entry) { return entry.second.identity; })->second;
}

bool Accounts::bind(const std::string& identity, const std::string& guest)
{
	if (std::ranges::any_of(all, [&](const auto& entry) { return entry.second.identity == identity; })) {
		return false;
	}
	Account* const account = find(guest);
	Account& theirs = account && account->isGuest ? *account : createGuest();
	theirs.isGuest = false;
	theirs.identity = identity;
	return true;
}

bool isPassword(const Account& account, const std::string& password)
{
	return !account.passwordHash.empty() && hashOf(password, account.passwordHash) == account.passwordHash;
}

bool setPassword(Account& account, const std::string& password)
{
	// A strong hash takes a few milliseconds. Without real time no account lasts, and the fastest one does.
	const bool isLasting = engine::Engine::current()->settings.realTime;
	const std::unique_ptr<char, decltype(&std::free)> salt(
	    isLasting ? crypt_gensalt_ra("$y$", 1, nullptr, 0) : crypt_gensalt_ra("$5$", 1000, nullptr, 0), std::free);
	const std::string hash = salt ? hashOf(password, salt.get()) : "";
	if (!hash.empty()) {
		account.passwordHash = hash;
	}
	return !hash.empty();
}

std::string setRandomPassword(Account& account)
{
	constexpr std::string_view letters = "abcdefghijkmnpqrstuvwxyz23456789";
	std::random_device dice;
	std::string password;
	for (int length = 0; length < 20; ++length) {
		password += letters[dice() % letters.size()];
	}
	setPassword(account, password);
	return password;
}

} // namespace practice
