#pragma once

#include "engine/Value.h"
#include "practice/Members.h"
#include "vtk/Packing.h"

#include <concepts>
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
concept Packed = requires
{
	Type::length;
};
template <class Type>
concept Simple = std::is_arithmetic_v<Type> || std::is_enum_v<Type>;
template <class Type>
concept Optional = requires(Type it)
{
	it.has_value();
};
template <class Type>
concept Map = requires
{
	typename Type::mapped_type;
};
template <class Type>
concept Set = requires
{
	typename Type::key_type;
}
&&!Map<Type>;
// Such as std::array.
template <class Type>
concept Fixed = requires
{
	std::tuple_size<Type>::value;
};
template <class Type>
concept Collection = requires(const Type it)
{
	it.begin();
};

} // namespace stored

template <class Type>
engine::Value toStored(const Type& it)
{
	using engine::Value;
	if constexpr (std::is_enum_v<Type>) {
		return static_cast<std::underlying_type_t<Type>>(it);
	} else if constexpr (std::convertible_to<Type, Value>) {
		return it;
	} else if constexpr (stored::Packed<Type>) {
		return engine::Bytes{packed::write(it)};
	} else if constexpr (stored::Optional<Type>) {
		return it ? Value::list({toStored(*it)}) : Value::list();
	} else if constexpr (stored::Map<Type>) {
		Value list = Value::list();
		for (const auto& [key, value] : it) {
			list.append(toStored(key));
			list.append(toStored(value));
		}
		return list;
	} else if constexpr (stored::Collection<Type>) {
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
		return value;
	} else if constexpr (std::same_as<Type, bool>) {
		return value.kind() == Value::Kind::Flag ? value.flag() : it;
	} else if constexpr (stored::Simple<Type>) {
		return value.kind() == Value::Kind::Number ? static_cast<Type>(value.number()) : it;
	} else if constexpr (std::same_as<Type, std::string>) {
		return value.kind() == Value::Kind::Text ? value.text() : it;
	} else if constexpr (stored::Packed<Type>) {
		return value.kind() == Value::Kind::Bytes ? packed::read<Type>(value.text()) : it;
	} else if (!isTable()) {
		return it;
	} else if constexpr (stored::Optional<Type>) {
		return value.size() > 0 ? Type(fromStored<typename Type::value_type>(value[1])) : Type();
	} else if constexpr (stored::Map<Type>) {
		it.clear();
		for (std::size_t place = 0; place + 1 < value.size(); place += 2) {
			it.emplace(fromStored<typename Type::key_type>(value.items()[place]),
			           fromStored<typename Type::mapped_type>(value.items()[place + 1]));
		}
		return it;
	} else if constexpr (stored::Fixed<Type>) {
		for (std::size_t place = 0; place < std::min(it.size(), value.size()); ++place) {
			it[place] = fromStored(value.items()[place], it[place]);
		}
		return it;
	} else if constexpr (stored::Collection<Type>) {
		it = {};
		for (const Value& each : value.items()) {
			if constexpr (stored::Set<Type>) {
				it.insert(fromStored<typename Type::key_type>(each));
			} else if constexpr (requires { it.add({}); }) {
				it.add(fromStored<std::remove_cvref_t<decltype(*it.begin())>>(each));
			} else {
				it.push_back(fromStored<typename Type::value_type>(each));
			}
		}
		return it;
	} else {
		visitMembers(
		    it, [&value](std::string_view name, auto& member) { member = fromStored(value[name], std::move(member)); });
		return it;
	}
}

} // namespace practice
