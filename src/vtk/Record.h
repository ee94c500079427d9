#pragma once

#include "engine/Value.h"

#include <span>
#include <string_view>

// One thing as the servers know it: the fields that its class declares, none where nothing was sent.
//
// It is built from a received record, or from another Record that shares some of its fields.
class Record : public engine::Object {
public:
	// The server's name of the class.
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
