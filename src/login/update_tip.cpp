#include "login/update_tip.h"

#include <filesystem>

#include "engine/director.h"
#include "engine/sprite.h"
#include "host/data_folder.h"
#include "host/desktop.h"
#include "host/http.h"
#include "host/log.h"
#include "login/login_scene.h"
#include "login/version_check.h"
#include "net/local_db.h"
#include "runtime/declared.h"
#include "runtime/device_id.h"
#include "ui/scene.h"
#include "ui/view.h"

bool haveShowUpdateTip = false;

namespace {
struct PendingTip {
    bool setonce = false;  // true if the tip about a new version was handled since the last login
    int64_t type = 0, warn = 0;
    std::string announcement, fullpath;
};
Declared<PendingTip> checkUpdateData;

struct ShownTip {
    int64_t versionCount = 0, showCount = 0;
    std::string picture;
};

// Returns the name of a picture if it is a plain file name, otherwise "". The name comes from outside and becomes part
// of a path.
std::string plainName(const std::string& name) {
    return name.find_first_of("/\\") == std::string::npos && !name.starts_with(".") ? name : "";
}
std::string pictureFile(const std::string& name) { return name.empty() ? "" : dataPath("WeChatHead/" + name); }

ShownTip lastShown(int64_t versionCount) {
    Value stored;
    LocalDB().GetLuaObj("SELECT data FROM Tbl_VersionCheck WHERE ID = 1;", stored);
    if (!field(stored, "versionCount").is_number() || !field(stored, "showCount").is_number()) return {versionCount};
    const int64_t last = integer(field(stored, "versionCount"));
    const std::string picture = plainName(text(field(stored, "picture")));
    if (versionCount < last) return {versionCount};
    if (versionCount > last) return {versionCount, 0, picture};
    return {last, integer(field(stored, "showCount")), picture};
}

void keepTip(const ShownTip& shown, PendingTip tip) {
    LocalDB().SaveLuaObj(
        "INSERT OR REPLACE INTO Tbl_VersionCheck(ID, data) VALUES(1, ?);",
        {{"versionCount", shown.versionCount}, {"showCount", shown.showCount}, {"picture", shown.picture}});
    *checkUpdateData = std::move(tip);
    if (!SceneTable["loadScene"] && !(checkUpdateData->warn == 3 && initEnd)) return;
    haveShowUpdateTip = true;
    checkUpdateAndShowTip();
}

class UpdateTipView : public View {
public:
    UpdateTipView(int64_t warn, const std::string& text, int64_t look, const std::string& path) : View("Login_08") {
        on("Login_0801", openStorePage);
        on("Login_0802", &View::close);
        if (const std::string timeline = "Timeline" + std::to_string(look); has(timeline)) play(timeline);
        if (!path.empty() && std::filesystem::exists(path)) {
            child<Sprite>("picture")->show("file:" + path);
            child("picture")->visible = true;
            child("art")->visible = false;
        }
        for (int set = 1; set <= 3; ++set) child("buttons" + std::to_string(set))->visible = set == warn;
        child<Label>("text")->set(text);
    }
};
}  // namespace

void VersionCheckCallback(const Value& record) {
    if (std::exchange(checkUpdateData->setonce, true)) return;
    if (LocalDB().Exec("CREATE TABLE IF NOT EXISTS Tbl_VersionCheck (ID INTEGER primary key, data BLOB);") != 0)
        return logwarn("create Tbl_VersionCheck table error");
    PendingTip tip{true, integer(field(record, "type")), integer(field(record, "warn")),
                   text(field(record, "announcement"))};
    ShownTip shown = lastShown(integer(field(record, "versionCount"), 1));
    const int64_t limit = integer(field(record, "showCount"));
    if (limit > 0 && ++shown.showCount > limit) tip.warn = 0;

    const std::string picture = plainName(text(field(record, "picture")));
    tip.fullpath = pictureFile(picture);
    const bool fetch =
        tip.warn != 0 && !picture.empty() && (picture != shown.picture || !std::filesystem::exists(tip.fullpath));
    if (!fetch) return keepTip(shown, tip);
    std::error_code gone;
    if (!shown.picture.empty()) std::filesystem::remove(pictureFile(shown.picture), gone);
    shown.picture = picture;
    deleteIfLarge("WeChatHead", MOST_PICTURES);
    httpSend({.url = text(field(record, "urlPath")) + picture, .most = 8 << 20, .file = tip.fullpath, .trusted = true},
             [shown, tip](const HttpAnswer&) { keepTip(shown, tip); });
}

void checkUpdateAndShowTip(const NodePtr& parent) {
    const PendingTip& tip = *checkUpdateData;
    if (tip.warn != 0) showUpdateTips(parent, tip.warn, tip.announcement, tip.type, tip.fullpath);
}

void showUpdateTips(const NodePtr& parent, int64_t warn, const std::string& text, int64_t look,
                    const std::string& path) {
    (parent ? parent : director().scene()->children().front())
        ->add(make<UpdateTipView>(warn, text, look, path), WINDOWS);
}
