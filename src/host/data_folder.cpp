#include "host/data_folder.h"

#include <cstdlib>
#include <filesystem>

#include "engine/fault.h"
#include "host/settings.h"

namespace fs = std::filesystem;

namespace {
std::string folder;

fs::path usualFolder() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && fs::path(data).is_absolute())
        return fs::path(data) / "ink-heroes";
    const char* home = std::getenv("HOME");
    return fs::path(home && *home ? home : "/tmp") / ".local/share/ink-heroes";
}
}  // namespace

void setDataFolder(const std::string& path) {
    folder = fs::absolute(path).lexically_normal().string();
    settings().load(dataPath("settings.json"));
}

const std::string& dataFolder() {
    if (folder.empty()) folder = usualFolder().string();
    return folder;
}

std::string dataPath(const std::string& name) {
    fs::path relative = fs::path(name).lexically_normal();
    if (name.empty() || relative.is_absolute() || *relative.begin() == "..") {
        reportFault("data folder", "the path leads out of the folder: " + name);
        return {};
    }
    fs::path path = fs::path(dataFolder()) / relative;
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    if (error) reportFault(path.parent_path().string(), error.message());
    return path.string();
}

void deleteIfLarge(const std::string& name, int64_t megabytes) {
    const fs::path path = dataPath(name);
    std::error_code failed;
    int64_t bytes = fs::is_regular_file(path, failed) ? int64_t(fs::file_size(path, failed)) : 0;
    for (auto& entry : fs::recursive_directory_iterator(path, failed))
        bytes += DISK_BLOCK + (entry.is_regular_file(failed) ? int64_t(entry.file_size(failed)) : 0);
    if (bytes > megabytes << 20) fs::remove_all(path, failed);
}
