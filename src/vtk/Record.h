#pragma once

#include "engine/Value.h"

#include <span>
#include <string_view>

// Base class of the records that servers send. Fields that were not sent are none.
//
// A record can be created from a received value or from another Record with some of the same fields.
class Record : public engine::Object {
public:
	// The name of the class on the server.
	std::string_view _class;

	const engine::Value& field(std::string_view name) const override;
	void set(std::string_view name, engine::Value value);

protected:
	struct Field {
		template <class Class>
		constexpr Field(std::string_view name, engine::Value Class::*member)
		    : name(name), member(static_cast<engine::Value Record::*>(member))
		{
		}

		std::string_view name;
		engine::Value Record::*member;
	};

	void fill(std::string_view serverClass, std::span<const Field> declared, const engine::Value& record);

private:
	std::span<const Field> fields;
};
