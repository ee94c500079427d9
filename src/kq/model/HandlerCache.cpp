#include "kq/model/HandlerCache.h"

#include "engine/Single.h"

HandlerCache& HandlerCache::getInstance()
{
	return engine::single<HandlerCache>();
}

void HandlerCache::setByTag(const std::string& tag, std::function<void()> handler)
{
	_handlers[tag] = std::move(handler);
}

std::function<void()> HandlerCache::getByTag(const std::string& tag) const
{
	const auto parked = _handlers.find(tag);
	return parked == _handlers.end() ? nullptr : parked->second;
}

void HandlerCache::doByTag(const std::string& tag)
{
	if (const auto handler = getByTag(tag)) {
		handler();
		// Whatever it has parked under the tag meanwhile goes too.
		_handlers.erase(tag);
	}
}
