// What the server alone knows of a player: running fights, last answers, times of arrival.
//
// Each feature has a struct of its own, whose keys are registered as a record's are:
//   struct ChatNotes {
//       int64_t lastLine = 0;
//       static void registerKeys(Keys<ChatNotes>& keys) { keys.registerKey("lastChat", &ChatNotes::lastLine); }
//   };
//   player.notes.of<ChatNotes>().lastLine = request.now;
// A struct that a header shows has its keys in the .cpp beside it. All of a player's share one table of names; what all
// players share stands in `Server::shared`. A note is written anew with each change, so no list may grow without end.
#pragma once

#include <typeindex>

#include "server/records.h"

class Notes {
public:
    // To write: it is compared at the end of the operation, kept or undone with the records, and not held any longer.
    template <class T>
    T& of() {
        PartOf<T>& one = part<T>();
        one.open = true;
        return one.notes;
    }
    template <class T>
    const T& read() const {
        return part<T>().notes;
    }

    // ---- By name, as they are stored
    operator const Value&() const { return settle(), values; }
    bool contains(const std::string& name) const { return settle(), values.contains(name); }
    Value& operator[](const std::string& name) { return reopen(), note(name), values[name]; }
    void erase(const std::string& name) { reopen(), note(name), values.erase(name); }
    // For a change that may touch any of them.
    Value& all();

    std::set<std::string> changed() const;
    void undo();
    void keep();
    void load(Value stored);

private:
    struct Part {
        virtual ~Part() = default;
        virtual void take(const Value& values) = 0;
        virtual void store(const Notes& all) const = 0;
        bool known = false;  // holds what the table says
        bool open = false;   // may say something else by now
    };
    template <class T>
    struct PartOf : Part {
        T notes;
        void take(const Value& values) override { notes = fromStored<T>(values); }
        void store(const Notes& all) const override {
            const Value now = notes;
            for (int code = 1; code <= keysOf<T>().size(); ++code)
                all.put(keysOf<T>().name(code), field(now, keysOf<T>().name(code)));
        }
    };
    template <class T>
    PartOf<T>& part() const {
        std::unique_ptr<Part>& found = parts[typeid(T)];
        if (!found) found = std::make_unique<PartOf<T>>();
        if (!std::exchange(found->known, true)) found->take(values);
        return static_cast<PartOf<T>&>(*found);
    }
    void note(const std::string& name) const { before.try_emplace(name, field(values, name)); }
    void put(const std::string& name, const Value& value) const;
    void settle() const;  // the table says what the structs say
    void reopen();        // and they have to read it anew

    mutable Value values = Value::object();
    mutable std::map<std::string, Value> before;  // null for none
    mutable std::map<std::type_index, std::unique_ptr<Part>> parts;
};

// A table by numbers. Its keys are stored as texts.
template <class T>
struct ById : std::map<int64_t, T> {
    // What stands there, or an initial value.
    T get(int64_t id) const {
        const auto found = this->find(id);
        return found == this->end() ? T{} : found->second;
    }
    // Of a table by days or moments: what lies further back goes, and so does what a wrong date has left after `now`.
    void keepLatest(size_t count, int64_t now) {
        this->erase(this->upper_bound(now), this->end());
        while (this->size() > count) this->erase(this->begin());
    }
};

namespace nlohmann {
// Initial values aren't stored.
template <class T>
requires requires(Keys<T>& keys) { T::registerKeys(keys); }
struct adl_serializer<T> {
    static void to_json(json& stored, const T& notes) {
        stored = json::object();
        const Keys<T>& keys = keysOf<T>();
        for (int code = 1; code <= keys.size(); ++code)
            if (json value = keys.get(notes, code); value != keys.get(T{}, code))
                stored[keys.name(code)] = std::move(value);
    }
    static void from_json(const json& stored, T& notes) { notes = fromStored<T>(stored); }
};

template <class T>
struct adl_serializer<ById<T>> {
    static void to_json(json& stored, const ById<T>& table) {
        stored = json::object();
        for (auto& [id, value] : table) stored[std::to_string(id)] = value;
    }
    static void from_json(const json& stored, ById<T>& table) {
        table.clear();
        for (auto& [id, value] : stored.items()) table[std::atoll(id.c_str())] = value;
    }
};

// For lists and tables: `Keys` finds it beside the plain kinds of `net/record.h`, by the value's own type.
template <class T>
bool readValue(const json& value, T& field) {
    try {
        value.get_to(field);
        return true;
    } catch (const json::exception&) {
        return false;
    }
}
}  // namespace nlohmann
