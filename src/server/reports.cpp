#include "server/reports.h"

#include <filesystem>
#include <mutex>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/upload.h"

constexpr int REPORTS_KEPT = 20;

static int lastReport(const std::string& folder) {
    int last = 0;
    std::error_code missing;
    for (auto& file : std::filesystem::directory_iterator(folder, missing))
        last = std::max(last, std::atoi(file.path().filename().c_str()));
    return last;
}

// Stores players' problem reports as numbered files. A new report replaces the oldest one. If a report brings the
// client's local database, the database is stored beside the text.
void takeReports(WebService& web) {
    auto take = [folder = dataPath("reports/")](const WebService::Form& parts) {
        auto part = [&](const char* name) {
            auto found = parts.find(name);
            return found == parts.end() ? std::string() : found->second;
        };
        static std::mutex oneAtATime;
        std::lock_guard lock(oneAtATime);
        const int number = lastReport(folder) + 1;
        std::error_code gone;
        for (const char* ending : {".txt", ".data"})
            std::filesystem::remove(folder + std::to_string(number - REPORTS_KEPT) + ending, gone);
        auto keep = [&](const char* ending, const std::string& content) {
            // If the report can't be stored, the server sends no answer. The client then tells the player that the
            // report hasn't arrived.
            if (!writeFile(folder + std::to_string(number) + ending, content)) throw std::runtime_error("can't write");
        };
        keep(".txt", "type " + part("type") + "\nplayer " + part("playerId") + "\n" + part("detail") + "\n");
        if (parts.contains("local.data")) keep(".data", part("local.data"));
    };
    for (const std::string& path : {REPORT_PATH, DEBUG_REPORT_PATH}) web.receive(path, take);
}
