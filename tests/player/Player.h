/*
 * Gives tests a running engine, the design tables they name and a shared user whose record holds
 * only the id 1 until they write packed fields into it.
 */
#pragma once

#include "engine/Engine.h"
#include "kq/interact/InteractUser.h"
#include "kq/model/PubModel.h"

#include <gtest/gtest.h>

#include <initializer_list>

// A player whose record the tests write.
class PlayerTest : public testing::Test {
protected:
	explicit PlayerTest(std::initializer_list<const char*> designTables)
	{
		for (const char* table : designTables) {
			EXPECT_EQ(PubModel::getInstance().load(table), "");
		}
		player.updateUser(engine::Value::record({{"id", 1}}));
	}

	engine::Engine running{{.application = "app"}};
	InteractUser& player = InteractUser::getInstance();
};
