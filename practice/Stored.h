#pragma once

#include "engine/Value.h"
#include "practice/Members.h"
#include "vtk/Packing.h"

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <string>
#include <type_traits>
#include <utility>

// Turns what features keep into values that can be stored, and back. Besides plain structs and their members it knows
// numbers, enumerations, texts, optional things, collections and packed records.
//
// Members are found by their names. Later versions of a struct may therefore add, remove and move members: a member
// that wasn't stored keeps its initial value.
namespace practice {

namespace stored {

template <class Type>
constexpr bool isSimple = std::is_arithmetic_v<Type> || std::is_enum_v<Type>;
template <class Type>
constexpr bool isPacked = requires
{
	Type::length;
};
template <class Type>
constexpr bool isOptional = requires(Type it)
{
	it.has_value();
};
template <class Type>
constexpr bool isMap = requires
{
	typename Type::mapped_type;
};
template <class Type>
constexpr bool isSet = !isMap<Type> && requires
{
	typename Type::key_type;
};
// Such as std::array.
template <class Type>
constexpr bool isFixed = requires
{
	std::tuple_size<Type>::value;
};
template <class Type>
constexpr bool isCollection = requires(const Type it)
{
	it.begin();
};
// These become one byte string and the length of its records.
template <class Type>
constexpr bool isPackedCollection = false;
template <class Type>
requires(isCollection<Type> && !isFixed<Type> && !isSet<Type> &&
         !isMap<Type>) constexpr bool isPackedCollection<Type> = isPacked<typename Type::value_type>;

void add(auto& collection, auto thing)
{
	if constexpr (requires { collection.insert(thing); }) {
		collection.insert(std::move(thing));
	} else if constexpr (requires { collection.add(thing); }) {
		collection.add(std::move(thing));
	} else {
		collection.push_back(std::move(thing));
	}
}

// The first field of a record, which names it in most collections.
int keyOf(const auto& record)
{
	struct First {
		int key = 0;
		bool isRead = false;

		void operator()(int number, int) { key = std::exchange(isRead, true) ? key : number; }
		void skip(int) {}
	};
	First first;
	record.visit(record, first);
	return first.key;
}

// Appends what only the initial collection has, up to its length: a collection with a record for each row of a design
// table has grown with it.
template <class Collection>
void complete(Collection& read, const Collection& initial)
{
	for (const auto& record : initial) {
		const bool isKnown = std::ranges::count(read, keyOf(record), keyOf<typename Collection::value_type>) > 0;
		if (read.size() < initial.size() && !isKnown) {
			add(read, record);
		}
	}
	while (read.size() < initial.size()) {
		add(read, *(initial.begin() + read.size()));
	}
}

} // namespace stored

template <class Type>
engine::Value toStored(const Type& it)
{
	using engine::Value;
	if constexpr (std::is_enum_v<Type>) {
		return static_cast<std::underlying_type_t<Type>>(it);
	} else if constexpr (std::same_as<Type, Value>) {
		return deepCopy(it);
	} else if constexpr (std::convertible_to<Type, Value>) {
		return it;
	} else if constexpr (stored::isPacked<Type>) {
		return engine::Bytes{packed::write(it)};
	} else if constexpr (stored::isOptional<Type>) {
		return it ? Value::list({toStored(*it)}) : Value::list();
	} else if constexpr (stored::isPackedCollection<Type>) {
		return Value::record({{"length", Type::value_type::length}, {"records", pack(it)}});
	} else if constexpr (stored::isMap<Type>) {
		Value list = Value::list();
		for (const auto& [key, value] : it) {
			list.append(toStored(key));
			list.append(toStored(value));
		}
		return list;
	} else if constexpr (stored::isCollection<Type>) {
		Value list = Value::list();
		for (const auto& each : it) {
			list.append(toStored(each));
		}
		return list;
	} else {
		std::vector<Value::Field> members;
		visitMembers(it,
		             [&](std::string_view name, const auto& member) { members.emplace_back(name, toStored(member)); });
		return Value::record(std::move(members));
	}
}

// None and values of another kind leave the initial value.
template <class Type>
Type fromStored(const engine::Value& value, Type it = {})
{
	using engine::Value;
	const auto isTable = [&value] { return value.kind() == Value::Kind::Table; };
	if constexpr (std::same_as<Type, Value>) {
		return deepCopy(value);
	} else if constexpr (std::same_as<Type, bool>) {
		return value.kind() == Value::Kind::Flag ? value.flag() : it;
	} else if constexpr (stored::isSimple<Type>) {
		return value.kind() == Value::Kind::Number ? static_cast<Type>(value.number()) : it;
	} else if constexpr (std::same_as<Type, std::string>) {
		return value.kind() == Value::Kind::Text ? value.text() : it;
	} else if constexpr (stored::isPacked<Type>) {
		return value.kind() == Value::Kind::Bytes ? packed::read<Type>(value.text()) : it;
	} else if (!isTable()) {
		return it;
	} else if constexpr (stored::isOptional<Type>) {
		return value.size() > 0 ? Type(fromStored<typename Type::value_type>(value[1])) : Type();
	} else if constexpr (stored::isPackedCollection<Type>) {
		Type read;
		const std::size_t length = value["length"].integer();
		std::string_view bytes = value["records"].text();
		for (; length > 0 && bytes.size() >= length; bytes.remove_prefix(length)) {
			stored::add(read, packed::read<typename Type::value_type>(bytes.substr(0, length)));
		}
		stored::complete(read, it);
		return read;
	} else if constexpr (stored::isMap<Type>) {
		it.clear();
		for (std::size_t place = 0; place + 1 < value.size(); place += 2) {
			it.emplace(fromStored<typename Type::key_type>(value.items()[place]),
			           fromStored<typename Type::mapped_type>(value.items()[place + 1]));
		}
		return it;
	} else if constexpr (stored::isFixed<Type>) {
		for (std::size_t place = 0; place < std::min(it.size(), value.size()); ++place) {
			it[place] = fromStored(value.items()[place], it[place]);
		}
		return it;
	} else if constexpr (stored::isCollection<Type>) {
		it = {};
		for (const Value& each : value.items()) {
			stored::add(it, fromStored<typename Type::value_type>(each));
		}
		return it;
	} else {
		visitMembers(
		    it, [&value](std::string_view name, auto& member) { member = fromStored(value[name], std::move(member)); });
		return it;
	}
}

} // namespace practice
