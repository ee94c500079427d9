#pragma once

#include "practice/Members.h"
#include "practice/Storage.h"
#include "practice/Stored.h"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

namespace practice {

// The part of States that doesn't depend on their types.
class StoredStates {
public:
	// Takes over what an earlier run has stored.
	void restore(Storage::Values values) { stored = std::move(values); }
	// Stores what has changed since the last call.
	void store(Storage& storage, const Storage::Owner& owner);
	// Tells that something about the owner may have changed.
	void touch() { isTouched = true; }

protected:
	bool isTouched = true;

	struct AnyState {
		virtual ~AnyState() = default;
		virtual engine::Value toValue() const = 0;

		bool mayHaveChanged = true;
		engine::Value stored;
	};

	std::map<std::string_view, std::unique_ptr<AnyState>> states;
	// Those that nobody has asked for yet.
	Storage::Values stored;
};

// What features keep for an owner, which is the server, a world or a player. A feature declares a plain struct in its
// own file, and of<Struct>() returns the one of this owner:
//
//	struct Ladder {
//		std::vector<int> places;
//		// Optional: called when the owner has none yet, also in worlds that are older than the feature.
//		void begin(World& world) { ... }
//	};
//	world.of<Ladder>().places
//
// Structs are stored by the names of the type and its members, see Stored.h. Call of() again for each request instead
// of keeping the reference: it tells the server that something may have changed.
template <class Owner>
class States : public StoredStates {
public:
	template <class State>
	State& of()
	{
		touch();
		constexpr std::string_view name = typeName<State>();
		const auto found = states.find(name);
		if (found == states.end()) {
			return create<State>(name);
		}
		auto* const known = dynamic_cast<Kept<State>*>(found->second.get());
		if (!known) {
			throw std::logic_error("two features keep a struct with the name " + std::string(name));
		}
		known->mayHaveChanged = true;
		return known->state;
	}
	template <class State>
	const State& of() const
	{
		return const_cast<States*>(this)->template of<State>();
	}

private:
	template <class State>
	struct Kept : AnyState {
		engine::Value toValue() const override { return toStored(state); }
		State state;
	};

	template <class State>
	State& create(std::string_view name)
	{
		const auto kept = new Kept<State>;
		states.emplace(name, kept);
		if (const auto known = stored.extract(std::string(name))) {
			kept->stored = known.mapped();
			kept->state = fromStored<State>(kept->stored);
		} else if constexpr (requires(Owner & owner) { kept->state.begin(owner); }) {
			kept->state.begin(static_cast<Owner&>(*this));
		}
		return kept->state;
	}
};

} // namespace practice
