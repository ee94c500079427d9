#include "host/Channels.h"

#include "host/Device.h"

#include "engine/Single.h"

#include <cstdlib>

namespace {

void note(const std::string& call)
{
	device().calls.push_back(call);
}

} // namespace

StoreAgent::Script& StoreAgent::script()
{
	return engine::single<Script>();
}

StoreAgent* StoreAgent::getInstance()
{
	return script().present ? &engine::single<StoreAgent>() : nullptr;
}

StoreAgent::Settings StoreAgent::buildSettings()
{
	const auto setting = [](const char* name) {
		const char* value = std::getenv(name);
		return std::string(value ? value : "");
	};
	return {setting("STORE_AGENT_KEY"), setting("STORE_AGENT_SECRET"), setting("STORE_AGENT_PRIVATE_KEY"),
	        setting("STORE_AGENT_LOGIN_CHECK")};
}

void StoreAgent::init(const Settings&)
{
	note("StoreAgent init");
}

void StoreAgent::loadAllPlugins()
{
	note("StoreAgent loadAllPlugins");
}

void StoreAgent::unloadAllPlugins()
{
	note("StoreAgent unloadAllPlugins");
}

std::string StoreAgent::getCustomParam() const
{
	return script().customParameter;
}

void StoreAgent::UserPlugin::login()
{
	note("StoreAgent login");
	answerLater([this] {
		// The listener may put another in its place.
		if (const ActionListener heard = listener) {
			heard(script().code, script().message);
		}
	});
}

StoreHub::Script& StoreHub::script()
{
	return engine::single<Script>();
}

void StoreHub::setInitListener(Listener heard)
{
	answerLater([heard = std::move(heard)] { heard(R"({"tag":"success"})"); });
}

void StoreHub::login(const std::string&)
{
	note("StoreHub login");
	answerLater([this] { say(script().login); });
}

void StoreHub::logout(const std::string&)
{
	note("StoreHub logout");
	answerLater([this] { say(R"({"result":"logout"})"); });
}

void StoreHub::exit(Listener heard)
{
	note("StoreHub exit");
	answerLater([heard = std::move(heard)] { heard(script().exit); });
}

void StoreHub::report(const std::string& key, const std::string& text)
{
	note("StoreHub report " + key + " " + text);
}

void StoreHub::reportRole(const std::array<std::string, 5>& role)
{
	std::string call = "StoreHub reportRole";
	for (const std::string& text : role) {
		call += " " + text;
	}
	note(call);
}

void StoreHub::say(const std::string& answer)
{
	if (const Listener heard = signInListener) {
		heard(answer);
	}
}

SocialNetwork::Script& SocialNetwork::script()
{
	return engine::single<Script>();
}

SocialNetwork& SocialNetwork::getInstance()
{
	return engine::single<SocialNetwork>();
}

void SocialNetwork::login(const std::string&, SignInListener heard)
{
	note("SocialNetwork login");
	answerLater([this, heard = std::move(heard)] {
		isSignedIn = script().code == 0;
		heard(script().code, "");
	});
}

std::string SocialNetwork::getUserID() const
{
	return isSignedIn ? script().userId : "";
}

std::string SocialNetwork::getAccessToken() const
{
	return isSignedIn ? script().token : "";
}

void SocialNetwork::activateApp()
{
	note("SocialNetwork activateApp");
}
