/*
 * Keeps each value as AMF3 bytes in one SQLite table, in a row named by kind, id and name. The
 * constructor opens and prepares the file, and the insert statement it makes last serves all later
 * calls of set(). The first set() after a commit begins a transaction that commit() ends, so the
 * values in between reach the file together or not at all.
 */
#include "practice/Storage.h"

#include "engine/Amf3.h"
#include "engine/Log.h"

#include <sqlite3.h>

#include <stdexcept>
#include <system_error>

namespace practice {

namespace {

// SQLITE_STATIC makes SQLite keep the pointer without copying, so the text must outlive the
// stepping of the statement. Places count from 1, but the columns in bytesAt() from 0.
void bind(sqlite3_stmt* statement, int place, std::string_view text)
{
	sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
}

// The view points into memory of the statement and ends with its next step, so all() copies or
// decodes it at once.
std::string_view bytesAt(sqlite3_stmt* statement, int column)
{
	const void* const bytes = sqlite3_column_blob(statement, column);
	return {static_cast<const char*>(bytes), static_cast<std::size_t>(sqlite3_column_bytes(statement, column))};
}

} // namespace

Storage::Storage(const std::filesystem::path& file)
{
	std::error_code ignored;
	std::filesystem::create_directories(file.parent_path(), ignored);
	sqlite3* opened = nullptr;
	const int failure = sqlite3_open(file.c_str(), &opened);
	// Taken over before the check, because SQLite usually gives a handle even on failure: it must
	// be closed, and fail() reads its message.
	database.reset(opened);
	if (failure) {
		fail();
	}
	// Somebody may be copying the file.
	sqlite3_busy_timeout(database.get(), 5000);
	// With a write-ahead log, a commit waits for the disk only once.
	run("PRAGMA locking_mode = EXCLUSIVE");
	run("PRAGMA journal_mode = WAL");
	run("PRAGMA synchronous = FULL");
	run("CREATE TABLE IF NOT EXISTS kept (kind TEXT, id INTEGER, name TEXT, value BLOB, PRIMARY KEY (kind, id, name)) "
	    "WITHOUT ROWID");
	// Writes something in any case, to find out at once whether there is room on the disk.
	run("PRAGMA user_version = 1");
	writing = prepare("INSERT OR REPLACE INTO kept VALUES (?, ?, ?, ?)");
}

std::map<int, Storage::Values> Storage::all(std::string_view kind)
{
	std::map<int, Values> owners;
	const Statement reading = prepare("SELECT id, name, value FROM kept WHERE kind = ?");
	bind(reading.get(), 1, kind);
	int state = sqlite3_step(reading.get());
	for (; state == SQLITE_ROW; state = sqlite3_step(reading.get())) {
		const int id = sqlite3_column_int(reading.get(), 0);
		const std::string name(bytesAt(reading.get(), 1));
		if (auto value = engine::readAmf3(bytesAt(reading.get(), 2))) {
			owners[id].emplace(name, std::move(*value));
		} else {
			engine::log("the stored " + name + " of " + std::string(kind) + " " + std::to_string(id) +
			            " can't be read");
		}
	}
	// The loop also ends on an error, and a partial result must not pass for the whole.
	if (state != SQLITE_DONE) {
		fail();
	}
	return owners;
}

void Storage::set(const Owner& owner, std::string_view name, const engine::Value& value)
{
	const std::string bytes = engine::writeAmf3(value);
	if (bytes.empty()) {
		throw std::runtime_error(std::string(name) + " is too large to be stored");
	}
	// Begun only once the value has been encoded, so one that is too large leaves no transaction
	// open.
	if (!hasChanges) {
		run("BEGIN");
		hasChanges = true;
	}
	bind(writing.get(), 1, owner.kind);
	sqlite3_bind_int(writing.get(), 2, owner.id);
	bind(writing.get(), 3, name);
	sqlite3_bind_blob(writing.get(), 4, bytes.data(), static_cast<int>(bytes.size()), SQLITE_STATIC);
	const int state = sqlite3_step(writing.get());
	// Reset before the check, so that the statement can be used again even after a failure. Its
	// bindings still point to the bytes of this call, but the next one replaces all four.
	sqlite3_reset(writing.get());
	if (state != SQLITE_DONE) {
		fail();
	}
}

void Storage::commit()
{
	// COMMIT without a transaction would be an error. If it throws, hasChanges stays true and a
	// later call tries again.
	if (hasChanges) {
		run("COMMIT");
		hasChanges = false;
	}
}

Storage::Statement Storage::prepare(std::string_view sql)
{
	sqlite3_stmt* statement = nullptr;
	if (sqlite3_prepare_v2(database.get(), sql.data(), static_cast<int>(sql.size()), &statement, nullptr)) {
		fail();
	}
	return Statement(statement);
}

void Storage::run(std::string_view sql)
{
	const Statement statement = prepare(sql);
	int state = SQLITE_ROW;
	while (state == SQLITE_ROW) {
		state = sqlite3_step(statement.get());
	}
	if (state != SQLITE_DONE) {
		fail();
	}
}

void Storage::fail() const
{
	throw std::runtime_error(std::string("the worlds can't be stored: ") + sqlite3_errmsg(database.get()));
}

void Storage::Close::operator()(sqlite3* closed) const
{
	// SQLite refuses to close while statements are left. The member writing is declared after
	// database and is therefore destroyed first.
	sqlite3_close(closed);
}

void Storage::Close::operator()(sqlite3_stmt* statement) const
{
	sqlite3_finalize(statement);
}

} // namespace practice
