#pragma once

#include <cstddef>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>

// The members of plain structs, so that they can be stored without a list of them:
//
//	struct Ladder {
//		int rank = 0;
//		std::vector<int> defeated;
//	};
//	visitMembers(ladder, [](std::string_view name, auto& member) { ... }); // "rank" and "defeated"
//
// A struct can have up to 16 members and no base class.
namespace practice {

namespace members {

// Converts to everything, to try how many members a struct has.
struct Anything {
	template <class Type>
	operator Type() const;
};

template <class Struct, std::size_t... place>
consteval bool hasMembers(std::index_sequence<place...>)
{
	return requires
	{
		Struct{(static_cast<void>(place), Anything())...};
	};
}

template <class Struct, std::size_t tried = 0>
consteval std::size_t count()
{
	if constexpr (hasMembers<Struct>(std::make_index_sequence<tried + 1>())) {
		return count<Struct, tried + 1>();
	} else {
		return tried;
	}
}

template <class Struct>
constexpr auto all(Struct& it)
{
	constexpr std::size_t count = members::count<std::remove_const_t<Struct>>();
	static_assert(count <= 16, "split this struct into smaller ones");
	// clang-format off
	if constexpr (count == 0) { return std::tie(); }
	else if constexpr (count == 1) { auto& [a] = it; return std::tie(a); }
	else if constexpr (count == 2) { auto& [a, b] = it; return std::tie(a, b); }
	else if constexpr (count == 3) { auto& [a, b, c] = it; return std::tie(a, b, c); }
	else if constexpr (count == 4) { auto& [a, b, c, d] = it; return std::tie(a, b, c, d); }
	else if constexpr (count == 5) { auto& [a, b, c, d, e] = it; return std::tie(a, b, c, d, e); }
	else if constexpr (count == 6) { auto& [a, b, c, d, e, f] = it; return std::tie(a, b, c, d, e, f); }
	else if constexpr (count == 7) { auto& [a, b, c, d, e, f, g] = it; return std::tie(a, b, c, d, e, f, g); }
	else if constexpr (count == 8) { auto& [a, b, c, d, e, f, g, h] = it; return std::tie(a, b, c, d, e, f, g, h); }
	else if constexpr (count == 9) {
		auto& [a, b, c, d, e, f, g, h, i] = it;
		return std::tie(a, b, c, d, e, f, g, h, i);
	} else if constexpr (count == 10) {
		auto& [a, b, c, d, e, f, g, h, i, j] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j);
	} else if constexpr (count == 11) {
		auto& [a, b, c, d, e, f, g, h, i, j, k] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k);
	} else if constexpr (count == 12) {
		auto& [a, b, c, d, e, f, g, h, i, j, k, l] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k, l);
	} else if constexpr (count == 13) {
		auto& [a, b, c, d, e, f, g, h, i, j, k, l, m] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k, l, m);
	} else if constexpr (count == 14) {
		auto& [a, b, c, d, e, f, g, h, i, j, k, l, m, n] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k, l, m, n);
	} else if constexpr (count == 15) {
		auto& [a, b, c, d, e, f, g, h, i, j, k, l, m, n, o] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o);
	} else {
		auto& [a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p] = it;
		return std::tie(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p);
	}
	// clang-format on
}

// Compilers write the name of a member into the name of a function that has its address as a template argument. Only
// the address is used, so the example needs no definition.
template <class Struct>
struct Example {
	Struct it;
};
#pragma GCC diagnostic push
#ifdef __clang__ // warns where the struct belongs to an anonymous namespace
#pragma GCC diagnostic ignored "-Wundefined-internal"
#endif
template <class Struct>
extern const Example<Struct> example;
#pragma GCC diagnostic pop

template <class Member>
struct Address {
	const Member* member;
};
template <class Member>
Address(const Member*) -> Address<Member>;

// What follows the last colon or dot before the closing brackets.
consteval std::string_view lastName(std::string_view function)
{
	const std::size_t end = function.find(")}");
	const std::string_view text = function.substr(0, end == function.npos ? function.rfind('}') : end);
	return text.substr(text.find_last_of(":.") + 1);
}

template <auto address>
consteval std::string_view nameAt()
{
	return lastName(__PRETTY_FUNCTION__);
}

template <class Struct, std::size_t place>
constexpr std::string_view name = nameAt<Address{&std::get<place>(all(example<Struct>.it))}>();

} // namespace members

// Calls the function with the name of each member and the member itself, in their order.
template <class Struct>
void visitMembers(Struct& it, auto&& function)
{
	using Plain = std::remove_const_t<Struct>;
	[&]<std::size_t... place>(std::index_sequence<place...>)
	{
		[[maybe_unused]] const auto all = members::all(it);
		(function(members::name<Plain, place>, std::get<place>(all)), ...);
	}
	(std::make_index_sequence<members::count<Plain>()>());
}

// The name of a type without its namespaces.
template <class Type>
consteval std::string_view typeName()
{
	constexpr std::string_view function = __PRETTY_FUNCTION__;
	constexpr std::string_view before = "Type = ";
	const std::string_view text = function.substr(function.find(before) + before.size());
	const std::string_view whole = text.substr(0, text.find_first_of(";]"));
	return whole.substr(whole.find_last_of(':') + 1);
}

} // namespace practice
