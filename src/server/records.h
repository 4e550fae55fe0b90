// A player's records on the server. They remember what an operation has changed. So its answer can send all changes,
// and a refusal can undo them.
#pragma once

#include "net/unit.h"
#include "profile/cooldown_record.h"
#include "runtime/result_codes.h"

// Throw this to refuse an operation. Its changes are undone, and the client gets the code and the text.
struct Refusal : std::exception {
    Refusal(int64_t code = ERROR_KNOWN, std::string text = "") : code(code), text(std::move(text)) {}
    const char* what() const noexcept override { return "refused where nobody had asked"; }
    int64_t code;
    std::string text;
};

// The client gets each changed record together with the name of an operation, because some screens react only to a
// certain name. This struct holds that name for records that the client's request wasn't about.
struct Told {
    const char* operation = "JustUpdateData";
    Value extra = Value::object();
};
Told toldAs(const struct BasicRecord* before, const struct BasicRecord* after);
Told toldAs(const struct GoodsRecord* before, const struct GoodsRecord* after);
Told toldAs(const struct ItemRecord* before, const struct ItemRecord* after);
Told toldAs(const struct CardRecord* before, const struct CardRecord* after);
Told toldAs(const struct TaskRecord* before, const struct TaskRecord* after);
Told toldAs(const struct FriendRecord* before, const struct FriendRecord* after);
Told toldAs(const struct MailRecord* before, const struct MailRecord* after);
Told toldAs(const struct ArmyRecord* before, const struct ArmyRecord* after);
Told toldAs(const struct CoinRecord* before, const struct CoinRecord* after);
Told toldAs(const struct HangupRecord* before, const struct HangupRecord* after);
Told toldAs(const struct MapRecord* before, const struct MapRecord* after);
Told toldAs(const struct CityMapRecord* before, const struct CityMapRecord* after);
Told toldAs(const CooldownRecord* before, const CooldownRecord* after);
inline Told toldAs(const void*, const void*) { return {}; }

// Begins an entry of the server's answer. It holds the unit, the operation, the error code and additional values. The
// changed record follows.
template <class Record>
Packet entry(const std::string& operation, int64_t code, const Value& extra) {
    return Packet().write(Record::UNIT.system, cGetMessageCode(operation), code, extra);
}

// Writes the values of a record that have changed, each after the code of its key. With `whole` it writes all values.
template <class Record>
void writeHalf(Packet& packet, const Record& before, const Record& after, bool whole = false) {
    std::vector<int> changed;
    for (int code = 1; code <= keysOf<Record>().size(); ++code)
        if (whole || keysOf<Record>().get(before, code) != keysOf<Record>().get(after, code)) changed.push_back(code);
    packet.write(changed.size());
    for (int code : changed) packet.write(code, keysOf<Record>().get(after, code));
}

template <class Record>
bool same(const Record& a, const Record& b) {
    for (int code = 1; code <= keysOf<Record>().size(); ++code)
        if (keysOf<Record>().get(a, code) != keysOf<Record>().get(b, code)) return false;
    return true;
}

// Returns the forms that a stored value may have had in other builds: 7 for "7" or 7.25, "7" for 7, 1 for true, true
// for 1.
std::vector<Value> otherForms(const Value& stored);

// Reads a stored record. Keys that are missing keep their default. Returns false if a stored value doesn't fit and
// would be lost.
template <class Record>
bool readStored(Record& record, const Value& row) {
    for (int code = 1; code <= keysOf<Record>().size(); ++code) {
        auto fits = [&](const Value& value) { return keysOf<Record>().set(record, code, value); };
        const Value& stored = field(row, keysOf<Record>().name(code));
        if (!stored.is_null() && !fits(stored) && std::ranges::none_of(otherForms(stored), fits)) return false;
    }
    return true;
}

// A function that saves one record. `row` holds the record's values; it is null if the record was removed.
using SaveRecord = std::function<void(SystemId system, int64_t id, const Value* row)>;

class Records {
public:
    explicit Records(const UnitName& name) : name(name) {}
    virtual ~Records() = default;
    const UnitName name;

    // Returns all records of the unit, as they are sent at login.
    virtual Value init() const = 0;
    // Adds an entry to the server's answer for each changed record. Leaves out `own`, the record that the client's
    // request was about.
    virtual void tell(Value& entries, std::optional<int64_t> own) const = 0;
    // Returns the answer's entry about the request itself. It also holds the changes of `own`, the record that the
    // request was about.
    virtual Value answer(const std::string& operation, int64_t code, const Value& extra,
                         std::optional<int64_t> own) const = 0;
    // Returns the id of the record that an operation is about, judging by the operation's first argument.
    virtual std::optional<int64_t> named(const Value& argument) const = 0;

