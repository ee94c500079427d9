#include "kq/model/HandlerCache.h"

#include "engine/Single.h"

HandlerCache& HandlerCache::getInstance()
{
	return engine::single<HandlerCache>();
}

void HandlerCache::add(std::function<void()> call, engine::Life owner)
{
	// This calls nothing, but drops the requests that have their replies. Reconnections are too rare to wait for them.
	calls.tell([](const auto&) {});
	calls.add(std::move(call), std::move(owner));
}

void HandlerCache::sendAgain()
{
	calls.tell([](const std::function<void()>& call) { call(); });
}
