#include "host/updater.h"

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/digest.h"
#include "host/http.h"

namespace {
using nlohmann::json;

struct UpdateFile {
    std::string path, md5;
    int64_t size = 0;
};
struct Update {
    std::string address;
    std::vector<UpdateFile> files;  // those that this device lacks
    int64_t fetched = 0;
} update;

std::string updateFolder() { return dataPath("update"); }
std::string fresh(const UpdateFile& file) { return dataPath("update.new/" + file.path); }

// A path comes from outside: only files below the update's folder.
bool acceptable(const UpdateFile& file) {
    const std::filesystem::path path = file.path;
    const bool below =
        path.has_filename() && path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
    return below && file.md5.size() == 32 && file.size >= 0;
}

std::optional<std::vector<UpdateFile>> readList(const std::string& body) {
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
        if (!acceptable(files.back())) return {};
    }
    return files;
}

bool present(const UpdateFile& file) {
    auto content = readFile(assetPath(file.path));
    return content && GetMD5(*content) == file.md5;
}

// One rename makes an update complete: before it nothing counts, after it everything does.
bool markComplete() {
    std::error_code failed;
    std::filesystem::remove_all(dataPath("update.complete"), failed);
    std::filesystem::rename(dataPath("update.new"), dataPath("update.complete"), failed);
    return !failed;
}

// A start that is cut off in the middle of this leaves the rest to the next one.
void install() {
    const std::filesystem::path complete = dataPath("update.complete");
    std::error_code failed;
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(complete, failed))
        if (entry.is_regular_file()) files.push_back(entry.path());
    for (auto& file : files) {
        std::filesystem::rename(file, dataPath("update/" + file.lexically_relative(complete).string()), failed);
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
    httpSend({.url = address + "files.json", .most = 4 << 20, .trusted = true}, [=](const HttpAnswer& got) {
        auto files = got.ok() ? readList(got.body) : std::nullopt;
        if (!files) return answer(-1);
        std::erase_if(*files, present);
        update = {address, *files};
        int64_t bytes = 0;
        for (auto& file : update.files) bytes += file.size;
        answer(bytes);
    });
}

void fetchUpdate(std::function<void(int64_t)> progress, std::function<void(bool)> done) {
    std::error_code failed;
    std::filesystem::remove_all(dataPath("update.new"), failed);  // what an earlier attempt has left
    update.fetched = 0;
    fetchNext(0, std::move(progress), std::move(done));
}

void useFetchedUpdate() {
    install();
    std::error_code failed;
    updatedAssets = std::filesystem::exists(updateFolder(), failed) ? updateFolder() : "";
}

void DeleteDownLoadResource() {
    std::error_code failed;
    for (const char* fetched : {"update", "update.new", "update.complete"})
        std::filesystem::remove_all(dataPath(fetched), failed);
    updatedAssets.clear();
}
