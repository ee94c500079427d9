#pragma once

#include <array>
#include <functional>
#include <string>

// The sign-in services that single editions are built with: two aggregators of app stores and a social network.
// Answers always come later than the question, some without one.

// The first aggregator.
class StoreAgent {
public:
	struct Settings {
		std::string applicationKey;
		std::string applicationSecret;
		std::string privateKey;
		std::string loginCheckAddress;
	};
	// When the player has signed in, the message holds the account.
	using ActionListener = std::function<void(int code, const std::string& message)>;
	static constexpr int ready = 0;
	static constexpr int signedIn = 2;

	class UserPlugin {
	public:
		void setActionListener(ActionListener heard) { listener = std::move(heard); }
		void login();

	private:
		ActionListener listener;
	};

	// None in a build without the aggregator.
	static StoreAgent* getInstance();
	// The build's own, from its environment; never part of the code.
	static Settings buildSettings();

	void init(const Settings& settings);
	void loadAllPlugins();
	void unloadAllPlugins();
	// JSON text that may name another edition and channel; or "".
	std::string getCustomParam() const;
	const UserPlugin* getUserPlugin() const { return script().hasUserPlugin ? &user : nullptr; }
	UserPlugin* getUserPlugin() { return script().hasUserPlugin ? &user : nullptr; }

	// What the service answers here.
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

// The second aggregator.
class StoreHub {
public:
	using Listener = std::function<void(const std::string& answer)>;

	void setInitListener(Listener heard);
	void setLoginListener(Listener heard) { signInListener = std::move(heard); }
	void login(const std::string& text);
	void logout(const std::string& text);
	void exit(Listener heard);
	void report(const std::string& key, const std::string& text);
	// Role id, role name, role level, zone id, zone name.
	void reportRole(const std::array<std::string, 5>& role);

	// Tells the client something that it did not ask for.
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

	void login(const std::string& permissions, SignInListener heard);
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