    virtual bool touched() const = 0;                                // true if a record may have changed
    virtual void store(const SaveRecord& save, bool all) const = 0;  // saves the changed records, or all of them
    virtual void undo() = 0;
    virtual void keep() = 0;
    virtual bool load(int64_t id, const Value& row) = 0;  // returns false if the stored row can't be read

    // ---- For tours and tests
    virtual Value value(const std::string& key, int64_t id) const = 0;
    virtual bool give(const std::string& key, const Value& value, int64_t id) = 0;
};

// A unit that consists of a single record, such as the player's basic values: `player.basic->Gold -= 50;`
template <class Record>
class One : public Records {
public:
    One() : Records(Record::UNIT) {}
    Record* operator->() { return &**this; }
    Record& operator*() {
        if (!before) before = record;
        return record;
    }
    const Record& read() const { return record; }
    // Returns the record as it was before the running operation.
    const Record& old() const { return before ? *before : record; }
    // Call this if the client has already changed its own copy of the record. The answer then brings all of the
    // record's values, even if the operation is refused.
    void resend() { whole = true; }

    Value init() const override {
        Packet packet = entry<Record>("init", 0, Value::object()).write(false);
        writeFull(packet, record);
        return packet.list();
    }
    void tell(Value& entries, std::optional<int64_t> own) const override {
        if (own || (!whole && same(old(), record))) return;
        Told told = toldAs(&old(), &record);
        entries.push_back(answer(told.operation, 0, told.extra, {}));
    }
    Value answer(const std::string& operation, int64_t code, const Value& extra,
                 std::optional<int64_t>) const override {
        Packet packet = entry<Record>(operation, code, extra).write(true);
        writeHalf(packet, old(), record, whole);
        return packet.list();
    }
    std::optional<int64_t> named(const Value&) const override { return 0; }

    bool touched() const override { return before.has_value(); }
    void store(const SaveRecord& save, bool all) const override {
        if (!all && same(old(), record)) return;
        Value row = storedForm(record);
        save(name.system, 0, &row);
    }
    void undo() override {
        if (before) record = *before;
        before.reset();
    }
    void keep() override {
        before.reset();
        whole = false;
    }
    bool load(int64_t, const Value& row) override { return readStored(record, row); }

    Value value(const std::string& key, int64_t) const override {
        int code = keysOf<Record>().code(key);
        return code ? keysOf<Record>().get(record, code) : Value();
    }
    bool give(const std::string& key, const Value& value, int64_t) override {
        return keysOf<Record>().set(**this, keysOf<Record>().code(key), value);
    }

private:
    Record record;
    std::optional<Record> before;
    bool whole = false;
};

// A unit that consists of many records, such as the player's heroes: `player.cards[uuid].Level += 1;`
template <class Record>
class Many : public Records {
public:
    Many() : Records(Record::UNIT) {}

    const std::map<int64_t, Record>& all() const { return records; }
    bool has(int64_t id) const { return records.contains(id); }
    // Returns a record for writing; null if there is none.
    Record* find(int64_t id) {
        auto found = records.find(id);
        if (found == records.end()) return nullptr;
        before.emplace(id, found->second);
        return &found->second;
    }
    const Record* read(int64_t id) const {
        auto found = records.find(id);
        return found == records.end() ? nullptr : &found->second;
    }
    // Returns a record for writing. Refuses the operation if there is no such record, because the client has then named
    // something that the player doesn't own.
    Record& operator[](int64_t id) {
        if (Record* record = find(id)) return *record;
        throw Refusal{ERROR_INDEX};
    }
    // Adds a record. Replaces an existing record with the same id.
    Record& add(const Record& record) {
        note(record.key());
        added.insert(record.key());
        return records[record.key()] = record;
    }
    void remove(int64_t id) {
        note(id);
        records.erase(id);
        removed.insert(id);
    }
    // Call this if the client has already changed its own copy of the record. The answer then brings all of the
    // record's values, even if the operation is refused.
    void resend(int64_t id) { whole.insert(id); }
    // Drops records that this build can't use. They are gone from memory, but stay on disk. Only functions of
    // `everyLoad` call this.
    template <class Predicate>
    void passOver(Predicate unknown) {
        std::erase_if(records, [&](auto& one) { return unknown(one.second); });
    }

