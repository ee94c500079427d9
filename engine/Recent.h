#pragma once

#include "engine/Engine.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>

namespace engine {

// A cache for things that are drawn in every frame. When it exceeds its limit, it drops the entries that the last frame
// did not use, so that it never holds much more than what is on the screen.
template <class Key, class Value>
class Recent {
public:
	explicit Recent(std::size_t limit) : limit(limit), tidyAt(limit) {}

	template <class Like>
	bool contains(const Like& key) const
	{
		return entries.contains(key);
	}

	// Makes the value at its first use. The reference is valid until the end of the frame.
	template <class Like, class Make>
	const Value& get(const Like& key, Make make)
	{
		Entry& entry = use(key);
		if (!entry.value) {
			entry.value = make();
		}
		return *entry.value;
	}

	// For a key that may change with every frame, for example the size of something that grows: returns null until the
	// same key has been used in several successive frames.
	template <class Like, class Make>
	const Value* getSteady(const Like& key, Make make)
	{
		Entry& entry = use(key);
		if (!entry.value && entry.steadySince + patience <= frameNumber()) {
			entry.value = make();
		}
		return entry.value ? &*entry.value : nullptr;
	}

private:
	static constexpr std::uint64_t patience = 6; // in frames

	struct Entry {
		std::optional<Value> value;
		std::uint64_t steadySince = 0;
		std::uint64_t lastUsed = 0;
	};

	template <class Like>
	Entry& use(const Like& key)
	{
		auto known = entries.find(key);
		if (known == entries.end()) {
			if (entries.size() >= tidyAt) {
				std::erase_if(entries, [](const auto& each) { return each.second.lastUsed + 1 < frameNumber(); });
				tidyAt = std::max(limit, entries.size() * 2);
			}
			known = entries.emplace(Key(key), Entry{}).first;
		}
		Entry& entry = known->second;
		if (entry.lastUsed + 1 < frameNumber()) {
			entry.steadySince = frameNumber();
		}
		entry.lastUsed = frameNumber();
		return entry;
	}

	std::size_t limit;
	std::size_t tidyAt;
	std::map<Key, Entry, std::less<>> entries;
};

} // namespace engine
