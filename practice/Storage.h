#pragma once

#include "engine/Value.h"

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

struct sqlite3;
struct sqlite3_stmt;

namespace practice {

// Keeps the worlds of a practice server in a file: values by their owner and name, such as "player" 10001 "coin".
// Nothing that was committed is lost, however the program or the machine stops.
//
// All functions throw std::runtime_error if the file can't be used.
class Storage {
public:
	struct Owner {
		std::string_view kind;
		int id = 0;
	};
	using Values = std::map<std::string, engine::Value, std::less<>>;

	// Creates the file if there is none.
	explicit Storage(const std::filesystem::path& file);

	// By the ids of all owners of a kind.
	std::map<int, Values> all(std::string_view kind);
	void set(const Owner& owner, std::string_view name, const engine::Value& value);
	// Waits until all values that were set before are on the disk.
	void commit();

private:
	struct Close {
		void operator()(sqlite3* database) const;
		void operator()(sqlite3_stmt* statement) const;
	};
	using Statement = std::unique_ptr<sqlite3_stmt, Close>;

	Statement prepare(std::string_view sql);
	void run(std::string_view sql);
	[[noreturn]] void fail() const;

	std::unique_ptr<sqlite3, Close> database;
	Statement writing;
	bool hasChanges = false;
};

} // namespace practice