    Value init() const override {
        Packet packet = entry<Record>("init", 0, Value::object()).write(0, records.size());
        for (auto& [id, record] : records) writeFull(packet, record);
        return packet.list();
    }
    void tell(Value& entries, std::optional<int64_t> own) const override {
        for (int64_t id : changed()) {
            if (own == id) continue;
            const Record* now = read(id);
            Told told = toldAs(old(id), now);
            entries.push_back(answer(told.operation, 0, told.extra, id));
        }
    }
    Value answer(const std::string& operation, int64_t code, const Value& extra,
                 std::optional<int64_t> own) const override {
        enum { LIST, ADD, MODIFY, DELETE };
        Packet packet = entry<Record>(operation, code, extra);
        const Record* now = own ? read(*own) : nullptr;
        const Record* then = own ? old(*own) : nullptr;
        if (now && then && !added.contains(*own) && !whole.contains(*own)) {
            packet.write(MODIFY, *own);
            writeHalf(packet, *then, *now);
        } else if (now) {
            writeFull(packet.write(ADD, *own), *now);
        } else if (then || (own && (removed.contains(*own) || whole.contains(*own)))) {
            packet.write(DELETE, *own);
        } else {
            packet.write(LIST, 0);
        }
        return packet.list();
    }
    std::optional<int64_t> named(const Value& argument) const override {
        if (argument.is_number_integer()) {
            int64_t id = argument.get<int64_t>();
            if (read(id) || old(id)) return id;
        }
        auto all = changed();
        return all.size() == 1 ? std::optional(*all.begin()) : std::nullopt;
    }

    bool touched() const override { return !before.empty(); }
    void store(const SaveRecord& save, bool all) const override {
        std::set<int64_t> ids = changed();
        if (all)
            for (auto& [id, record] : records) ids.insert(id);
        for (int64_t id : ids) {
            const Record* now = read(id);
            Value row = now ? storedForm(*now) : Value();
            save(name.system, id, now ? &row : nullptr);
        }
    }
    void undo() override {
        for (auto& [id, record] : before) {
            if (record) records[id] = *record;
            else records.erase(id);
        }
        before.clear();
        added.clear();
    }
    void keep() override {
        before.clear();
        added.clear();
        whole.clear();
    }
    bool load(int64_t id, const Value& row) override { return readStored(records[id], row); }

    Value value(const std::string& key, int64_t id) const override {
        int code = keysOf<Record>().code(key);
        const Record* record = read(id);
        return code && record ? keysOf<Record>().get(*record, code) : Value();
    }
    bool give(const std::string& key, const Value& value, int64_t id) override {
        Record record = read(id) ? *read(id) : Record();
        if (!read(id)) keysOf<Record>().set(record, keyCode(), id);
        if (!keysOf<Record>().set(record, keysOf<Record>().code(key), value)) return false;
        add(record);
        return true;
    }

private:
    void note(int64_t id) {
        auto found = records.find(id);
        before.emplace(id, found == records.end() ? std::nullopt : std::optional(found->second));
    }
    // Returns a record as it was before the running operation.
    const Record* old(int64_t id) const {
        auto found = before.find(id);
        if (found == before.end()) return read(id);
        return found->second ? &*found->second : nullptr;
    }
    std::set<int64_t> changed() const {
        std::set<int64_t> ids = whole;
        for (auto& [id, record] : before) {
            const Record* now = read(id);
            if (bool(now) != bool(record) || (now && !same(*now, *record))) ids.insert(id);
        }
        return ids;
    }
    // Returns the code of the key that holds a record's id.
    static int keyCode() {
        for (int code = 1; code <= keysOf<Record>().size(); ++code) {
            Record probe;
            if (keysOf<Record>().set(probe, code, 1) && probe.key() == 1) return code;
        }
        return 0;
    }

    std::map<int64_t, Record> records;
    std::map<int64_t, std::optional<Record>> before;  // the records as they were before the running operation
    // Records of which the client gets all values, not only the changed ones: new records, and those of `resend`. The
    // client deletes ended timed events by itself, so it may have no copy in which single values could be changed.
    std::set<int64_t> added, whole;
    // The ids of records that were removed since the player was loaded. New records may use some of these ids again.
    std::set<int64_t> removed;
};
