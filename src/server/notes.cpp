#include "server/notes.h"

void Notes::note(const std::string& name) { before.try_emplace(name, field(values, name)); }

Value& Notes::all() {
    for (auto& [name, value] : values.items()) note(name);
    return values;
}

std::set<std::string> Notes::changed() const {
    std::set<std::string> names;
    for (auto& [name, value] : before)
        if (field(values, name) != value) names.insert(name);
    return names;
}

void Notes::undo() {
    for (auto& [name, value] : before) {
        if (value.is_null()) values.erase(name);
        else values[name] = value;
    }
    before.clear();
}
