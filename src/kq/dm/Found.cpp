/*
 * Logs a read through an empty Found, naming the type.
 */
#include "kq/dm/Found.h"

#include "engine/Log.h"

void logMissing(const std::type_info& type)
{
	engine::logMistake(engine::nameInCode(type.name()) + " is read, but was not found");
}
