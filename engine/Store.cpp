#include "engine/Store.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <charconv>

namespace engine {

namespace {

std::filesystem::path storeFile()
{
	return files().writablePath() / "store.json";
}

} // namespace

Store::Store()
{
	const auto content = files().writablePath().empty() ? std::nullopt : readFile(storeFile());
	if (!content) {
		return;
	}
	std::string mistake = "not a record";
	const auto stored = readJson(*content, &mistake);
	if (stored && stored->kind() == Value::Kind::Table) {
		entries = *stored;
	} else {
		log("the stored settings are broken and begin anew: " + mistake);
	}
}

Store::~Store()
{
	if (scheduler().runs(saving)) {
		save();
	}
}

std::int64_t Store::integer(std::string_view name) const
{
	const std::string& digits = text(name);
	std::int64_t number = 0;
	std::from_chars(digits.data(), digits.data() + digits.size(), number);
	return number;
}

void Store::set(std::string_view name, std::string_view text)
{
	if (entries[name] != text) {
		entries.set(name, text);
		saveSoon();
	}
}

void Store::remove(std::string_view name)
{
	if (!entries[name].isNone()) {
		entries.set(name, {});
		saveSoon();
	}
}

// What changes together, or in every frame while a slider is drawn, is written once.
void Store::saveSoon()
{
	constexpr double soon = 0.2;
	if (!files().writablePath().empty() && !scheduler().runs(saving)) {
		saving = scheduler().once(
		    soon, [this] { save(); }, living.life());
	}
}

void Store::save()
{
	files().write(storeFile(), writeJson(entries));
}

Store& store()
{
	return single<Store>();
}

} // namespace engine
