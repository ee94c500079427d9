/*
 * Keeps the makers of screens in one list and creates screens from it by name.
 */
#include "kq/util/Screens.h"

#include "kq/layer/Placeholder.h"

#include "engine/Log.h"

#include <algorithm>

namespace {

// Filled before the client starts, and never changed afterwards.
std::vector<screens::Registered>& registered()
{
	// Built at the first call, so static entries in other source files can register in whatever
	// order they are initialised.
	static std::vector<screens::Registered> all;
	return all;
}

} // namespace

void screens::add(Registered screen)
{
	registered().push_back(std::move(screen));
}

const std::vector<screens::Registered>& screens::all()
{
	return registered();
}

engine::NodePtr screens::create(std::string_view name, const Arguments& arguments)
{
	// If a name is registered twice, the first entry wins.
	const auto screen = std::ranges::find(all(), name, &Registered::name);
	if (screen != all().end()) {
		return screen->make(arguments);
	}
	engine::log("no such screen yet: " + std::string(name));
	return placeholderFor(name);
}
