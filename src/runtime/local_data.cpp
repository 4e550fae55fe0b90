/*
 * Stores single values as files below "localdata/" in the data folder, either as raw bytes or,
 * through the Lua_ functions, as MessagePack built on the raw ones. A failed write is noted with
 * its errno and returns false.
 */
#include "runtime/local_data.h"

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/flush_errors.h"

namespace {
std::string pathOf(const std::string& name) { return dataPath("localdata/" + name); }
}  // namespace

std::string LocalReadData(const std::string& name) { return readFile(pathOf(name)).value_or(""); }

bool LocalWriteData(const std::string& name, std::string_view bytes) {
    if (writeFile(pathOf(name), bytes)) return true;
    noteFlushError(errno, name);
    return false;
}

Value Lua_ReadData(const std::string& name) {
    Value value = Value::from_msgpack(LocalReadData(name), true, false);
    // Parsing without exceptions yields a discarded value for damaged bytes, and for the empty
    // text of a missing file too.
    return value.is_discarded() ? Value() : value;
}

bool Lua_WriteData(const std::string& name, const Value& value) {
    std::string bytes;
    Value::to_msgpack(value, bytes);
    return LocalWriteData(name, bytes);
}

void removeLocalData(const std::string& name) {
    std::error_code gone;
    std::filesystem::remove(pathOf(name), gone);
}
