#pragma once

#include <map>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace engine {

class Node;

// Counts the existing nodes of each class, visible or not, to find leaks.
class Census {
public:
	void born(const Node& node);
	void gone(const Node& node);
	// By class name, without classes that have no nodes.
	std::map<std::string, int> living() const;

private:
	std::unordered_map<std::type_index, int> counts;
};

} // namespace engine
