#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

namespace engine {

// Takes all that pass the test out of the list and hands them over. What a function holds ends with it and may call
// back while it does: by then the list is in order again.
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
