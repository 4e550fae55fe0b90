// Packs messages as MessagePack. A message is one value: a number, text, boolean or table.
#pragma once

#include "host/value.h"

constexpr size_t LONGEST_MESSAGE = 16 << 20;
constexpr int DEEPEST_MESSAGE = 64;

std::string packMessage(const Value& message);
// Removes fields with null values, which the other end wouldn't accept.
Value withoutEmptyFields(Value value);
// Reads a message. Returns none and the reason in `fault` if the bytes are incomplete or continue after the message.
// The same happens if it is nested deeper than 64 levels, or contains invalid or too many values.
std::optional<Value> unpackMessage(std::string_view bytes, std::string& fault, size_t mostValues = SIZE_MAX);
