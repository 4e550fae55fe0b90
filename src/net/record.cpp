#include "net/record.h"

bool readValue(const Value& value, int64_t& field) {
    if (value.is_number_unsigned() && value.get<uint64_t>() > uint64_t(INT64_MAX)) return false;
    if (!value.is_number_integer()) {
        // Whole numbers may arrive as floating-point numbers.
        if (!value.is_number_float()) return false;
        double real = value.get<double>();
        if (!(std::abs(real) < 9e15) || real != std::floor(real)) return false;
        field = int64_t(real);
        return true;
    }
    field = value.get<int64_t>();
    return true;
}

bool readValue(const Value& value, double& field) {
    if (!value.is_number() || !std::isfinite(value.get<double>())) return false;
    field = value.get<double>();
    return true;
}

bool readValue(const Value& value, bool& field) {
    if (!value.is_boolean()) return false;
    field = value.get<bool>();
    return true;
}

bool readValue(const Value& value, std::string& field) {
    if (!value.is_string()) return false;
    field = value.get<std::string>();
    return true;
}

bool readValue(const Value& value, Value& field) {
    if (value.is_null()) return false;
    field = value;
    return true;
}

std::string numbered(const char* pattern, int n) {
    std::string name = pattern;
    size_t place = name.find("%d");
    return place == std::string::npos ? name : name.replace(place, 2, std::to_string(n));
}
