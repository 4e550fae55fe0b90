#include "login/wire_form.h"

#include "engine/files.h"
#include "heroes/card_record.h"
#include "home/coin_record.h"
#include "home/hangup_record.h"
#include "home/town/dungeon_record.h"
#include "host/digest.h"
#include "items/equipment/item_group_record.h"
#include "items/equipment/item_record.h"
#include "items/goods_record.h"
#include "modes/campaign/city_map_record.h"
#include "modes/campaign/map_record.h"
#include "modes/challenges/instance_record.h"
#include "modes/challenges/march_record.h"
#include "profile/army_record.h"
#include "profile/basic_record.h"
#include "profile/cooldown_record.h"
#include "profile/player_base_record.h"
#include "profile/special_data_record.h"
#include "profile/special_rank_record.h"
#include "puzzle/mission_record.h"
#include "quests/task_record.h"
#include "runtime/repository.h"
#include "social/friend_record.h"
#include "social/mail_record.h"
#include "social/message_record.h"

namespace {
struct Names {
    int64_t count = 0;
    std::string all;
    void add(const std::string& name) { ++count, all += name + "\n"; }
    // Adds the name of a message or operation, and all names with higher numbers, up to the end of the list.
    void addFrom(const std::string& first) {
        for (int64_t code = cGetMessageCode(first); cGetMessageCode(messageName(code)) != 0; ++code)
            add(messageName(code));
    }
};

template <class... Record>
Names keysOfAll() {
    Names names;
    auto addKeys = [&](auto& keys) {
        for (int code = 1; code <= keys.size(); ++code) names.add(keys.name(code));
        names.all += "\n";
    };
    (addKeys(keysOf<Record>()), ...);
    return names;
}
}  // namespace

std::string digestOfTables() {
    std::string all;
    auto add = [&](const std::string& file) {
        std::istringstream lines(readFile(assetPath("data/" + file)).value_or(""));
        for (std::string line; std::getline(lines, line);) {
            line.erase(line.find_last_not_of(" \t\r") + 1);
            if (!line.empty()) all += line + "\n";
        }
    };
    for (const std::string& file : assetsIn("data", ".dat"))
        if (std::ranges::any_of(Repository.all(), [&](auto* table) { return file.starts_with(table->file + "."); }))
            add(file);
    for (const std::string& file : assetsIn("data/rewards", ".txt")) add("rewards/" + file);
    add("puzzle/levels.txt");
    return GetMD5(all);
}

const Value& ownWireForm() {
    static const Value form = [] {
        Names operations;
        operations.addFrom("C_A_HandleClientLoginRequest");  // adds the names of all messages
        operations.addFrom("JustUpdateData");
        operations.add("a proof in each message");  // raises the count, which tells whose version is older
        const Names keys =
            keysOfAll<PlayerBaseRecord, BasicRecord, CardRecord, ArmyRecord, puzzle::MissionRecord, MapRecord,
                      GoodsRecord, FriendRecord, MailRecord, CooldownRecord, ItemRecord, DungeonRecord, InstanceRecord,
                      TaskRecord, MarchRecord, SpecialRankRecord, SpecialDataRecord, MessageRecord, CoinRecord,
                      HangupRecord, CityMapRecord, ItemGroupRecord>();
        return Value{{"operations", operations.count},
                     {"keys", keys.count},
                     {"digest", GetMD5(operations.all + keys.all)},
                     {"tables", digestOfTables()}};
    }();
    return form;
}

std::string misfitWith(const Value& answer) {
    Value form = field(answer, "wireForm"), own = ownWireForm();
    // An update changes the tables of the games that install it, but not the server's own files, so the tables aren't
    // compared.
    const bool hasUpdate = !updatedAssets.empty() || text(field(answer, "newVersion"), "0") != "0";
    if (hasUpdate && form.is_object()) form["tables"] = own["tables"];
    if (form == own) return "";
    // A server that doesn't send its format is older than all servers that do.
    bool serverIsOlder = false, gameIsOlder = false;
    for (const char* count : {"operations", "keys"}) {
        const int64_t theirs = integer(field(form, count)), ours = integer(own[count]);
        serverIsOlder |= theirs < ours;
        gameIsOlder |= theirs > ours;
    }
    if (serverIsOlder == gameIsOlder) return "主公的游戏与服务器的版本不同，请双方都更新到最新版本，再一起进入。";
    return serverIsOlder ? "服务器的版本较旧，与主公的游戏不合。请开服的朋友更新后重新开服。"
                         : "主公的游戏版本较旧，与服务器不合。请更新游戏后重新进入。";
}
