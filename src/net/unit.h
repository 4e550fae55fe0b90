// Player-data units: the parts of a player's data that the server keeps, each one record or many, with their
// operations.
#pragma once

#include "host/log.h"
#include "net/packet.h"
#include "net/record.h"

class NetAbstract {
public:
    NetAbstract(const UnitName& name, const char* kind) : ObjString(name.object), ObjType(name.system), kind(kind) {}
    virtual ~NetAbstract() = default;

    const char* const ObjString;
    const SystemId ObjType;

    // Marks the unit changed.
    void UpdateToFile() const;
    // Counts its changes and answers, for views that watch it. The counter outlives the unit and serves the next one.
    uint64_t& changes() const;

    // Reads one result of the server, its system id already taken, and calls the operation's notify function. A result
    // that can't be read to its end raises a PacketFault and changes nothing.
    virtual void readStream(Packet& entry) = 0;
    // The same for the full list of records that a login or a reconnection brings.
    virtual void readWholeList(Packet& entry) { readStream(entry); }

    // One value by the name of its key, for tours and reports; `id` names the record in units of many. Null if there is
    // none.
    virtual Value value(const std::string& key, int64_t id = 0) const = 0;

    // Writes and reads the account's row of the unit's local table. `onLoaded` is false on a database error only.
    void SaveTofile() const;
    bool onLoaded();

    // Its records as they stand in that table.
    virtual Value stored() const = 0;

protected:
    // Sends one operation to the player server.
    void send(const std::string& operation, Value arguments) const;
    virtual void restore(const Value& row) = 0;  // null when there was no row

    const char* const kind;  // of unit, for the log

private:
    // Makes sure that the unit's local table exists, and gives its name.
    std::string CheckDB() const;
};

// How the player object gets its units.
using UnitMaker = std::function<std::unique_ptr<NetAbstract>()>;
void RegistSystem(const UnitName& name, UnitMaker make);
// The current player's unit. Raises an error where there is none.
NetAbstract& currentUnit(const UnitName& name);

// ---- Records as they travel

// The full form: one value a key.
template <class Record>
Record unpackUnit(Packet& packet) {
    Record record;
    for (int code = 1; code <= keysOf<Record>().size(); ++code)
        if (!keysOf<Record>().set(record, code, packet.read()))
            throw PacketFault("wrong value for " + keysOf<Record>().name(code));
    return record;
}

template <class Record>
void writeFull(Packet& packet, const Record& record) {
    for (int code = 1; code <= keysOf<Record>().size(); ++code) packet.write(keysOf<Record>().get(record, code));
}

// The half form: a count and that many pairs of key code and new value, laid over a copy of the record.
template <class Record>
Record unpackHalfUnit(Packet& packet, Record record) {
    for (int64_t n = packet.readCount(2); n > 0; --n) {
        int64_t code = packet.readInt();
        const Value& value = packet.read();
        if (code < 1 || code > keysOf<Record>().size())
            logerror("[%s] unpackHalfUnit error, unknown key: %lld", Record::UNIT.object, (long long)code);
        else if (!keysOf<Record>().set(record, code, value))
            throw PacketFault("wrong value for " + keysOf<Record>().name(int(code)));
    }
    return record;
}

// One stored record, by the names of its keys: a row of an older version loads with what it still has.
template <class Record>
Value storedForm(const Record& record) {
    Value row = Value::object();
    for (int code = 1; code <= keysOf<Record>().size(); ++code)
        row[keysOf<Record>().name(code)] = keysOf<Record>().get(record, code);
    return row;
}

template <class Record>
Record fromStored(const Value& row) {
    Record record;
    for (int code = 1; code <= keysOf<Record>().size(); ++code)
        keysOf<Record>().set(record, code, field(row, keysOf<Record>().name(code)));
    return record;
}

// Many records as one stored list: their number, then each one's key and values.
template <class Record>
Value packRecords(const std::map<int64_t, Record>& records) {
    Packet packet;
    packet.write(records.size());
    for (auto& [key, record] : records) writeFull(packet.write(key), record);
    return packet.list();
}

