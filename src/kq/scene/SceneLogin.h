#pragma once

#include "kq/scene/Scene.h"

#include <memory>
#include <string_view>

class AutomaticLogin;

// Between the loading and the game: signs the player in and hosts the screens that this takes, one at a time.
class SceneLogin : public Scene {
public:
	// The screens, by the numbers under which they ask for each other.
	enum SubScreen { START = 1, REGISTER = 2, ACCOUNT = 3 };

	SceneLogin();

	// A new one at once, whatever runs.
	static void start();
	void ChangeLoginFuncLayer(SubScreen number);
	// On the newest one.
	static void change(SubScreen number);

	// The answers of the login server come here, whoever has asked it. Until then the spinner is up.
	static void await(const Request& request);
	// Nobody is signed in, and the player may try again.
	static void giveUp(std::string_view why);

private:
	struct Reply;

	void dtor() override;
	void play();
	void onConnectOk();
	void listenTo(const Reply& reply);
	void signedIn(const Reply& reply, const Event& answer);
	void UserLoginResponse(const Event& answer);

	engine::NodePtr CurrentLayer;
	std::shared_ptr<AutomaticLogin> automaticLogin;
};
