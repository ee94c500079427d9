/*
 * Sends commands to the host by name with a list of arguments; the platform is checked at each
 * call, so callers need no check.
 */
#include "kq/sdk/calljava.h"

#include "host/PlatformBridge.h"

#include "engine/Director.h"

namespace {

void tell(std::string_view method, const std::vector<engine::Value>& arguments)
{
	if (engine::director().platform == engine::Platform::Android) {
		PlatformBridge::call(method, arguments);
	}
}

} // namespace

void calljava::AddTest(int code)
{
	tell("addTowNumber", {code, 3});
}

void calljava::Logout(const std::string& text)
{
	tell("Logout", {text});
}
