#pragma once

#include "practice/Members.h"
#include "practice/Stored.h"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace practice {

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
class States {
public:
	template <class State>
	State& of()
	{
		constexpr std::string_view name = typeName<State>();
		const auto found = states.find(name);
		if (found != states.end()) {
			if (auto* const known = dynamic_cast<Kept<State>*>(found->second.get())) {
				return known->state;
			}
			throw std::logic_error("two features keep a struct with the name " + std::string(name));
		}
		auto kept = std::make_unique<Kept<State>>();
		State& state = kept->state;
		states.emplace(name, std::move(kept));
		if constexpr (requires(Owner & owner) { state.begin(owner); }) {
			state.begin(static_cast<Owner&>(*this));
		}
		return state;
	}

	template <class State>
	const State& of() const
	{
		return const_cast<States*>(this)->template of<State>();
	}

private:
	struct AnyKept {
		virtual ~AnyKept() = default;
		virtual engine::Value toValue() const = 0;
	};
	template <class State>
	struct Kept : AnyKept {
		engine::Value toValue() const override { return toStored(state); }
		State state;
	};

	std::map<std::string_view, std::unique_ptr<AnyKept>> states;
};

} // namespace practice
