/*
 * Turns a record into bytes by passing the packer to the record's travel(), which calls it back
 * for the parts. Everything lands in one buffer, in the order of these calls.
 */
#pragma once

#include "engine/Bytes.h"

#include <array>
#include <string>

namespace practice {

// Writes numbers and records as they travel in byte strings.
class Packing {
public:
	template <class Record>
	static std::string of(const Record& record)
	{
		Packing packing;
		packing(record, 0);
		return packing.bytes();
	}

	Packing& operator()(int number, int width);
	template <class Part, std::size_t count>
	Packing& operator()(const std::array<Part, count>& parts, int width)
	{
		for (const Part& part : parts) {
			(*this)(part, width);
		}
		return *this;
	}
	template <class Record>
	Packing& operator()(const Record& record, int)
	{
		// The parts bring their own widths, so the one given here is ignored.
		Record::travel(record, *this);
		return *this;
	}

	const std::string& bytes() const { return written.content(); }

private:
	engine::ByteBuffer written;
};

} // namespace practice