// A row of an older version may have fewer or more values a record: missing ones keep their initial values, others are
// skipped.
template <class Record>
std::map<int64_t, Record> unpackRecords(const Value& row) {
    std::map<int64_t, Record> records;
    int64_t count = integer(at(row, 1));
    int64_t width = count > 0 ? (int64_t(row.size()) - 1) / count : 0;
    if (width < 2) return records;
    for (int64_t i = 0; i < count; ++i) {
        Record record;
        for (int64_t code = 1; code < width; ++code) keysOf<Record>().set(record, code, at(row, 2 + i * width + code));
        records[record.key()] = record;
    }
    return records;
}

// ---- What both kinds of unit share: the class's operations, sending, the current player's instance.
template <class Class, class Record>
class NetUnit : public NetAbstract {
public:
    explicit NetUnit(const char* kind) : NetAbstract(Record::UNIT, kind) {}

    // Called once when the unit's module loads: from then on each player object has this unit.
    static void construct() {
        RegistSystem(Record::UNIT, [] { return std::make_unique<Class>(); });
        registerNotify("JustUpdateData");
    }

    // A notify function is a member that takes (error, extra, old), the first few of them, or nothing. `old` is the
    // record as it was before the answer, null where the answer added one or listed many. Without a function the
    // records change and nothing runs.
    static void registerNotify(const std::string& operation) { addOperation(operation, nullptr); }
    template <class... Taken>
    static void registerNotify(const std::string& operation, void (Class::*notify)(Taken...)) {
        addOperation(operation, [notify](Class& unit, int64_t error, const Value& extra, const Record* old) {
            if constexpr (sizeof...(Taken) == 0) (unit.*notify)();
            if constexpr (sizeof...(Taken) == 1) (unit.*notify)(error);
            if constexpr (sizeof...(Taken) == 2) (unit.*notify)(error, extra);
            if constexpr (sizeof...(Taken) == 3) (unit.*notify)(error, extra, old);
        });
    }
    // A function that is no member takes all three.
    static void registerNotify(const std::string& operation,
                               std::function<void(int64_t error, const Value& extra, const Record* old)> notify) {
        addOperation(operation, [notify = std::move(notify)](Class&, int64_t error, const Value& extra,
                                                             const Record* old) { notify(error, extra, old); });
    }

    static Class& current() { return static_cast<Class&>(currentUnit(Record::UNIT)); }

    // Sends an operation with up to 10 arguments; more travel as one table.
    template <class... Arguments>
    void sendServer(const std::string& operation, Arguments&&... arguments) const {
        static_assert(sizeof...(Arguments) <= 10, "put several arguments into one table");
        if (!operations().contains(cGetMessageCode(operation)))
            return logerror("%s:writeStream error,operation:%s is nil...", kind, operation.c_str());
        Value list = Value::array();
        (list.push_back(Value(std::forward<Arguments>(arguments))), ...);
        send(operation, std::move(list));
    }

protected:
    using Notify = std::function<void(Class&, int64_t error, const Value& extra, const Record* old)>;

    // Null for an operation that this class doesn't know.
    const Notify* notifyOf(int64_t code) const {
        auto found = operations().find(code);
        if (found != operations().end()) return &found->second;
        logerror("%s:readStream unkown code=%lld func=%s", kind, (long long)code, messageName(code).c_str());
        return nullptr;
    }
    // The records are changed whatever the code: a refusal carries the true values.
    void finish(const Notify& notify, int64_t error, const Value& extra, const Record* old) {
        if (error == 0) UpdateToFile();
        else dlog("SERVER RESP ERROR >> [%lld]...", (long long)error);
        ++changes();
        if (notify) notify(static_cast<Class&>(*this), error, extra, old);
    }

private:
    static std::map<int64_t, Notify>& operations() {
        static std::map<int64_t, Notify> table;
        return table;
    }
    static void addOperation(const std::string& operation, Notify notify) {
        int64_t code = cGetMessageCode(operation);
        if (code == 0) logerror("registerNotify: no list in codes.cpp holds %s", operation.c_str());
        else if (!operations().emplace(code, std::move(notify)).second)
            logerror("registerNotify operation[%s] Conflict and quit regist...", operation.c_str());
    }
};

// A unit with one record.
template <class Class, class Record>
class NetSingleUnit : public NetUnit<Class, Record> {
public:
    NetSingleUnit() : NetUnit<Class, Record>("NetSingleUnit") {}

