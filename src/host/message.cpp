#include "host/message.h"

namespace {
// Builds a message's value while its bytes are parsed. So values that are nested too deeply are refused before they use
// any memory.
class Builder : public nlohmann::json_sax<Value> {
public:
    explicit Builder(size_t mostValues) : left(mostValues) {}

    Value result;
    std::string fault = "cut off";

    bool boolean(bool value) override { return put(value); }
    bool number_integer(number_integer_t value) override { return put(value); }
    bool number_unsigned(number_unsigned_t value) override { return put(value); }
    bool number_float(number_float_t value, const string_t&) override {
        return std::isfinite(value) ? put(value) : refuse("not a number");
    }
    bool string(string_t& value) override { return put(std::move(value)); }
    bool start_array(size_t) override { return open(Value::array()); }
    bool start_object(size_t) override { return open(Value::object()); }
    bool end_array() override { return close(); }
    bool end_object() override { return close(); }
    bool key(string_t& name) override {
        if (nested.back()->contains(name)) return refuse("a key twice");
        place = &(*nested.back())[name];
        return true;
    }
    bool null() override { return refuse("an empty value"); }
    bool binary(binary_t&) override { return refuse("binary data"); }
    bool parse_error(size_t, const std::string&, const nlohmann::detail::exception& error) override {
        // Error 110 means that the bytes end too early or continue after the value.
        if (error.id != 110) fault = "no message";
        return false;
    }

private:
    Value* add(Value value) {
        if (nested.empty()) return &(result = std::move(value));
        if (nested.back()->is_object()) return &(*place = std::move(value));
        nested.back()->push_back(std::move(value));
        return &nested.back()->back();
    }
    bool put(Value value) {
        if (left-- == 0) return refuse("too many values");
        add(std::move(value));
        return true;
    }
    bool open(Value table) {
        if (nested.size() == DEEPEST_MESSAGE) return refuse("nested too deep");
        if (left-- == 0) return refuse("too many values");
        nested.push_back(add(std::move(table)));
        return true;
    }
    bool close() {
        nested.pop_back();
        return true;
    }
    bool refuse(const char* why) {
        fault = why;
        return false;
    }

    size_t left;
    std::vector<Value*> nested;  // tables that are still being read; only the last one grows, so pointers stay valid
    Value* place = nullptr;
};
}  // namespace

std::string packMessage(const Value& message) {
    std::string bytes;
    Value::to_msgpack(message, bytes);
    return bytes;
}

Value withoutEmptyFields(Value value) {
    if (value.is_object()) std::erase_if(value.get_ref<Value::object_t&>(), [](auto& f) { return f.second.is_null(); });
    if (value.is_structured())
        for (Value& part : value) part = withoutEmptyFields(std::move(part));
    return value;
}

std::optional<Value> unpackMessage(std::string_view bytes, std::string& fault, size_t mostValues) {
    Builder builder(mostValues);
    if (Value::sax_parse(bytes, &builder, Value::input_format_t::msgpack)) return std::move(builder.result);
    fault = builder.fault;
    return {};
}
