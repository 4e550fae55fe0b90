#include "runtime/openers.h"

#include <charconv>

namespace {
std::map<std::string, std::function<void(const Words&)>>& openers() {
    static std::map<std::string, std::function<void(const Words&)>> table;
    return table;
}
}  // namespace

void bindOpener(const std::string& name, std::function<void(const Words&)> open) { openers()[name] = std::move(open); }

bool openScreen(const std::string& name, const Words& values) {
    auto found = openers().find(name);
    if (found == openers().end()) return false;
    found->second(values);
    return true;
}

std::vector<std::string> openerNames() {
    std::vector<std::string> names;
    for (auto& [name, open] : openers()) names.push_back(name);
    return names;
}

std::string word(const Words& values, size_t n, const std::string& otherwise) {
    return n >= 1 && n <= values.size() ? values[n - 1] : otherwise;
}

int64_t wordNumber(const Words& values, size_t n, int64_t otherwise) {
    std::string text = word(values, n);
    int64_t number = otherwise;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : otherwise;
}
