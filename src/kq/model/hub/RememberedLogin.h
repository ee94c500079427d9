#pragma once

#include <optional>
#include <string>

// The login data that the device keeps between runs. Passwords are kept in its protected storage. The setters leave
// values that are not given as they are.
class RememberedLogin {
public:
	using Given = std::optional<std::string>;

	struct LoginInfo {
		std::string account;
		std::string password;
		std::string serverId;
		std::string em_account;
	};
	static void setLoginInfo(const Given& account, const Given& password, const Given& serverId = {},
	                         const Given& em_account = {});
	static LoginInfo getLoginInfo();

	// The latest sign-in on the publisher's platform.
	struct PlatformUser {
		std::string pid;
		std::string uid;
	};
	static void setGavrelLonginInfo(const Given& pid, const Given& uid);
	static PlatformUser getGavrelLonginInfo();

	// The account that the login server created for a guest.
	struct Guest {
		std::string account;
		std::string password;
	};
	static void setVisitLoginInfo(const Given& account, const Given& password);
	static Guest getVisitLoginInfo();
};
