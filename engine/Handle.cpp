/*
 * Hands out ids by counting up one shared Handle from 0.
 */
#include "engine/Handle.h"

#include "engine/Single.h"

namespace engine {

namespace {

struct Last : Handle {};

} // namespace

Handle newHandle()
{
	return {++single<Last>().id};
}

} // namespace engine
