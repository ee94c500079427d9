/*
 * Makes each of these accessors return its own base part of one single DataWarehouse, so that all
 * of them share the same state.
 */
#include "kq/model/DataWarehouse.h"

#include "engine/Single.h"

DataWarehouse& DataWarehouse::getInstance()
{
	return engine::single<DataWarehouse>();
}

CurrentLogin& CurrentLogin::getInstance()
{
	return DataWarehouse::getInstance();
}

GuideControls& GuideControls::getInstance()
{
	return DataWarehouse::getInstance();
}

Offers& Offers::getInstance()
{
	return DataWarehouse::getInstance();
}

SharedValues& SharedValues::getInstance()
{
	return DataWarehouse::getInstance();
}
