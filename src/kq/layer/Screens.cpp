/*
 * Keeps the list that ScreenEntry objects fill through add(), and creates screens from it by name.
 * An unknown name or a constructor that fails is logged and leads to a placeholder. The
 * placeholders come through create() as well, so both must be registered themselves.
 */
#include "kq/layer/Screens.h"

#include "engine/Log.h"
#include "engine/Safely.h"

#include <algorithm>
#include <filesystem>

namespace {

// Filled before the client starts, and never changed afterwards.
std::vector<screens::Registered>& registered()
{
	// Being local to the function, the list exists as soon as the first entry adds itself, in
	// whatever order the static objects of the files are initialized.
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

bool screens::isRegistered(std::string_view name)
{
	return std::ranges::find(all(), name, &Registered::name) != all().end();
}

void screens::complain(const std::type_info& screen, const std::string& what)
{
	engine::logMistake("the screen " + engine::nameInCode(screen.name()) + " " + what);
}

// Takes the place of a screen that can't be created.
static engine::NodePtr placeholderFor(std::string_view name)
{
	return screens::create(name.starts_with("Scene") ? "ScenePlaceholder" : "PlaceholderLayer", {name});
}

engine::NodePtr screens::create(std::string_view name, const Arguments& arguments)
{
	const auto screen = std::ranges::find(all(), name, &Registered::name);
	if (screen == all().end()) {
		engine::logMistake("unknown screen: " + std::string(name));
		return placeholderFor(name);
	}
	engine::NodePtr made;
	if (!engine::safely([&] { made = screen->make(arguments); })) {
		engine::log("the screen " + std::string(name) + " can't be opened");
		return placeholderFor(name);
	}
	// The name is set after the constructor has run, so a screen can't read it there.
	made->name = name;
	engine::log("opened " + screen->name + " (" + std::filesystem::path(screen->entry.file_name()).filename().string() +
	            ":" + std::to_string(screen->entry.line()) + ")");
	return made;
}
