// Player-data units. Each holds one part of a player's data, in one record or many, and sends the operations for it.
#pragma once

#include "host/log.h"
#include "net/packet.h"
#include "net/record.h"

constexpr size_t MOST_ARGUMENTS = 10;  // the server refuses operations with more arguments

class NetAbstract {
public:
    NetAbstract(const UnitName& name, const char* kind) : ObjString(name.object), ObjType(name.system), kind(kind) {}
    virtual ~NetAbstract() = default;

    const char* const ObjString;
    const SystemId ObjType;

    // Marks the unit as changed.
    void UpdateToFile() const;
    // A counter of the unit's changes and answers, for views that watch the unit. The counter stays when a new login
    // creates new units.
    uint64_t& changes() const;

    // Reads an answer of the server, after its system id, and calls the operation's notify function. Throws a
    // PacketFault and changes nothing if the answer can't be read completely.
    virtual void readStream(Packet& entry) = 0;
    // Reads the complete list of records that arrives after a login or a reconnection.
    virtual void readWholeList(Packet& entry) { readStream(entry); }

    // Returns one value by the name of its key, for tours and reports; null if there is none. `id` is the record's id
    // in units with many records.
    virtual Value value(const std::string& key, int64_t id = 0) const = 0;

    // Save and load the account's row in the unit's local table. `onLoaded` returns false only after a database error.
    void SaveTofile() const;
    bool onLoaded();

    // The unit's records in the form that is stored in this table.
    virtual Value stored() const = 0;

protected:
    // Sends an operation to the server.
    void send(const std::string& operation, Value arguments) const;
    virtual void restore(const Value& row) = 0;  // `row` is null if the table has no row for the account

    const char* const kind;  // the type of unit, for the log

private:
    // Creates the unit's local table if necessary, and returns its name.
    std::string CheckDB() const;
};

// Registers a unit, which each new player object then creates.
using UnitMaker = std::function<std::unique_ptr<NetAbstract>()>;
void RegistSystem(const UnitName& name, UnitMaker make);
// Returns the current player's unit. Throws if there is none.
NetAbstract& currentUnit(const UnitName& name);

// ---- How records are sent

// Reads a complete record: one value for each key.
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

// Reads changes of a record: their number, then pairs of key code and new value. Returns a changed copy of the record.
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

// Converts a record for the local database. Values are stored by their keys' names, so rows of older versions can still
// be loaded.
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

// Converts many records into one list for the local database: their number, then each record's id and values.
template <class Record>
Value packRecords(const std::map<int64_t, Record>& records) {
    Packet packet;
    packet.write(records.size());
    for (auto& [key, record] : records) writeFull(packet.write(key), record);
    return packet.list();
}

// Reads the list of records that `packRecords` has made. Records of an older version may have fewer or more values:
// missing ones keep their initial values, and extra ones are ignored.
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

// ---- The common part of units with one record and units with many records
template <class Class, class Record>
class NetUnit : public NetAbstract {
public:
    explicit NetUnit(const char* kind) : NetAbstract(Record::UNIT, kind) {}

    // Registers this type of unit at startup. After that, each new player object has such a unit.
    static void construct() {
        RegistSystem(Record::UNIT, [] { return std::make_unique<Class>(); });
        registerNotify("JustUpdateData");
    }

    // Registers an operation and the function that handles its answer. The function takes (error, extra, old), only the
    // first of these, or nothing. `old` is the record before the answer; it is null if the answer added a record or
    // listed many. Without a function, the answer only changes the records.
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
    // Registers an operation whose answer is handled by a function outside the unit's class. Such a function takes all
    // three arguments.
    static void registerNotify(const std::string& operation,
                               std::function<void(int64_t error, const Value& extra, const Record* old)> notify) {
        addOperation(operation, [notify = std::move(notify)](Class&, int64_t error, const Value& extra,
                                                             const Record* old) { notify(error, extra, old); });
    }

    static Class& current() { return static_cast<Class&>(currentUnit(Record::UNIT)); }

    // Sends an operation to the server.
    template <class... Arguments>
    void sendServer(const std::string& operation, Arguments&&... arguments) const {
        static_assert(sizeof...(Arguments) <= MOST_ARGUMENTS, "put several arguments into one table");
        if (!operations().contains(cGetMessageCode(operation)))
            return logerror("%s:writeStream error,operation:%s is nil...", kind, operation.c_str());
        Value list = Value::array();
        (list.push_back(Value(std::forward<Arguments>(arguments))), ...);
        send(operation, std::move(list));
    }

protected:
    using Notify = std::function<void(Class&, int64_t error, const Value& extra, const Record* old)>;

    // Returns an operation's notify function; null if this unit doesn't know the operation.
    const Notify* notifyOf(int64_t code) const {
        auto found = operations().find(code);
        if (found != operations().end()) return &found->second;
        logerror("%s:readStream unkown code=%lld func=%s", kind, (long long)code, messageName(code).c_str());
        return nullptr;
    }
    // Called after the records were changed. They change even after a refusal, because a refusal contains the correct
    // values.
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
        // A complete record brings no old values, so `old` equals the new record.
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

// A unit with many records, by their ids.
template <class Class, class Record>
class NetMultiUnit : public NetUnit<Class, Record> {
public:
    NetMultiUnit() : NetUnit<Class, Record>("NetMultiUnit") {}

    std::map<int64_t, Record> units;

    // Returns the record with this id; null if there is none.
    Record* getUnit(int64_t key) {
        auto found = units.find(key);
        return found == units.end() ? nullptr : &found->second;
    }
    // Adds or replaces a record on the client only.
    Record& addUnit(const Record& record) { return units[record.key()] = record; }
    // Deletes a record on the client. Returns false if there was none.
    bool delUnit(int64_t key) {
        if (!units.erase(key)) return false;
        this->UpdateToFile();
        return true;
    }

    void readStream(Packet& entry) override { read(entry, false); }
    // Also removes records that the server's list doesn't contain: the server has deleted them, or never knew them. The
    // other records stay at their addresses, because screens may hold pointers to them.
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
            // The rest of the answer has an unknown form. The records stay unchanged, but the notify function is still
            // called.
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
