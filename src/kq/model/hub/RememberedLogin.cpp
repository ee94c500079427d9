/*
 * Saves and reads login data under fixed keys: passwords in the keyring, everything else in the
 * store. Reading a password can also write, since secret() first moves an unprotected copy.
 */
#include "kq/model/hub/RememberedLogin.h"

#include "engine/Keyring.h"
#include "engine/Store.h"

using engine::keyring;
using engine::store;

namespace {

void remember(const char* key, const RememberedLogin::Given& value)
{
	// Only a missing value is skipped. An empty string is a given value and overwrites the stored
	// one.
	if (value) {
		store().set(key, *value);
	}
}

void rememberSecret(const char* key, const RememberedLogin::Given& value)
{
	if (value) {
		keyring().set(key, *value);
		// The plain copy must go, or secret() would find it on the next read and overwrite a newer
		// password with it. It goes last, so that the password is in the keyring before.
		store().remove(key);
	}
}

// Earlier versions kept passwords among the ordinary settings. Such a password moves to the protected storage.
std::string secret(const char* key)
{
	if (const std::string unprotected = store().text(key); !unprotected.empty()) {
		rememberSecret(key, unprotected);
	}
	return keyring().text(key);
}

} // namespace

void RememberedLogin::setLoginInfo(const Given& account, const Given& password, const Given& serverId,
                                   const Given& em_account)
{
	// The spelling of these keys is part of the stored data. With a corrected key, the values
	// already on devices would no longer be found.
	remember("RememberAccout", account);
	rememberSecret("RememberPassWords", password);
	remember("RememberServiceID", serverId);
	remember("RememberEmAccount", em_account);
}

RememberedLogin::LoginInfo RememberedLogin::getLoginInfo()
{
	return {store().text("RememberAccout"), secret("RememberPassWords"), store().text("RememberServiceID"),
	        store().text("RememberEmAccount")};
}

void RememberedLogin::setGavrelLonginInfo(const Given& pid, const Given& uid)
{
	remember("GavrelPid", pid);
	remember("GavrelUid", uid);
}

RememberedLogin::PlatformUser RememberedLogin::getGavrelLonginInfo()
{
	return {store().text("GavrelPid"), store().text("GavrelUid")};
}

void RememberedLogin::setVisitLoginInfo(const Given& account, const Given& password)
{
	remember("VisitAccout", account);
	rememberSecret("VisitPassWords", password);
}

RememberedLogin::Guest RememberedLogin::getVisitLoginInfo()
{
	return {store().text("VisitAccout"), secret("VisitPassWords")};
}
