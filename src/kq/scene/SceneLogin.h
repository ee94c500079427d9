#pragma once

#include "kq/scene/Scene.h"

#include <memory>

class AutomaticLogin;

// Signs the player in, between the loading of the design data and the game.
class SceneLogin : public Scene {
public:
	// The login shows one of these screens at a time.
	enum SubScreen { START = 1, REGISTER = 2, ACCOUNT = 3 };

	SceneLogin();

	// Shows another screen on the running login scene.
	static void change(SubScreen screen);
	// Repeats the sign-in for a player who is not signed in, or lets the player choose an account.
	static void signIn();

private:
	struct Reply;

	void onEnter() override;
	void dtor() override;
	void onConnectOk();
	void ChangeLoginFuncLayer(SubScreen screen);
	void listenTo(const Reply& reply);
	void signedIn(const Reply& reply, const Event& event);
	void UserLoginResponse(const Event& reply);

	engine::NodePtr CurrentLayer;
	std::shared_ptr<AutomaticLogin> automaticLogin;
};
