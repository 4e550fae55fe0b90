// Records whose fields are sent as lists of values. Client and server use the same classes, so their formats always
// match.
#pragma once

#include "host/value.h"
#include "net/codes.h"

// The names of the player-data unit that a record class belongs to.
struct UnitName {
    SystemId system;
    const char* object;  // the unit's name, such as "mCardMgr"
    const char* store;   // the label of the unit's stored data
};

// Copies a received value into a record's field. Returns false and leaves the field unchanged if the value has another
// type.
bool readValue(const Value& value, int64_t& field);
bool readValue(const Value& value, double& field);
bool readValue(const Value& value, bool& field);
bool readValue(const Value& value, std::string& field);
bool readValue(const Value& value, Value& field);

// Inserts a number into a name: "Item%dID" and 3 give "Item3ID".
std::string numbered(const char* pattern, int n);

// The keys of a record class, in the order in which they are sent. A key's code is its place in that order, from 1.
// Saves store values by the names of their keys, so never rename a key.
template <class Record>
class Keys {
public:
    template <class T>
    void registerKey(std::string name, T Record::*member) {
        add(
            std::move(name), [member](auto& record) -> auto& { return record.*member; });
    }
    // Registers numbered keys. Key number n is element n - 1 of the array.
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
    // Returns a key's code; 0 if the name isn't registered.
    int code(const std::string& name) const {
        for (size_t i = 0; i < keys.size(); ++i)
            if (keys[i].name == name) return int(i + 1);
        return 0;
    }
    const std::string& name(int code) const { return keys.at(size_t(code - 1)).name; }
    Value get(const Record& record, int code) const { return keys.at(size_t(code - 1)).get(record); }
    // Sets a record's field by the code of its key. Returns false for an unknown code or a value of another type.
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

// A record class has a `UNIT` and the static function `registerKeys`. In units with many records it also has `key()`,
// which returns the record's id:
//   struct HangupRecord {
//       int64_t hangupID = 0, level = 0;
//       static constexpr UnitName UNIT{SYS_HANGUP, "mHangupMgr", "hangup"};
//       int64_t key() const { return hangupID; }
//       static void registerKeys(Keys<HangupRecord>& keys);
//   };
// Define `registerKeys` in a .cpp file, because each key adds noticeable compile time.
template <class Record>
const Keys<Record>& keysOf() {
    static const Keys<Record> keys = [] {
        Keys<Record> made;
        Record::registerKeys(made);
        return made;
    }();
    return keys;
}
