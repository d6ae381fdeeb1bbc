#pragma once

#include "services/ByteReader.h"
#include "services/ByteWriter.h"

#include <cstdint>
#include <string>

// What a record consists of stands in one list, from which it is written and read: a function template that
// passes each field, in the order of the file, to one of these two. Whoever writes passes const records.

struct FieldWriter
{
    ByteWriter& out;
    void operator()(int32_t value) const { out.I32(value); }
    void operator()(uint32_t value) const { out.U32(value); }
    void Flag(bool value) const { out.I32(value); }
    void Byte(int32_t value) const { out.U8(static_cast<uint8_t>(value)); }
    void Text(const std::string& text, size_t size) const { out.Text(text, size); }
    void Unused(size_t count) const { out.Fill(count); }
};

struct FieldReader
{
    ByteReader& in;
    void operator()(int32_t& value) const { value = in.I32(); }
    void operator()(uint32_t& value) const { value = in.U32(); }
    template <class Value> void Flag(Value& value) const { value = in.I32() != 0; }
    template <class Value> void Byte(Value& value) const { value = in.U8(); }
    void Text(std::string& text, size_t size) const { text = in.Text(size); }
    void Unused(size_t count) const { in.Skip(count); }
};

// Whoever reads a file asks it of every number that will choose a row of some table.
constexpr bool IsWithin(int32_t value, int32_t lowest, int32_t highest)
{
    return value >= lowest && value <= highest;
}

template <class Pass, class Array> void PassAll(const Pass& pass, Array& values)
{
    for (auto& value : values)
        pass(value);
}
