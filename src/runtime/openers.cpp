/*
 * Keeps a table from screen names to functions that open them, and reads their text arguments.
 * bindOpener fills the table, and a second call with the same name replaces the first entry;
 * openScreen looks a name up and passes the words on.
 */
#include "runtime/openers.h"

#include "runtime/text.h"

namespace {
struct Opener {
    std::function<void(const Words&)> open;
    std::string_view file;
};

std::map<std::string, Opener>& openers() {
    // Created at the first call, so that screens can register while other global objects are still
    // being set up.
    static std::map<std::string, Opener> table;
    return table;
}
}  // namespace

void bindOpener(const std::string& name, std::function<void(const Words&)> open, std::source_location where) {
    openers()[name] = {std::move(open), where.file_name()};
}

bool openScreen(const std::string& name, const Words& values) {
    auto found = openers().find(name);
    if (found == openers().end()) return false;
    found->second.open(values);
    return true;
}

std::vector<std::string> openerNames() {
    std::vector<std::string> names;
    for (auto& [name, open] : openers()) names.push_back(name);
    return names;
}

bool openerBelongsTo(const std::string& name, const std::string& folder) {
    // An unregistered name makes at() throw.
    return openers().at(name).file.find("src/" + folder + "/") != std::string_view::npos;
}

std::string word(const Words& values, size_t n, const std::string& otherwise) {
    return n >= 1 && n <= values.size() ? values[n - 1] : otherwise;
}

int64_t wordNumber(const Words& values, size_t n, int64_t otherwise) {
    return numberIn<int64_t>(word(values, n)).value_or(otherwise);
}
