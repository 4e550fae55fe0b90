// The settings: named values that are stored on this device.
#pragma once

class Settings {
public:
    // Returns a setting; null if it was never set.
    const nlohmann::json& get(const std::string& key) const;
    void set(const std::string& key, nlohmann::json value);
    void remove(const std::string& key) { set(key, nullptr); }
    // Writes the settings to their file, completely or not at all. The other functions change them only in memory.
    void flush();

    // Loads the settings. A damaged file is reported and kept as "….damaged", and the settings start empty.
    void load(const std::string& file);

private:
    std::string file;
    nlohmann::json values = nlohmann::json::object();
    bool changed = false;
};

Settings& settings();
