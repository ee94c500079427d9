#pragma once

#include "engine/Value.h"

#include <cstdint>
#include <limits>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <variant>

// Base class of the records that servers send. Fields that were not sent are none, or 0 and empty if they have a type.
//
// A record can be created from a received value or from another Record with some of the same fields.
class Record : public engine::Object {
public:
	// The name of the class on the server.
	std::string_view _class;

	const engine::Value& field(std::string_view name) const override;
	void set(std::string_view name, const engine::Value& value);

protected:
	struct Field {
		using Member = std::variant<engine::Value Record::*, int Record::*, std::int64_t Record::*, bool Record::*,
		                            std::string Record::*>;

		template <class Class, class Type>
		constexpr Field(std::string_view name, Type Class::*member, int lowest = std::numeric_limits<int>::min(),
		                int highest = std::numeric_limits<int>::max())
		    : name(name), member(static_cast<Type Record::*>(member)), lowest(lowest), highest(highest)
		{
		}

		std::string_view name;
		Member member;
		// The range of an int.
		int lowest;
		int highest;
	};

	void fill(std::string_view serverClass, std::span<const Field> declared, const engine::Value& record);

private:
	void set(const Field& field, const engine::Value& value);

	std::span<const Field> fields;
	// The latest results of field() for members that aren't values.
	mutable std::map<std::string_view, engine::Value> converted;
};
