/*
 * Runs the calls left in one shared list, on request.
 */
#include "kq/model/HandlerCache.h"

#include "engine/Single.h"

HandlerCache& HandlerCache::getInstance()
{
	return engine::single<HandlerCache>();
}

void HandlerCache::sendAgain()
{
	calls.tell([](const std::function<void()>& call) { call(); });
}
