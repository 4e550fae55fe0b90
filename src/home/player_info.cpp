#include "home/player_info.h"

#include "dialogs/purchases.h"
#include "home/hangup_rules.h"
#include "modes/arena/arena_requests.h"
#include "modes/campaign/conquest_rules.h"
#include "profile/basic_info.h"
#include "profile/cooldown.h"
#include "profile/name_dialogs.h"
#include "profile/player_base.h"
#include "profile/player_names.h"
#include "quests/guide/guide_steps.h"
#include "quests/older/lesson_marks.h"
#include "runtime/openers.h"
#include "runtime/plain_text.h"
#include "shop/prices.h"
#include "ui/confirm.h"
#include "ui/toast.h"
#include "ui/two_button_tip.h"
#include "ui/view.h"

namespace {

constexpr std::array COUNTRY_NAMES{"楚汉", "三国", "隋唐"};

struct Explanation {
    const char *title, *note;
};
// clang-format off
constexpr std::array<Explanation, 5> EXPLANATIONS{{
    {"主公等级:",         "回城时的最远关卡，每100关为1级。"},
    {"成长铜钱加成:",     "每次回城后，成长铜钱收获加成5%（最高加成上限100%）"},
    {"获得勋章加成:",     "主公等级每升1级，勋章获得加成10%。（最高加成上限100%）"},
    {"离线行军速度:",     "离线时每分钟约行军1关，最多6小时。"},
    {"离线行军最高上限:", "最远到下一位从未击败过的守将那一关，至少第100关。"},
}};
// clang-format on
constexpr const char* LEVEL_IN_TOWN = "城镇中的经验也能升级。";

void offerDailyRanking() {
    showTip02("要参加每日排名赛吗？", [] {
        joinDailyMapRankCallback.fillOnce([] { showTip("参加成功"); });
        joinDailyMapRank();
    });
}

class PlayerInfoView : public View {
public:
    PlayerInfoView(int64_t country, bool afterReturn, std::function<void()> dismissed)
        : View("SMGui07", "SMGui07"),
          country(country >= 1 && country <= 3 ? country : 1),
          afterReturn(afterReturn),
          dismissed(std::move(dismissed)) {
        on("SMGui07_01", [this](Node& button) { explain(button.name.back() - '0'); });
        on("SMGui07_02", &PlayerInfoView::close);
        on("SMGui35_02", [this] { proposeName(name(), randomRecordName()); });
        on("SMGui35_03", openAvatarDialog);
        fill(SetPlayerNameCallBack, &PlayerInfoView::leave);
        watch(GetPlayerBase());
        boundName(name(), PLAYER_NAME);
        name().text = GetPlayerBase().GetPlayerName();
        name().onClose = [this] {
            if (name().text.empty()) name().text = GetPlayerBase().GetPlayerName();
        };
        explain(1);
    }

    void refresh() override {
        const BasicRecord& player = GetBasicInfo().unit;
        const std::string realm = COUNTRY_NAMES[size_t(country - 1)];
        child<Sprite>("banner")->show("SMGUI07_0" + std::to_string(2 + country) + ".png");
        child<Sprite>("emblem")->show("SMGUI07_0" + std::to_string(5 + country) + ".png");
        child<Label>("country")->set("已重置为" + realm + "势力");
        child<Label>("countryBonus")->set("自己拥有" + realm + "势力的武将，挑战守将时属性增加20%");

        child<Label>("level")->set(player.RoleLV);
        child<Label>("returns")->set(player.ReviveCount);
        child<Label>("idleBonus")->set(std::to_string(hangupBonusPct(player.ReviveCount)) + "%");
        child<Label>("medals")->set(player.TotalCup);
        child<Label>("medalBonus")->set(std::to_string(medalBonusPct(player.RoleLV)) + "%");
        child<Label>("limit")->set(std::to_string(std::max<int64_t>(nextGuardStage(player), 100)) + "关");

        SetAvatar(*child<Sprite>("face"));
        child<Label>("id")->set("编号:" + std::to_string(GetPlayerBase().GetPlayerId()));
    }

    // Closing the window saves a changed name after the player has confirmed it. The window stays until the server has
    // accepted the name, so that the player can correct it.
    void close() override {
        const std::string present = GetPlayerBase().GetPlayerName(), typed = name().text, wanted = readableText(typed);
        if (typed == present || wanted == present) return leave();
        if (!checkNewName(wanted)) return;
        auto rename = [wanted] { GetPlayerBase().sendSetPlayerName(wanted); };
        const int64_t price = renamePrice();
        auto keepOld = whileOpen([this] { name().text = GetPlayerBase().GetPlayerName(); });
        if (price == 0)
            return showEnterTip(
                "确定改名为“" + wanted + "”吗？\n本次免费，以后每次改名需要" + std::to_string(RENAME_PRICE) + "钻石。",
                keepOld, whileOpen(rename));
        ShowGoldCostTip("主公，您确定要改名吗", price, keepOld, whileOpen([price, rename] {
                            if (checkGold(price)) rename();
                        }));
    }

private:
    void leave() {
        remove();
        if (GetBasicInfo().unit.RookieStep == STEP_CLAIM_CITY_RETURN) {
            if (dismissed) dismissed();
        } else if (afterReturn && !GetCooldownMgr().GetCoolDownInfoByID(COOL_DAILY_MAP_RANK)) {
            offerDailyRanking();
        }
    }

    void opened() override {
        if (afterReturn) play("Timeline2", [this] { play("Timeline1"); });
        else play("Timeline1");
    }

    TextField& name() const { return *child<TextField>("name"); }

    void explain(int row) {
        child<Label>("topic")->set(EXPLANATIONS.at(size_t(row - 1)).title);
        child<Label>("note")->set(EXPLANATIONS.at(size_t(row - 1)).note +
                                  std::string(row == 1 && growsInTown(GetBasicInfo().unit) ? LEVEL_IN_TOWN : ""));
        selectTab("explain", row);
    }

    const int64_t country;
    const bool afterReturn;
    const std::function<void()> dismissed;
};

}  // namespace

void showCountryInfo(int64_t country, bool afterReturn, std::function<void()> closed) {
    openView<PlayerInfoView>(country, afterReturn, std::move(closed));
}

void loadPlayerInfo() {
    bindOpener("showCountryInfo", [](const Words& values) {
        showCountryInfo(wordNumber(values, 1, GetBasicInfo().unit.Country), wordNumber(values, 2) != 0);
    });
}
