#pragma once

#include "engine/Life.h"
#include "engine/Scheduler.h"
#include "engine/Value.h"

#include <cstdint>
#include <functional>
#include <set>
#include <string>
#include <string_view>

namespace engine {

// Named settings that are kept between runs. Secrets belong in the Keyring.
//
// Numbers are stored as decimal text, so integer() also reads a number that was set as a text. Clients that run at the
// same time share the file: each of them writes only what it has changed itself.
class Store {
public:
	Store();
	~Store();

	// Both return "" or 0 for a name that isn't set.
	const std::string& text(std::string_view name) const { return entries[name].text(); }
	std::int64_t integer(std::string_view name) const;

	void set(std::string_view name, std::string_view text);
	void set(std::string_view name, std::int64_t number) { set(name, std::to_string(number)); }
	void remove(std::string_view name);

private:
	void change(std::string_view name, const Value& text);
	void saveIn(double seconds);
	void save();

	Value entries = Value::record();
	std::set<std::string, std::less<>> unsaved;
	Living living;
	Handle saving;
};

Store& store();

} // namespace engine
