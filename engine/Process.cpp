/*
 * Passes web addresses to the browser through SDL.
 */
#include "engine/Process.h"

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <SDL_misc.h>

namespace engine {

void Process::openAddress(const std::string& address)
{
	if (!address.starts_with("http://") && !address.starts_with("https://")) {
		log("refused to open an address that is not http or https");
		return;
	}
	// Recorded first, so the list also holds addresses that no browser shows.
	opened.push_back(address);
	if (Engine::current()->settings.realTime && SDL_OpenURL(address.c_str()) != 0) {
		log("the web page could not be opened");
	}
}

Process& process()
{
	return single<Process>();
}

} // namespace engine
