#pragma once

#include "engine/Life.h"
#include "engine/Scheduler.h"
#include "engine/Value.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// Settings and other small things that outlive the run, by name. No secrets: those belong into the keyring.
//
// Numbers are kept as decimal text, so one that was set as a text reads as a number too.
class Store {
public:
	Store();
	~Store();

	// "" or 0 when nothing was set.
	const std::string& text(std::string_view name) const { return entries[name].text(); }
	std::int64_t integer(std::string_view name) const;

	void set(std::string_view name, std::string_view text);
	void set(std::string_view name, std::int64_t number) { set(name, std::to_string(number)); }
	void remove(std::string_view name);

private:
	void saveSoon();
	void save();

	Value entries = Value::record();
	Living living;
	Handle saving;
};

Store& store();

} // namespace engine
