// The bytes of a message: one value, packed as MessagePack. A value is a number, text, boolean or table.
#pragma once

#include "host/value.h"

constexpr size_t LONGEST_MESSAGE = 16 << 20;
constexpr int DEEPEST_MESSAGE = 64;

std::string packMessage(const Value& message);
// Nothing, with the reason in `fault`, for bytes that are cut off, go on behind the message, are nested deeper than 64
// levels, or hold anything but values or too many of them.
std::optional<Value> unpackMessage(std::string_view bytes, std::string& fault, size_t mostValues = SIZE_MAX);
