// The settings: named values that are stored on this device.
#pragma once

class Settings {
public:
    // Returns a setting; null if it was never set.
    const nlohmann::json& get(const std::string& key) const;
    void set(const std::string& key, nlohmann::json value);
    void remove(const std::string& key) { set(key, nullptr); }
    std::vector<std::string> keys() const;  // sorted
    // Writes the settings to their file, completely or not at all. Returns false if that failed. The other functions
    // change them only in memory.
    bool flush();

    // Loads the settings. A damaged file is reported and kept as "….damaged", and the settings start empty. From then
    // on `set` ignores values with which the file would take more than `mostBytes`.
    void load(const std::string& file, int64_t mostBytes = UNLIMITED);

private:
    static constexpr int64_t UNLIMITED = std::numeric_limits<int64_t>::max();

    std::string file;
    int64_t bytes = 0, mostBytes = UNLIMITED;  // the size that the file gets when it is written, and its limit
    nlohmann::json values = nlohmann::json::object();
    bool changed = false;
};

Settings& settings();
