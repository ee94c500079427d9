#pragma once

#include "engine/Life.h"

#include <functional>
#include <string>
#include <string_view>

class Event;

// The connections to the login server and the game server, and the way back after one was lost.
class ServerConnections {
public:
	using Callback = std::function<void()>;

	// Opens a connection of the type SOCKETTYPE_LOGIN or SOCKETTYPE_APP, and remembers how for reconnecting. By default
	// the player is signed in to the game server as soon as it is connected, and asked what to do if it can't be
	// reached.
	void SetConnect(std::string_view type, const std::string& client, const std::string& url, int port, bool retry,
	                Callback onSuccess = nullptr, Callback onFailure = nullptr);
	// Signs in to the chosen game server with the remembered login. Returns false if a part of that is missing.
	bool sendGameLogin();

	// The connection to the game server is lost: offers to reconnect, or to sign in again if a new game day has begun
	// and nothing is lost by it.
	void onConnectFail();
	void ReConnenct();
	void onConnectFail_Login();
	void ReConnenct_login();
	// From the game server back to the login server, so that the player can choose another server or account.
	void leaveGameServer();
	void gotoLoagin();
	void ExitGame();

	// From now on a player who is banned learns until when.
	void accountForbiddenListener();

private:
	struct Server {
		std::string client;
		std::string url;
		int port = 0;
		bool retry = false;
		Callback onSuccess;
		Callback onFailure;
	};

	void open(std::string_view type, const Server& server);
	void closeGame();
	void onConnectOk();
	void onLoginAgain(const Event& reply);
	void insist(const std::string& text, Callback onOk, Callback onCancel);

	Server app;
	Server login;
	// Each lives as long as the listener or the dialog of this name is needed.
	engine::Living listener_loginRes;
	engine::Living listener_forbidden;
	engine::Living openQuestion;
};
