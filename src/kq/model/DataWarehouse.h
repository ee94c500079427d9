#pragma once

#include "engine/Node.h"
#include "engine/Scheduler.h"
#include "engine/Value.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

class Event;
class SceneLogin;
class ZKGameScene;

// The hub of the client: the player's sign-in, remembered across runs; the way back when the line breaks; and the
// colours, controls and values that screens share.
class DataWarehouse {
public:
	static DataWarehouse& getInstance();
	DataWarehouse();

	static constexpr engine::Color ColorWhite{255, 255, 255};
	static constexpr engine::Color ColorRed{255, 0, 0};
	static constexpr engine::Color ColorGreen{48, 218, 0};
	static constexpr engine::Color ColorBlue{14, 173, 255};
	static constexpr engine::Color ColorPurple{247, 7, 244};
	static constexpr engine::Color ColorOrange{255, 139, 14};
	static constexpr engine::Color ColorGrey{174, 174, 174};
	static constexpr engine::Color ColorYellow{255, 233, 42};
	static constexpr engine::Color ColorToGrey{50, 50, 50};
	static constexpr engine::Color beautyColorGreen = ColorGreen;
	static constexpr engine::Color beautyColorBlue = ColorBlue;
	static constexpr engine::Color beautyColorPurple{241, 9, 255};
	static constexpr engine::Color beautyColorOrange = ColorPurple;
	static constexpr engine::Color beautyColorYellow{241, 255, 0};

	// Of rich texts.
	static constexpr const char* fontColorWhite = "ffffff";
	static constexpr const char* fontColorRed = "ff0000";
	static constexpr const char* fontColorGreen = "30da00";
	static constexpr const char* fontColorBlue = "0eadff";
	static constexpr const char* fontColorPurple = "f707f4";
	static constexpr const char* fontColorOrange = "ff8b0e";
	static constexpr const char* fontColorGrey = "aeaeae";
	static constexpr const char* fontColorYellow = "ffe92a";

	// The remembered sign-in. Passwords lie in the phone's protected storage; what is not given stays as it is.
	using Given = std::optional<std::string>;
	struct LoginInfo {
		std::string account;
		std::string password;
		std::string serverId;
		std::string em_account;
	};
	void setLoginInfo(const Given& account, const Given& password, const Given& serverId = {},
	                  const Given& em_account = {});
	LoginInfo getLoginInfo() const;

	// Of the publisher's platform.
	struct PlatformUser {
		std::string pid;
		std::string uid;
	};
	void setGavrelLonginInfo(const Given& pid, const Given& uid);
	PlatformUser getGavrelLonginInfo() const;

	// The account that the server made for a player without one.
	struct Guest {
		std::string account;
		std::string password;
	};
	void setVisitLoginInfo(const Given& account, const Given& password);
	Guest getVisitLoginInfo() const;

	// The sign-in of this run, in memory only.
	int em_account;
	engine::Value eMPlatformChannel;
	int account_type = 1;
	engine::Value ServiceInfos = engine::Value::list();
	std::string serverName;
	std::string guildName;
	engine::Value serverCreateTime;
	// As sent with the latest game login.
	std::string MyAccount;
	std::string MyPasswords;
	std::string version;
	std::string deviceId;
	std::string os;
	std::string screenResolution;

	// The one on the screen; none in the game.
	SceneLogin* sceneLogin = nullptr;
	// The city, while the player is in it.
	ZKGameScene* sceneMain = nullptr;

	// Opens a connection, and remembers how for the next time. Without functions the hub itself answers for what
	// becomes of it.
	using Call = std::function<void()>;
	void SetConnect(std::string_view type, const std::string& client, const std::string& url, int port, bool retry,
	                Call onSuccess = nullptr, Call onFailure = nullptr);
	// Signs in to the chosen game server with what is remembered. False when that is not enough.
	bool sendGameLogin();
	// What a successful sign-in has brought.
	void takeServers(const Event& answer);
	// The game server doesn't let the player in: another server may, or another account.
	void onLoginRefused();

	// The game's line is lost: back into the game, or to the login when a new game day has begun.
	void onConnectFail();
	void ReConnenct();
	void onConnectFail_Login();
	void ReConnenct_login();
	void gotoLoagin();
	void ExitGame();
	// Tells a player who has been banned until when.
	void accountForbiddenListener();

	// The game server's clock at its last word on it; 0 before that.
	std::int64_t timeServer = 0;

	// The controls that the new-player guide may point at, by their keys.
	void registWiget(engine::Node& widget, const std::string& key);
	void unRegistWiget(const std::string& key) { widgets.erase(key); }
	void unRegistAllWigets() { widgets.clear(); }
	engine::Node* findWiget(const std::string& key) const;

	// The news, over the parent or the running scene.
	void showNotice(engine::Node* parent, std::function<void()> onClose);
	// An overlay with a bar that follows what the scene itself says about its loading.
	void showLoading(ZKGameScene& scene);
	void removeLoading();
	// In a fight the keys of the phone do nothing.
	void addHomeListener(const engine::Scene& scene);
	void removeHomeListener();

private:
	struct Line {
		std::string client;
		std::string url;
		int port = 0;
		bool retry = false;
		Call onSuccess;
		Call onFailure;
	};
	struct Registered {
		engine::Node* widget;
		engine::Life life;
	};

	void open(std::string_view type, const Line& line);
	void leaveGame();
	void onConnectOk();
	void onLoginAgain(const engine::Value& em_error);
	bool hasGameDayTurned() const;

	Line app;
	Line login;
	// Each hears one thing, until its life ends.
	engine::Living listener_loginRes;
	engine::Living listener_forbidden;
	engine::Handle homeListener;
	std::map<std::string, Registered> widgets;
};
