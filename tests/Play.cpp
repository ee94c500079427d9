#include "tests/Play.h"

#include "kq/Start.h"

#include "engine/Director.h"

using engine::director;

Play::Play(int edition) : Screen({.application = "app"}), edition(edition) {}

void Play::start()
{
	startGame({edition, server.address, server.port()});
}

void Play::reachLogin()
{
	start();
	waitFor("MainScene_Announcement");
	tap("T_Btn_Cancel");
}

void Play::signIn(const std::string& account, const std::string& password)
{
	waitFor("T_Btn_longin");
	type("T_Lo_accountContainer", account);
	type("T_Lo_passwardconfirmContainer", password);
	tap("T_Btn_longin");
	frames(3);
}

void Play::enterGame()
{
	waitFor("T_Btn_login");
	tap("T_Btn_login");
	waitFor("SceneMain");
}

void Play::play(const std::string& account)
{
	reachLogin();
	signIn(account);
	enterGame();
}

std::string Play::toast()
{
	return exists("T_Tips") ? text("T_Tips") : "";
}

std::string Play::question()
{
	return exists("Panel_TextBox/T_Text") ? text("Panel_TextBox/T_Text") : "";
}
