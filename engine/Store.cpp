/*
 * Keeps settings in memory and writes them to a JSON file a little later. The constructor reads
 * the file once. After that, a change goes into entries and its name into unsaved, and a timer
 * leads to save(), which puts just those names into what the file holds by then. The destructor
 * saves at once if that timer still runs. Without a writable path, nothing is read and no save is
 * scheduled.
 */
#include "engine/Store.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Single.h"

#include <charconv>
#include <optional>

namespace engine {

namespace {

std::filesystem::path storeFile()
{
	return files().writablePath() / "store.json";
}

// None if the file has no readable settings.
std::optional<Value> readStored(std::string* mistake = nullptr)
{
	const auto content = readFile(storeFile());
	const auto stored = content ? readJson(*content, mistake) : std::nullopt;
	return stored && stored->kind() == Value::Kind::Table ? stored : std::nullopt;
}

// Renames a file that can't be read, so that the next save doesn't overwrite it.
void moveAside(const std::filesystem::path& file, const std::string& mistake)
{
	std::error_code failure;
	std::filesystem::path aside;
	int number = 0;
	do {
		aside = file;
		aside += ".damaged" + std::to_string(++number);
	} while (std::filesystem::exists(aside, failure));
	std::filesystem::rename(file, aside, failure);
	log("the stored settings can't be read (" + mistake + ")" +
	    (failure ? "" : ", they are kept as " + aside.filename().string()));
}

} // namespace

Store::Store()
{
	std::error_code missing;
	if (files().writablePath().empty() || !std::filesystem::exists(storeFile(), missing)) {
		return;
	}
	std::string mistake = "not a file with settings";
	if (const auto stored = readStored(&mistake)) {
		entries = *stored;
	} else {
		moveAside(storeFile(), mistake);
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
	// Stops at the first character that doesn't belong to a number: "12px" gives 12. If there are
	// no digits, or the number exceeds 64 bits, it stays 0.
	std::from_chars(digits.data(), digits.data() + digits.size(), number);
	return number;
}

void Store::set(std::string_view name, std::string_view text)
{
	if (entries[name] != text) {
		change(name, text);
	}
}

void Store::remove(std::string_view name)
{
	if (!entries[name].isNone()) {
		change(name, {});
	}
}

// The short delay combines changes that follow one another, such as those of a slider that is being dragged.
void Store::change(std::string_view name, const Value& text)
{
	entries.set(name, text);
	unsaved.emplace(name);
	if (!files().writablePath().empty() && !scheduler().runs(saving)) {
		saveIn(0.2);
	}
}

void Store::saveIn(double seconds)
{
	saving = scheduler().once(
	    seconds, [this] { save(); }, living.life());
}

void Store::save()
{
	constexpr double retryDelay = 30;
	// Read again, since another client may have written meanwhile, and its changes to other names
	// must survive. A removed name is in unsaved too, so its none value replaces the stored one.
	Value latest = readStored().value_or(entries);
	for (const std::string& name : unsaved) {
		latest.set(name, entries[name]);
	}
	if (files().write(storeFile(), writeJson(latest))) {
		unsaved.clear();
	} else {
		// The names stay in unsaved for the next attempt. Until then change() starts no shorter
		// timer, so later changes wait for it as well.
		saveIn(retryDelay);
	}
}

Store& store()
{
	return single<Store>();
}

} // namespace engine
