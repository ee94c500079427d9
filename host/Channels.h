#pragma once

#include <array>
#include <functional>
#include <string>

// Stand-ins for the sign-in services of some editions: two aggregators of app stores and a social network. They call
// their listeners asynchronously. What they answer is set by a Script.

// The first store aggregator.
class StoreAgent {
public:
	struct Settings {
		std::string applicationKey;
		std::string applicationSecret;
		std::string privateKey;
		std::string loginCheckAddress;
	};
	// After a sign-in the message is a JSON text with the account.
	using ActionListener = std::function<void(int code, const std::string& message)>;
	static constexpr int ready = 0;
	static constexpr int signedIn = 2;

	class UserPlugin {
	public:
		void setActionListener(ActionListener newListener) { listener = std::move(newListener); }
		void login();

	private:
		ActionListener listener;
	};

	// Null in editions without the aggregator.
	static StoreAgent* getInstance();
	// Read from environment variables, since keys don't belong in the code.
	static Settings buildSettings();

	void init(const Settings& settings);
	void loadAllPlugins();
	void unloadAllPlugins();
	// A JSON text that may override the edition and the channel, or "".
	std::string getCustomParam() const;
	const UserPlugin* getUserPlugin() const { return script().hasUserPlugin ? &user : nullptr; }
	UserPlugin* getUserPlugin() { return script().hasUserPlugin ? &user : nullptr; }

	struct Script {
		bool present = false;
		bool hasUserPlugin = true;
		std::string customParameter;
		int code = signedIn;
		std::string message = R"({"account":"practice-player","pwd":"practice"})";
	};
	static Script& script();

private:
	UserPlugin user;
};

// The second store aggregator.
class StoreHub {
public:
	using Listener = std::function<void(const std::string& answer)>;

	void setInitListener(Listener listener);
	void setLoginListener(Listener listener) { signInListener = std::move(listener); }
	void login(const std::string& text);
	void logout(const std::string& text);
	void exit(Listener listener);
	void report(const std::string& key, const std::string& text);
	// Role id, role name, role level, zone id, zone name.
	void reportRole(const std::array<std::string, 5>& role);

	// Calls the login listener, as the store also does without a request of the client.
	void say(const std::string& answer);

	struct Script {
		std::string login =
		    R"({"result":"success","productCode":"kq","channelId":"1","channelUserId":"practice-player",)"
		    R"("token":"practice-token"})";
		std::string exit = R"({"result":"exit"})";
	};
	static Script& script();

private:
	Listener signInListener;
};

// The social network of the overseas editions.
class SocialNetwork {
public:
	// 0 means signed in.
	using SignInListener = std::function<void(int code, const std::string& message)>;

	static SocialNetwork& getInstance();

	void login(const std::string& permissions, SignInListener listener);
	void logout() { isSignedIn = false; }
	bool isLoggedIn() const { return isSignedIn; }
	std::string getUserID() const;
	std::string getAccessToken() const;
	void activateApp();
	std::string getSDKVersion() const { return "practice"; }

	struct Script {
		int code = 0;
		std::string userId = "practice-friend";
		std::string token = "practice-token";
	};
	static Script& script();

private:
	bool isSignedIn = false;
};
