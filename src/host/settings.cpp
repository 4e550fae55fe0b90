#include "host/settings.h"

#include "engine/fault.h"
#include "engine/files.h"
#include "host/data_folder.h"
#include "host/flush_errors.h"

using json = nlohmann::json;

static std::string written(const json& value, int indent = -1) {
    return value.dump(indent, ' ', false, json::error_handler_t::replace);
}

// Returns how much of the file a setting takes.
static int64_t sizeOf(const std::string& key, const json& value) {
    constexpr size_t BETWEEN = 5;  // a line's indent and end, the colon, the space after it, and the comma
    return value.is_null() ? 0 : int64_t(written(key).size() + written(value).size() + BETWEEN);
}

const json& Settings::get(const std::string& key) const {
    static const json missing;
    auto found = values.find(key);
    return found == values.end() ? missing : *found;
}

void Settings::set(const std::string& key, json value) {
    const json& before = get(key);
    if (before == value) return;
    const int64_t more = sizeOf(key, value) - sizeOf(key, before);
    if (more > 0 && more > mostBytes - bytes) return;
    bytes += more;
    changed = true;
    if (value.is_null()) values.erase(key);
    else values[key] = std::move(value);
}

std::vector<std::string> Settings::keys() const {
    std::vector<std::string> all;
    for (const auto& [key, value] : values.items()) all.push_back(key);
    return all;
}

bool Settings::flush() {
    if (!changed || file.empty()) return true;
    changed = !writeFile(file, written(values, 1));
    if (changed) noteFlushError(errno, "settings");
    return !changed;
}

void Settings::load(const std::string& path, int64_t most) {
    file = path;
    mostBytes = most;
    bytes = 0;
    changed = false;
    values = json::object();
    auto text = readFile(file);
    if (!text) return;
    json read = json::parse(*text, nullptr, false);
    if (read.is_object()) {
        values = std::move(read);
        bytes = int64_t(text->size());
    } else {
        reportFault(file, "damaged settings, starting anew");
        writeFile(file + ".damaged", *text);
    }
}

Settings& settings() {
    static Settings store = [] {
        Settings loaded;
        loaded.load(dataPath("settings.json"));
        return loaded;
    }();
    return store;
}
