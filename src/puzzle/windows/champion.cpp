// Last week's ranking of the weekend activity with its champion, who may be sent a flower a day.
#include "net/player.h"
#include "puzzle/progress.h"
#include "puzzle/puzzle_requests.h"
#include "puzzle/rankings.h"
#include "puzzle/windows/parts.h"
#include "puzzle/windows/windows.h"
#include "runtime/user_default.h"
#include "ui/toast.h"
#include "ui/view.h"

namespace puzzle {
namespace {

class ChampionView : public View {
public:
    ChampionView() : View("Gui32.13", "LWAR_Table.node") {
        on("XCmenu3213_01", &View::close);
        on("XCmenu3213_03",
           [] { runningEvent(COOL_EVENT_SENDFLOWER) ? showTip("您今天已经送过鲜花啦！") : SendChampionFlower(); });
        fill(GetChampionInfoCallback, &ChampionView::showChampion);
        fill(getGlobleLastActRankCallback, &ChampionView::showRanking);
        fill(SendChampionFlowerCallback, [](const Value& extra) {
            GetChampionInfo();
            showGains(extra, [] { showTip("恭喜您获得" + std::to_string(FLOWER_COINS) + "金币"); });
        });
    }

private:
    void opened() override {
        GetChampionInfo();
        RequestGetGlobleLastActRank(ROAD_LEVEL);
    }

    void showChampion(const Value& champion) {
        child<Label>("flowers")->set("鲜花 " + std::to_string(integer(at(champion, 5))));
        child<Label>("words")->set(text(at(champion, 6)));
        child<Label>("players")->set("上周活动累计参加人数达" + std::to_string(integer(at(champion, 8))) + "人");
        child<Label>("times")->set("(累计获" + std::to_string(integer(field(champion, "championTimes"))) + "次此殊荣)");
    }

    void showRanking(const std::vector<Ranked>& rows) {
        child("champion")->visible = !rows.empty();
        if (rows.empty()) return child<Label>("ownPlace")->set("通过第30关后才有排名");
        showPlayer(*child("champion"), rows[0].id, rows[0].name, rows[0].face, rows[0].vip);
        child<Label>("total")->set("总分：" + std::to_string(rows[0].score));
        const auto own = std::ranges::find(rows, g_client.GetPlayerId(), &Ranked::id);
        child<Label>("ownPlace")
            ->set(own == rows.end() ? "您上周没有上榜" : "您上周排名第" + std::to_string(own - rows.begin() + 1));
        showRows("places", rows.size(),
                 [rows](Node& node, int row) { showRanked(node, rows[size_t(row - 1)], size_t(row)); });
    }
};

}  // namespace

void showLastWeekActResult() { openView<ChampionView>(); }

void refreshLWAR() {
    const int64_t now = gameTime();
    const int weekday = weekdayOf(now);
    if (GetMaxMap() <= activityOf(ROAD_LEVEL)->opensAbove || weekday == 0 || weekday == 6 ||
        (weekday == 1 && calendarOf(now).hour < 1))
        return;
    if (LuaUserDefault.getIntegerForKey("haveShowLWAR") == dayNumber(now)) return;
    LuaUserDefault.setIntegerForKey("haveShowLWAR", dayNumber(now));
    LuaUserDefault.flush();
    showLastWeekActResult();
}

}  // namespace puzzle
