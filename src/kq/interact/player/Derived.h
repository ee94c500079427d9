#pragma once

#include "kq/interact/player/CurrentPlayer.h"
#include "kq/interact/player/PlayerValue.h"

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

// A value that is computed from fields of the player's record, such as the models of all heroes. It is computed when it
// is read for the first time, and again when one of its fields has changed since. Nobody has to invalidate it.
// Where it is declared, its type may be unknown; only `of` needs it.
template <class T>
class Derived {
public:
	Derived(std::vector<PlayerValue> fields, std::function<T(const User& user)> compute)
	    : fields(std::move(fields)), compute(std::move(compute))
	{
	}

	const T& of(const User& user) const
	{
		if (!isCurrent(user)) {
			if (value) {
				*value = compute(user);
			} else {
				value = std::make_shared<T>(compute(user));
			}
			computedFrom.clear();
			for (const PlayerValue& field : fields) {
				computedFrom.push_back(field(user));
			}
		}
		return *value;
	}

private:
	bool isCurrent(const User& user) const
	{
		if (computedFrom.size() != fields.size()) {
			return false;
		}
		for (std::size_t i = 0; i < fields.size(); ++i) {
			if (!(fields[i](user) == computedFrom[i])) {
				return false;
			}
		}
		return true;
	}

	const std::vector<PlayerValue> fields;
	const std::function<T(const User&)> compute;
	mutable std::shared_ptr<T> value;
	mutable std::vector<engine::Value> computedFrom;
};
