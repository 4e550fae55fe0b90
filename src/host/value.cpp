#include "host/value.h"

namespace {
const Value MISSING;
}

const Value& at(const Value& table, int64_t n) {
    if (table.is_array()) return n >= 1 && n <= int64_t(table.size()) ? table[size_t(n - 1)] : MISSING;
    return field(table, std::to_string(n));
}

const Value& field(const Value& table, const std::string& name) {
    if (!table.is_object()) return MISSING;
    auto found = table.find(name);
    return found == table.end() ? MISSING : *found;
}

int64_t integer(const Value& value, int64_t otherwise) {
    if (value.is_number_integer()) return value.get<int64_t>();
    if (!value.is_number()) return otherwise;
    double real = value.get<double>();
    // The comparison is also false if the value isn't a number (NaN).
    return std::abs(real) < 9e18 ? int64_t(real) : otherwise;
}

double number(const Value& value, double otherwise) {
    return value.is_number() && std::isfinite(value.get<double>()) ? value.get<double>() : otherwise;
}

std::string text(const Value& value, const std::string& otherwise) {
    return value.is_string() ? value.get<std::string>() : otherwise;
}

bool flag(const Value& value, bool otherwise) { return value.is_boolean() ? value.get<bool>() : otherwise; }
