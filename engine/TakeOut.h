#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

namespace engine {

// Removes all items that pass the test from the list and returns them. Their destructors may run callbacks that use the
// list, which is why the list is complete again before the items are destroyed.
template <class T, class Test>
std::vector<T> takeOut(std::vector<T>& list, Test test)
{
	const auto first = std::ranges::find_if(list, test);
	const auto taken = std::stable_partition(first, list.end(), std::not_fn(test));
	std::vector<T> out(std::make_move_iterator(taken), std::make_move_iterator(list.end()));
	list.erase(taken, list.end());
	return out;
}

} // namespace engine
