#include "host/updater.h"

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/digest.h"
#include "host/http.h"
#include "host/server_key.h"

namespace {
using nlohmann::json;

struct UpdateFile {
    std::string path, md5;
    int64_t size = 0;
};
struct Update {
    std::string address;
    std::vector<UpdateFile> files;  // the files that this device doesn't have yet
    int64_t fetched = 0;
} update;

std::string source = OWN_WORLD;

// The most megabytes of one update, so that no friend's server fills the disk. The whole game takes less than ten.
constexpr int64_t MOST_MEGABYTES = 64;

std::string updatePlace(const std::string& name) { return dataPath("updates/" + source + "/" + name); }
std::string updateFolder() { return updatePlace("files"); }
std::string triedMark() { return updatePlace("tried"); }
std::string fresh(const UpdateFile& file) { return updatePlace("new/" + file.path); }

// Checks an entry of the file list. Its path comes from outside, and must lead to a file inside the update's folder.
bool acceptable(const UpdateFile& file) {
    const std::filesystem::path path = file.path;
    const bool below =
        path.has_filename() && path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
    return below && file.md5.size() == 32 && file.size >= 0;
}

std::optional<std::vector<UpdateFile>> readList(const std::string& body) {
    int64_t left = MOST_MEGABYTES << 20;
    const json list = json::parse(body, nullptr, false);
    if (!list.is_array()) return {};
    std::vector<UpdateFile> files;
    for (auto& entry : list) {
        if (!entry.is_object()) return {};
        try {
            files.push_back({entry.at("path"), entry.at("md5"), entry.at("size")});
        } catch (const json::exception&) {
            return {};
        }
        const std::filesystem::path path = files.back().path;
        left -= std::distance(path.begin(), path.end()) * DISK_BLOCK;
        if (!acceptable(files.back()) || files.back().size > left) return {};
        left -= files.back().size;
    }
    return files;
}

bool present(const UpdateFile& file) {
    auto content = readFile(assetPath(file.path));
    return content && GetMD5(*content) == file.md5;
}

// Completes an update by renaming its folder. Incomplete updates are never used.
bool markComplete() {
    std::error_code failed;
    std::filesystem::remove_all(updatePlace("complete"), failed);
    std::filesystem::rename(updatePlace("new"), updatePlace("complete"), failed);
    return !failed;
}

// Moves the files of a complete update to their place. If the game ends in between, the next start continues.
void install() {
    const std::filesystem::path complete = updatePlace("complete");
    std::error_code failed;
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(complete, failed))
        if (entry.is_regular_file()) files.push_back(entry.path());
    for (auto& file : files) {
        std::filesystem::rename(file, updatePlace("files/" + file.lexically_relative(complete).string()), failed);
        if (failed) return;
    }
    std::filesystem::remove_all(complete, failed);
}

void fetchNext(size_t n, std::function<void(int64_t)> progress, std::function<void(bool)> done) {
    if (n == update.files.size()) return done(markComplete());
    const UpdateFile file = update.files[n];
    const std::string place = fresh(file);
    httpSend({.url = update.address + file.path,
              .most = size_t(file.size),
              .file = place,
              .trusted = true,
              .onProgress = [=](size_t got, size_t) { progress(update.fetched + int64_t(got)); }},
             [=](const HttpAnswer& answer) {
                 auto content = answer.ok() ? readFile(place) : std::nullopt;
                 if (!content || GetMD5(*content) != file.md5) return done(false);
                 update.fetched += file.size;
                 progress(update.fetched);
                 fetchNext(n + 1, progress, done);
             });
}
}  // namespace

void checkForUpdate(const std::string& address, std::function<void(int64_t)> answer) {
    if (source.empty()) return answer(0);
    auto take = [=](const HttpAnswer& got) {
        auto files = got.ok() ? readList(got.body) : std::nullopt;
        if (!files) return answer(-1);
        std::erase_if(*files, present);
        update = {address, *files};
        int64_t bytes = 0;
        for (auto& file : update.files) bytes += file.size;
        answer(bytes);
    };
    auto verify = [=](const HttpAnswer& list) {
        if (source == OWN_WORLD || !list.ok()) return take(list);
        httpSend({.url = address + "files.json.signature", .most = 1 << 10, .trusted = true},
                 [=](const HttpAnswer& signature) {
                     take(hasSigned(source, list.body, signature.body) ? list : HttpAnswer());
                 });
    };
    httpSend({.url = address + "files.json", .most = 4 << 20, .trusted = true}, verify);
}

void fetchUpdate(std::function<void(int64_t)> progress, std::function<void(bool)> done) {
    std::error_code failed;
    std::filesystem::remove_all(updatePlace("new"), failed);  // removes the files of an earlier attempt
    update.fetched = 0;
    fetchNext(0, std::move(progress), std::move(done));
}

void useUpdatesOf(const std::string& server) {
    source = server;
    updatedAssets.clear();
    // A server may offer one update after the other, and name another key for each.
    deleteIfLarge("updates", 2 * MOST_MEGABYTES);
    if (source.empty()) return;
    std::error_code unknown;
    if (std::filesystem::exists(triedMark(), unknown)) DeleteDownLoadResource();
    useFetchedUpdate();
    if (!updatedAssets.empty()) writeFile(triedMark(), "");
}

void keepUpdate() {
    std::error_code missing;
    if (!updatedAssets.empty()) std::filesystem::remove(triedMark(), missing);
}

void useFetchedUpdate() {
    install();
    std::error_code failed;
    updatedAssets = std::filesystem::exists(updateFolder(), failed) ? updateFolder() : "";
}

void DeleteDownLoadResource() {
    std::error_code failed;
    if (!source.empty()) std::filesystem::remove_all(dataPath("updates/" + source), failed);
    updatedAssets.clear();
}
