#include "host/settings.h"

#include "engine/fault.h"
#include "engine/files.h"
#include "host/data_folder.h"
#include "host/flush_errors.h"

using json = nlohmann::json;

const json& Settings::get(const std::string& key) const {
    static const json missing;
    auto found = values.find(key);
    return found == values.end() ? missing : *found;
}

void Settings::set(const std::string& key, json value) {
    if (get(key) == value) return;
    changed = true;
    if (value.is_null()) values.erase(key);
    else values[key] = std::move(value);
}

void Settings::flush() {
    if (!changed || file.empty()) return;
    if (writeFile(file, values.dump(1, ' ', false, json::error_handler_t::replace))) changed = false;
    else noteFlushError(errno, "settings");
}

void Settings::load(const std::string& path) {
    file = path;
    changed = false;
    values = json::object();
    auto text = readFile(file);
    if (!text) return;
    json read = json::parse(*text, nullptr, false);
    if (read.is_object()) {
        values = std::move(read);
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
