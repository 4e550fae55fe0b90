#include "server/notes.h"

void Notes::put(const std::string& name, const Value& value) const {
    if (field(values, name) == value) return;
    note(name);
    if (value.is_null()) values.erase(name);
    else values[name] = value;
}

void Notes::needFreeName(const std::string& name) const {
    for (auto& [type, part] : parts)
        if (part->uses(name)) throw std::logic_error("two features have notes called " + name);
}

void Notes::settle() const {
    for (auto& [type, part] : parts)
        if (part->open) part->store(*this);
}

void Notes::reopen() {
    settle();
    for (auto& [type, part] : parts) part->known = part->open = false;
}

Value& Notes::all() {
    reopen();
    for (auto& [name, value] : values.items()) note(name);
    return values;
}

std::set<std::string> Notes::changed() const {
    settle();
    std::set<std::string> names;
    for (auto& [name, value] : before)
        if (field(values, name) != value) names.insert(name);
    return names;
}

void Notes::undo() {
    for (auto& [type, part] : parts) part->known = part->open = false;
    for (auto& [name, value] : before) {
        if (value.is_null()) values.erase(name);
        else values[name] = value;
    }
    before.clear();
}

void Notes::keep() {
    settle();
    for (auto& [type, part] : parts) part->open = false;
    before.clear();
}

void Notes::load(Value stored) {
    reopen();
    values = std::move(stored);
    before.clear();
}
