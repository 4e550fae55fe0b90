#include "server/version_check.h"

#include "engine/files.h"
#include "engine/game_name.h"
#include "host/digest.h"
#include "login/wire_form.h"
#include "runtime/client_version.h"
#include "server/gatekeeper.h"
#include "server/server.h"

// Returns the match-3 mode's activities that run for a limited time. If a date has no month or year, the current one is
// meant.
static Value limitedActivities() {
    const auto days = [](int first, int last) {
        return Value{{"startTime", {{"day", first}, {"hour", 0}}}, {"endTime", {{"day", last}, {"hour", 23}}}};
    };
    return {{"1",
             {{"checkVersionStr", ">=0"},
              {"title", "星际排名赛"},
              {"context", "每月8日到10日，公布上个周末挑战的排名。前十名榜上留名，不发放话费，也不需要手机号。"},
              {"readyTime", days(5, 7)},
              {"rewardTime", days(8, 10)},
              {"reward", {{{"rank", {1, 10}}, {"context", "榜上留名"}}}}}}};
}

void publishVersionCheck(Server& server, const Value& changes) {
    Value self{{"isNew", true},
               {"status", 1},
               {"uuid", 1},
               {"1", ""},
               {"2", "墨影"},
               {"3", server.address()},
               {"4", std::to_string(server.port())},
               {"5", 1}};
    // The version check sends lists as text, so that clients of other versions can ignore what they don't know.
    std::string servers = Value::array({self}).dump();
    Value answer{{"serverList", servers},
                 {"recommendServerList", servers},
                 {"newVersion", 0},
                 {"versionWarn", 0},
                 {"ServerVersion", SERVER_VERSION},
                 {"activities", limitedActivities()},
                 {"serverKey", keysOf(server).open()},
                 {"wireForm", ownWireForm()}};
    if (changes.is_object()) answer.merge_patch(changes);
    server.web.publish(VERSION_CHECK_PATH, answer.dump());
}

void publishStorePage(Server& server) {
    server.web.publish("/store.html", withGameName(readFile(assetPath("data/texts/store.html")).value_or("")));
}

void publishUpdate(Server& server, PublishedUpdate update) {
    const int64_t packed = getNumVersionByStrVersion(update.version);
    const std::string folder = "/updates/v" + std::to_string(packed) + "/";
    update.files["data/VersionDoc"] = "[" + update.version + "]";
    Value list = Value::array();
    for (auto& [path, content] : update.files) {
        list.push_back({{"path", path}, {"size", content.size()}, {"md5", GetMD5(content)}});
        server.web.publish(folder + path, content);
    }
    server.web.publish(folder + "files.json", list.dump());
    server.web.publish(folder + "files.json.signature", keysOf(server).sign(list.dump()));
    server.web.publish(folder + "announcement.txt", update.announcement);
    server.web.publish("/updates/bigannouncement.txt.mtp", update.releaseNotes);
    publishVersionCheck(server, {{"newVersion", update.version},
                                 {"ServerVersion", packed},
                                 {"newVersionMsg", update.announcement},
                                 {"updateState", update.state},
                                 {"downloadURL", server.web.url() + "/updates/"}});
}
