/*
 * Notes calls by name in the device's list, where their order can be read, and takes what it
 * answers from one Script per service. Scripted answers that go through answerLater() are looked
 * up only on delivery, so a Script that is changed after the call still counts.
 */
#include "host/Channels.h"

#include "host/Device.h"

#include "engine/Single.h"

#include <cstdlib>

namespace {

void record(const std::string& call)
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
	// getenv() returns null for a variable that is not set, and a std::string can't be built from
	// null.
	const auto setting = [](const char* name) {
		const char* value = std::getenv(name);
		return std::string(value ? value : "");
	};
	return {setting("STORE_AGENT_KEY"), setting("STORE_AGENT_SECRET"), setting("STORE_AGENT_PRIVATE_KEY"),
	        setting("STORE_AGENT_LOGIN_CHECK")};
}

void StoreAgent::init(const Settings&)
{
	record("StoreAgent init");
}

void StoreAgent::loadAllPlugins()
{
	record("StoreAgent loadAllPlugins");
}

void StoreAgent::unloadAllPlugins()
{
	record("StoreAgent unloadAllPlugins");
}

std::string StoreAgent::getCustomParam() const
{
	return script().customParameter;
}

void StoreAgent::UserPlugin::login()
{
	record("StoreAgent login");
	answerLater([this] {
		// A copy, because the listener may replace itself.
		if (const ActionListener called = listener) {
			called(script().code, script().message);
		}
	});
}

StoreHub::Script& StoreHub::script()
{
	return engine::single<Script>();
}

void StoreHub::setInitListener(Listener listener)
{
	// The closure owns the listener, since the parameter is gone by the time of the call.
	answerLater([listener = std::move(listener)] { listener(R"({"tag":"success"})"); });
}

void StoreHub::login(const std::string&)
{
	record("StoreHub login");
	answerLater([this] { say(script().login); });
}

void StoreHub::logout(const std::string&)
{
	record("StoreHub logout");
	answerLater([this] { say(R"({"result":"logout"})"); });
}

void StoreHub::exit(Listener listener)
{
	record("StoreHub exit");
	answerLater([listener = std::move(listener)] { listener(script().exit); });
}

void StoreHub::report(const std::string& key, const std::string& text)
{
	record("StoreHub report " + key + " " + text);
}

void StoreHub::reportRole(const std::array<std::string, 5>& role)
{
	// The role 7, Ann, 12, 3, East gives "StoreHub reportRole 7 Ann 12 3 East"; an empty text in
	// between leaves two spaces in a row.
	std::string call = "StoreHub reportRole";
	for (const std::string& text : role) {
		call += " " + text;
	}
	record(call);
}

void StoreHub::say(const std::string& answer)
{
	// The copy keeps the function alive if it sets another login listener while it runs. Without a
	// listener the answer is dropped.
	if (const Listener called = signInListener) {
		called(answer);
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

void SocialNetwork::login(const std::string&, SignInListener listener)
{
	record("SocialNetwork login");
	answerLater([this, listener = std::move(listener)] {
		// Set before the listener is called, so that it can already ask for the user id and the
		// token. A code other than 0 also ends an earlier sign-in.
		isSignedIn = script().code == 0;
		listener(script().code, "");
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
	record("SocialNetwork activateApp");
}
