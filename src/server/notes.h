// What the server alone knows of a player, and of what all players share.
#pragma once

#include "host/value.h"

// Values by names that each feature chooses. Only a name that an operation has taken to write costs it anything: no
// reference outlives the operation.
class Notes {
public:
    operator const Value&() const { return values; }
    bool contains(const std::string& name) const { return values.contains(name); }
    Value& operator[](const std::string& name) { return note(name), values[name]; }
    void erase(const std::string& name) { note(name), values.erase(name); }
    // For a change that may touch any of them.
    Value& all();

    std::set<std::string> changed() const;
    void undo();
    void keep() { before.clear(); }
    void load(Value stored) { values = std::move(stored); }

private:
    void note(const std::string& name);

    Value values = Value::object();
    std::map<std::string, Value> before;  // null for none
};
