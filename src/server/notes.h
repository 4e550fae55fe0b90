// Notes are what only the server knows of a player, such as running fights and the time of the last request.
//
// Each feature has a struct of its own. Its keys are registered in the same way as those of a record:
//   struct ChatNotes {
//       int64_t lastLine = 0;
//       static void registerKeys(Keys<ChatNotes>& keys) { keys.registerKey("lastChat", &ChatNotes::lastLine); }
//   };
//   player.notes.of<ChatNotes>().lastLine = request.now;
// If the struct is declared in a header, its keys are registered in the .cpp beside it. All notes of a player are
// stored in one table, so keys of different structs need different names. What all players share is in
// `Server::shared`. Each change stores the whole note again, so no list may grow without end.
#pragma once

#include <typeindex>

#include "server/records.h"

class Notes {
public:
    // Returns a feature's notes for writing. Changes are kept or undone together with the records at the end of the
    // operation. Don't use the reference after that.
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

    // ---- Access to single notes by the name under which they are stored
    operator const Value&() const { return settle(), values; }
    bool contains(const std::string& name) const { return settle(), values.contains(name); }
    Value& operator[](const std::string& name) { return reopen(), note(name), values[name]; }
    void erase(const std::string& name) { reopen(), note(name), values.erase(name); }
    // Returns all notes, for a change that may touch any of them.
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
        virtual bool uses(const std::string& name) const = 0;
        bool known = false;  // true if the struct was filled with the stored notes
        bool open = false;   // true if the struct may have changes that the stored notes lack
    };
    template <class T>
    struct PartOf : Part {
        T notes;
        void take(const Value& values) override { notes = fromStored<T>(values); }
        bool uses(const std::string& name) const override { return keysOf<T>().code(name) != 0; }
        void store(const Notes& all) const override {
            const Value now = notes;
            for (int code = 1; code <= keysOf<T>().size(); ++code)
                all.put(keysOf<T>().name(code), field(now, keysOf<T>().name(code)));
        }
    };
    template <class T>
    PartOf<T>& part() const {
        auto found = parts.find(typeid(T));
        if (found == parts.end()) {
            for (int code = 1; code <= keysOf<T>().size(); ++code) needFreeName(keysOf<T>().name(code));
            found = parts.emplace(typeid(T), std::make_unique<PartOf<T>>()).first;
        }
        Part& one = *found->second;
        if (!std::exchange(one.known, true)) one.take(values);
        return static_cast<PartOf<T>&>(one);
    }
    // Throws if another struct already has a key of this name. The two would overwrite each other's values.
    void needFreeName(const std::string& name) const;
    void note(const std::string& name) const { before.try_emplace(name, field(values, name)); }
    void put(const std::string& name, const Value& value) const;
    void settle() const;  // copies the changed structs of notes into the table
    void reopen();        // makes the structs of notes read the table again

    mutable Value values = Value::object();
    mutable std::map<std::string, Value> before;  // the notes before the running operation; null for a new note
    mutable std::map<std::type_index, std::unique_ptr<Part>> parts;
};

// A map by numbers, for example by ids. It is stored with texts as its keys.
template <class T>
struct ById : std::map<int64_t, T> {
    // Returns the map's entry for an id, or an initial value if there is none.
    T get(int64_t id) const {
        const auto found = this->find(id);
        return found == this->end() ? T{} : found->second;
    }
    // Keeps the latest `count` entries of a map that is keyed by time. Also drops entries after `now`, which a wrong
    // clock has left behind.
    void keepLatest(size_t count, int64_t now) {
        this->erase(this->upper_bound(now), this->end());
        while (this->size() > count) this->erase(this->begin());
    }
};

namespace nlohmann {
// Stores a struct of notes without the values that still are the initial ones.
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

// Reads lists and maps. `Keys` calls this for types that `net/record.h` doesn't know.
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
