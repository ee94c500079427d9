/*
 * Frees unused pictures on request, reading the switch anew at each call.
 */
#include "kq/util/Caches.h"

#include "kq/util/Globals.h"

#include "engine/Picture.h"

void releaseCaches()
{
	if (!globals().NO_MEMORY_FREE) {
		engine::pictures().freeUnused();
	}
}
