/*
 * Writes to storage the states handed out since the last call, but only if their content differs
 * from the stored copy.
 */
#include "practice/States.h"

namespace practice {

void StoredStates::store(Storage& storage, const Storage::Owner& owner)
{
	for (const auto& [name, state] : states) {
		if (!std::exchange(state->mayHaveChanged, false)) {
			continue;
		}
		engine::Value value = state->toValue();
		if (!sameContent(value, state->stored)) {
			storage.set(owner, name, value);
			state->stored = std::move(value);
		}
	}
}

} // namespace practice
