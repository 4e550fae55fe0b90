// Typed records that travel as lists of values. Client and local server use the same classes, so the two can't drift
// apart.
#pragma once

#include "host/value.h"
#include "net/codes.h"

// What a record class says about its player-data unit.
struct UnitName {
    SystemId system;
    const char* object;  // the unit's name, "mCardMgr"
    const char* store;   // label of its stored data
};

// A travelling value's place in a record. False for a value of another kind, which leaves the field as it was.
bool readValue(const Value& value, int64_t& field);
bool readValue(const Value& value, double& field);
bool readValue(const Value& value, bool& field);
bool readValue(const Value& value, std::string& field);
bool readValue(const Value& value, Value& field);

// "Item%dID" and 3 give "Item3ID".
std::string numbered(const char* pattern, int n);

// The keys of a record class in wire order: a key's code is its place, counted from 1.
template <class Record>
class Keys {
public:
    template <class T>
    void registerKey(std::string name, T Record::*member) {
        add(
            std::move(name), [member](auto& record) -> auto& { return record.*member; });
    }
    // A numbered family: number n is element n - 1 of the array.
    template <class T, size_t N>
    void registerKeys(const char* pattern, int first, int last, std::array<T, N> Record::*members) {
        for (int n = first; n <= last; ++n) registerKey(numbered(pattern, n), members, n);
    }
    template <class T, size_t N>
    void registerKey(std::string name, std::array<T, N> Record::*members, int n) {
        add(
            std::move(name), [ members, i = size_t(n - 1) ](auto& record) -> auto& { return (record.*members).at(i); });
    }

    int size() const { return int(keys.size()); }
    // 0 for a name that isn't registered.
    int code(const std::string& name) const {
        for (size_t i = 0; i < keys.size(); ++i)
            if (keys[i].name == name) return int(i + 1);
        return 0;
    }
    const std::string& name(int code) const { return keys.at(size_t(code - 1)).name; }
    Value get(const Record& record, int code) const { return keys.at(size_t(code - 1)).get(record); }
    // False for an unknown code or a value of another kind.
    bool set(Record& record, int64_t code, const Value& value) const {
        return code >= 1 && code <= size() && keys[size_t(code - 1)].set(record, value);
    }

private:
    struct Key {
        std::string name;
        std::function<Value(const Record&)> get;
        std::function<bool(Record&, const Value&)> set;
    };
    template <class Field>
    void add(std::string name, Field field) {
        keys.push_back({std::move(name), [field](const Record& record) { return Value(field(record)); },
                        [field](Record& record, const Value& value) { return readValue(value, field(record)); }});
    }
    std::vector<Key> keys;
};

// A record class has a `UNIT`, the static function `registerKeys`, and in units of many records `key()`, which gives
// the value that identifies it:
//   struct HangupRecord {
//       int64_t hangupID = 0, level = 0;
//       static constexpr UnitName UNIT{SYS_HANGUP, "mHangupMgr", "hangup"};
//       int64_t key() const { return hangupID; }
//       static void registerKeys(Keys<HangupRecord>& keys);
//   };
// `registerKeys` stands in a .cpp, since each key costs whoever compiles it a noticeable moment.
template <class Record>
const Keys<Record>& keysOf() {
    static const Keys<Record> keys = [] {
        Keys<Record> made;
        Record::registerKeys(made);
        return made;
    }();
    return keys;
}
