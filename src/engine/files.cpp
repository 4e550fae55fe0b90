#include "engine/files.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>

namespace {

const std::filesystem::path& assetsFolder() {
    static const std::filesystem::path folder = [] {
        const char* set = std::getenv("GAME_ASSETS");
        return std::filesystem::path(set && *set ? set : SOURCE_ASSETS);
    }();
    return folder;
}

}  // namespace

std::string updatedAssets;

std::string assetPath(const std::string& name) {
    if (auto newer = std::filesystem::path(updatedAssets) / name;
        !updatedAssets.empty() && std::filesystem::exists(newer))
        return newer.string();
    auto own = assetsFolder() / name;
    if (std::filesystem::exists(own)) return own.string();
    auto built = std::filesystem::path(BUILT_ASSETS) / name;
    return std::filesystem::exists(built) ? built.string() : own.string();
}

std::vector<std::string> assetsIn(const std::string& folder, std::string_view ending) {
    std::set<std::string> names;
    auto collect = [&](const std::filesystem::path& root) {
        std::error_code none;
        for (auto& file : std::filesystem::directory_iterator(root / folder, none))
            // Skips hidden files, which editors and file managers leave behind.
            if (std::string name = file.path().filename().string(); name.ends_with(ending) && name[0] != '.')
                names.insert(name);
    };
    collect(assetsFolder());
    if (!updatedAssets.empty()) collect(updatedAssets);
    return {names.begin(), names.end()};
}

std::optional<std::string> readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file || std::filesystem::is_directory(path)) return {};
    std::string content(size_t(file.tellg()), '\0');
    file.seekg(0);
    if (!file.read(content.data(), std::streamsize(content.size()))) return {};
    return content;
}

bool writeFile(const std::string& path, std::string_view content) {
    std::error_code failed;
    auto folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder, failed);
    const std::string beside = path + ".new";
    std::FILE* file = std::fopen(beside.c_str(), "wb");
    if (!file) return false;
    // Without fdatasync a power failure could leave the new file name without its content.
    bool written = (content.empty() || std::fwrite(content.data(), content.size(), 1, file) == 1) &&
                   std::fflush(file) == 0 && fdatasync(fileno(file)) == 0;
    written = std::fclose(file) == 0 && written;
    if (written && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    const int reason = errno;
    std::remove(beside.c_str());
    errno = reason;
    return false;
}
