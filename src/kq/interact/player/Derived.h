#pragma once

#include "kq/interact/player/CurrentPlayer.h"

#include <functional>
#include <optional>
#include <utility>
#include <vector>

// A value that is computed from fields of the player's record, such as the models of all heroes. It is computed when it
// is read for the first time, and again when one of its fields has changed since. Nobody has to invalidate it.
template <class T>
class Derived {
public:
	using Field = engine::Value User::*;

	// `compute` gets the record and the last value, whose parts it may reuse.
	Derived(std::vector<Field> fields, std::function<T(const User& user, const T& last)> compute)
	    : fields(std::move(fields)), compute(std::move(compute))
	{
	}

	const T& of(const User& user) const
	{
		if (!isCurrent(user)) {
			std::vector<engine::Value> read;
			for (const Field field : fields) {
				read.push_back(user.*field);
			}
			// The computation may read this value again, so the last one stays until the new one is complete.
			T next = compute(user, value);
			value = std::move(next);
			computedFrom = std::move(read);
		}
		return value;
	}

private:
	bool isCurrent(const User& user) const
	{
		if (computedFrom.size() != fields.size()) {
			return false;
		}
		for (std::size_t i = 0; i < fields.size(); ++i) {
			if (!(user.*fields[i] == computedFrom[i])) {
				return false;
			}
		}
		return true;
	}

	const std::vector<Field> fields;
	const std::function<T(const User&, const T&)> compute;
	mutable T value{};
	mutable std::vector<engine::Value> computedFrom;
};
