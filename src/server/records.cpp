#include "server/records.h"

std::vector<Value> otherForms(const Value& stored) {
    if (stored.is_boolean()) return {Value(flag(stored) ? 1 : 0)};
    const Value amount = stored.is_string() ? Value::parse(text(stored), nullptr, false) : stored;
    if (!amount.is_number() || std::abs(number(amount)) > 9e18) return {};
    return {amount, integer(amount), amount.dump(), number(amount) != 0};
}