    Record unit;

    void readStream(Packet& entry) override {
        auto* notify = this->notifyOf(entry.readInt());
        if (!notify) return;
        int64_t error = entry.readInt();
        const Value& extra = entry.readTable();
        bool half = entry.readFlag();
        Record fresh = half ? unpackHalfUnit(entry, unit) : unpackUnit<Record>(entry);
        entry.expectEnd();
        std::swap(unit, fresh);
        // A full record brings no old values: they read as the new ones.
        Record old = half ? std::move(fresh) : unit;
        this->finish(*notify, error, extra, &old);
    }

    Value value(const std::string& key, int64_t = 0) const override {
        int code = keysOf<Record>().code(key);
        return code ? keysOf<Record>().get(unit, code) : Value();
    }

    Value stored() const override { return storedForm(unit); }

protected:
    void restore(const Value& row) override { unit = fromStored<Record>(row); }
};

// A unit with many records, by the value of their key.
template <class Class, class Record>
class NetMultiUnit : public NetUnit<Class, Record> {
public:
    NetMultiUnit() : NetUnit<Class, Record>("NetMultiUnit") {}

    std::map<int64_t, Record> units;

    // Null when there is none.
    Record* getUnit(int64_t key) {
        auto found = units.find(key);
        return found == units.end() ? nullptr : &found->second;
    }
    // Adds or replaces a record on the client alone.
    Record& addUnit(const Record& record) { return units[record.key()] = record; }
    // False when there was none.
    bool delUnit(int64_t key) {
        if (!units.erase(key)) return false;
        this->UpdateToFile();
        return true;
    }

    void readStream(Packet& entry) override { read(entry, false); }
    // Removes the records that the list doesn't name: the server has deleted them, or has never heard of them. All
    // others stay in their places, since screens may hold pointers to them.
    void readWholeList(Packet& entry) override { read(entry, true); }

    Value value(const std::string& key, int64_t id) const override {
        int code = keysOf<Record>().code(key);
        auto found = units.find(id);
        return code && found != units.end() ? keysOf<Record>().get(found->second, code) : Value();
    }

    Value stored() const override { return packRecords(units); }

protected:
    void restore(const Value& row) override {
        for (auto& [key, record] : unpackRecords<Record>(row)) units[key] = record;
    }

private:
    void read(Packet& entry, bool isWholeList) {
        enum { LIST, ADD, MODIFY, DELETE };
        auto* notify = this->notifyOf(entry.readInt());
        if (!notify) return;
        int64_t error = entry.readInt();
        const Value& extra = entry.readTable();
        int64_t kind = entry.readInt();
        std::vector<Record> fresh;
        std::optional<Record> old;
        if (kind == LIST) {
            for (int64_t n = entry.readCount(keysOf<Record>().size()); n > 0; --n)
                fresh.push_back(unpackUnit<Record>(entry));
        } else if (kind == ADD || kind == MODIFY || kind == DELETE) {
            int64_t key = entry.readInt();
            if (Record* held = getUnit(key)) old = *held;
            if (kind == ADD) fresh.push_back(unpackUnit<Record>(entry));
            if (kind == MODIFY) {
                if (!old) return logerror("NetMultiUnit readStream PACKET_MODIFT unit error, unit is nil...");
                fresh.push_back(unpackHalfUnit(entry, *old));
            }
            if (kind != DELETE && fresh[0].key() != key) throw PacketFault("a record under another one's key");
            if (kind == DELETE && !old) logwarn("NetMultiUnit readStream delete unit error, unit is nil...");
        } else {
            // Whatever follows is of no known form: the records stay, and the operation is still answered.
            return this->finish(*notify, error, extra, nullptr);
        }
        entry.expectEnd();
        if (kind == DELETE && old) units.erase(old->key());
        if (isWholeList) {
            std::set<int64_t> named;
            for (const Record& record : fresh) named.insert(record.key());
            std::erase_if(units, [&](const auto& held) { return !named.contains(held.first); });
        }
        for (Record& record : fresh) addUnit(record);
        this->finish(*notify, error, extra, old ? &*old : nullptr);
    }
};
