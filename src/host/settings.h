// The device's small store of named values, kept over restarts.
#pragma once

class Settings {
public:
    // Null for a key that was never set.
    const nlohmann::json& get(const std::string& key) const;
    void set(const std::string& key, nlohmann::json value);
    void remove(const std::string& key) { set(key, nullptr); }
    // Setters only change the memory; this writes the file, whole or not at all.
    void flush();

    // A damaged file is reported and kept beside as "….damaged"; the store then starts empty.
    void load(const std::string& file);

private:
    std::string file;
    nlohmann::json values = nlohmann::json::object();
    bool changed = false;
};

Settings& settings();
