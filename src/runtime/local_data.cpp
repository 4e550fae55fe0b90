#include "runtime/local_data.h"

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"

namespace {
std::string pathOf(const std::string& name) { return dataPath("localdata/" + name); }
}  // namespace

Value Lua_ReadData(const std::string& name) {
    auto bytes = readFile(pathOf(name));
    if (!bytes) return nullptr;
    Value value = Value::from_msgpack(*bytes, true, false);
    return value.is_discarded() ? Value() : value;
}

bool Lua_WriteData(const std::string& name, const Value& value) {
    auto bytes = Value::to_msgpack(value);
    return writeFile(pathOf(name), {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

void removeLocalData(const std::string& name) {
    std::error_code gone;
    std::filesystem::remove(pathOf(name), gone);
}
