#pragma once

#include <functional>
#include <map>
#include <string>

// Requests that must reach the server even if the line breaks before their answer: they are sent once more after the
// next login.
class HandlerCache {
public:
	static constexpr const char* RE_CONN_FIGHT = "HandlerCache.RE_CONN_FIGHT";
	static constexpr const char* RE_CONN_FIGHT2 = "HandlerCache.RE_CONN_FIGHT2";

	static HandlerCache& getInstance();

	// One request for each tag; none clears it.
	void setByTag(const std::string& tag, std::function<void()> handler);
	std::function<void()> getByTag(const std::string& tag) const;
	// Runs it and clears the tag.
	void doByTag(const std::string& tag);

private:
	std::map<std::string, std::function<void()>> _handlers;
};
