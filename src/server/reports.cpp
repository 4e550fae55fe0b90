#include "server/reports.h"

#include <filesystem>

#include "engine/files.h"
#include "host/data_folder.h"
#include "host/upload.h"

// Reports are numbered; a problem's local database stands beside its text.
void takeReports(WebService& web) {
    auto take = [folder = dataPath("reports/")](const WebService::Form& parts) {
        auto part = [&](const char* name) {
            auto found = parts.find(name);
            return found == parts.end() ? std::string() : found->second;
        };
        int number = 1;
        while (std::filesystem::exists(folder + std::to_string(number) + ".txt")) ++number;
        const std::string file = folder + std::to_string(number);
        writeFile(file + ".txt",
                  "type " + part("type") + "\nplayer " + part("playerId") + "\n" + part("detail") + "\n");
        if (parts.contains("local.data")) writeFile(file + ".data", part("local.data"));
    };
    for (const std::string& path : {REPORT_PATH, DEBUG_REPORT_PATH}) web.receive(path, take);
}
