#pragma once

#include <map>
#include <string>
#include <typeindex>
#include <unordered_map>

namespace engine {

class Node;

// How many nodes of each class there are, on the screen or not: a class that only ever grows is held by somebody.
class Census {
public:
	void born(const Node& node);
	void gone(const Node& node);
	// By the names of the classes, those without nodes left out.
	std::map<std::string, int> living() const;

private:
	std::unordered_map<std::type_index, int> counts;
};

} // namespace engine
