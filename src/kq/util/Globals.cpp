/*
 * Hands out one shared object by mutable reference, so changes reach later readers.
 */
#include "kq/util/Globals.h"

#include "engine/Single.h"

Globals& globals()
{
	return engine::single<Globals>();
}
