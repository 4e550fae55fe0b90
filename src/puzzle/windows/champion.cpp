// Last week's ranking of the weekend activity, and its champion, to whom each player can send a flower a day.
#include "engine/game_name.h"
#include "net/connection.h"
#include "net/player.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/rankings.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/chance.h"
#include "runtime/text.h"
#include "runtime/user_default.h"
#include "social/wechat_friend_mgr.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

// Words for a champion who hasn't written any.
constexpr std::array<const char*, 5> DEFAULT_WORDS{"感谢电视台颁给我这个奖，大家快来加我好友吧！",
                                                   "哇哈哈哈，童鞋们么么哒！", "谢谢{game}让我玩的这么开心~~^_^",
                                                   "大家用鲜花砸我吧~：）", "HOHO~我是第一名，超级棒~*_*~"};

class ChampionView : public View {
public:
    ChampionView() : View("Gui32.13", "LWAR_Table.node") {
        on("XCmenu3213_01", &View::close);
        on("XCmenu3213_02", &ChampionView::submitWords);
        on("XCmenu3213_03", [] {
            if (runningEvent(COOL_EVENT_SENDFLOWER)) showTip("您今天已经送过鲜花啦！");
            else if (CheckNetConnected(true)) SendChampionFlower();
        });
        on("XCmenu3213_04", [this] { child("rewardTip")->visible = !child("rewardTip")->visible; });
        fill(GetChampionInfoCallback, &ChampionView::showChampion);
        fill(getGlobleLastActRankCallback, [this](const std::vector<Ranked>& ranking) {
            rows = ranking;
            askForProfiles(rows);
            refresh();
        });
        fill(downloadCompleteRefresh, &ChampionView::refresh);
        fill(SendChampionWordsCallback, [] { showTip("提交成功"); });
        fill(SendChampionFlowerCallback, [](const Value& extra) {
            GetChampionInfo();
            for (const Reward& gain : rewardsIn(field(extra, "rewardTab")))
                jumpanimation({160, 240}, {gain}, [gain] {
                    showTip("恭喜您获得" + std::to_string(gain.count) + (gain.kind == GOLD ? "蓝钻" : "金币"));
                });
        });
        showRewards(*child("flowerPay"), {{MONEY, FLOWER_COINS}});
    }

    void refresh() override {
        child("champion")->visible = !rows.empty();
        child("nobody")->visible = rows.empty();
        if (rows.empty()) return;
        const Ranked& best = rows[0];
        showPlayer(*child("champion"), best.id, best.name, best.face, best.vip);
        child<Label>("id")->set("ID：" + std::to_string(best.id));
        child<Label>("total")->set("总分：" + std::to_string(best.score));
        const auto own = std::ranges::find(rows, g_client.GetPlayerId(), &Ranked::id);
        child("ChampionNode")->visible = own == rows.begin();
        child("sendFlowNode")->visible = own != rows.begin();
        child<Label>("ownPlace")
            ->set(own == rows.end() ? "您上周没有上榜" : "您上周排名第" + std::to_string(own - rows.begin() + 1));
        showRows("places", rows.size(),
                 [this](Node& node, int row) { showRanked(node, rows[size_t(row - 1)], size_t(row)); });
    }

private:
    void opened() override {
        GetChampionInfo();
        RequestGetGlobleLastActRank(ROAD_LEVEL);
    }

    void showChampion(const Value& champion) {
        if (champion.empty()) return;
        const std::string words = text(at(champion, 6));
        child<Label>("flowers")->set("鲜花 " + std::to_string(integer(at(champion, 5))));
        child<Label>("words")->set(words.empty() ? defaultWords : words);
        const auto typed = child<TextField>("ownWords");
        typed->placeholder = defaultWords;
        if (typed->text.empty()) typed->text = words;
        child<Label>("players")->set("上周活动累计参加人数达" + std::to_string(integer(at(champion, 8))) + "人");
        child<Label>("times")->set("(累计获" + std::to_string(integer(field(champion, "championTimes"))) + "次此殊荣)");
    }

    void submitWords() {
        const std::string& words = child<TextField>("ownWords")->text;
        if (words.empty() || words == defaultWords) return showTip("您还未输入获奖感言哦！");
        if (!safeCheck(words)) return showTip("您的感言中有非法字符！");
        if (CheckNetConnected(true)) SendChampionWords(words);
    }

    std::vector<Ranked> rows;
    const std::string defaultWords = withGameName(DEFAULT_WORDS[size_t(anyOf(0, DEFAULT_WORDS.size() - 1))]);
};

}  // namespace

void showLastWeekActResult() { openView<ChampionView>(); }

void refreshLWAR() {
    constexpr int WEEK_ENDS = 5;  // the hour on Monday at which last week's ranking is final
    const int64_t now = gameTime();
    const int weekday = weekdayOf(now);
    if (GetMaxMap() <= activityOf(ROAD_LEVEL)->opensAbove || weekday == 0 || weekday == 6 ||
        (weekday == 1 && calendarOf(now).hour < WEEK_ENDS))
        return;
    if (CheckNetConnected() && LuaUserDefault.isFirstOnDay("haveShowLWAR", dayNumber(now))) showLastWeekActResult();
}

}  // namespace puzzle
