#include "practice/Accounts.h"

#include "vtk/pub/PubDesign.h"

#include <algorithm>
#include <cstdlib>

namespace practice {

Account::Account(std::string givenName, std::string password)
    : name(std::move(givenName)), password(std::move(password))
{
	if (name == "white") {
		em_accountIdentity = EMAccountIdentity::WHITE_LIST;
	} else if (name == "black") {
		em_accountIdentity = EMAccountIdentity::BLACK_LIST;
	} else if (name.starts_with("lv")) {
		firstLevel = std::clamp(std::atoi(name.c_str() + 2), 1, PubDesign::MAX_USER_LEVEL);
		isBusy = name.ends_with("-busy");
	}
	isBanned = name == "banned";
}

Account* Accounts::signIn(const std::string& name, const std::string& password)
{
	Account* const known = find(name);
	if (!known) {
		return create(name, password);
	}
	return known->password == password ? known : nullptr;
}

Account* Accounts::create(const std::string& name, const std::string& password)
{
	if (name.empty() || find(name)) {
		return nullptr;
	}
	return &accounts.try_emplace(name, name, password).first->second;
}

Account& Accounts::createGuest()
{
	Account* guest = nullptr;
	while (!guest) {
		const std::string number = std::to_string(++guests);
		guest = create("guest" + number, "pass" + number);
	}
	guest->isGuest = true;
	return *guest;
}

Account* Accounts::find(const std::string& name)
{
	const auto found = accounts.find(name);
	return found == accounts.end() ? nullptr : &found->second;
}

Account& Accounts::ofIdentity(const std::string& identity)
{
	bind(identity, "");
	return *identities.at(identity);
}

bool Accounts::bind(const std::string& identity, const std::string& guest)
{
	if (identities.contains(identity)) {
		return false;
	}
	Account* const account = find(guest);
	Account& theirs = account && account->isGuest ? *account : createGuest();
	theirs.isGuest = false;
	identities[identity] = &theirs;
	return true;
}

} // namespace practice
