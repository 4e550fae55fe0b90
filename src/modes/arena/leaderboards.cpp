#include "modes/arena/leaderboards.h"

#include "modes/arena/arena_requests.h"
#include "modes/arena/older/arena_panels.h"
#include "modes/arena/older/ladder_rules.h"
#include "modes/challenges/list_parts.h"

namespace {

class LeaderboardsView : public View {
public:
    LeaderboardsView(RankType tab, Value rankings)
        : View("QVGui49", "gui49Table.gamelayer"), tab(tab), rankings(std::move(rankings)) {
        on("QVMenu49_01", &View::close);
        for (int type = rankType_lv; type <= rankType_fbStar; ++type)
            on("QVMenu49_0" + std::to_string(type + 1), [this, type] {
                if (std::exchange(this->tab, RankType(type)) == type) return;
                clearRows("ranks");
                refresh();
            });
    }

    void refresh() override {
        selectTab("tab", tab);
        int count = 0;
        while (!at(rows(), count + 1).is_null()) ++count;
        child("empty")->visible = count == 0;
        showRows("ranks", size_t(count), [this](Node& node, int place) { fillPlace(node, at(rows(), place), place); });
        showOwnPlace(field(rows(), "selfData"));
    }

private:
    const Value& rows() const { return field(rankings, std::to_string(tab)); }

    std::string titleOf(int64_t place) const {
        constexpr const char* TITLES[3][3] = {
            {"一代宗师", "德高望重", "身经百战"}, {"天下无双", "万夫莫敌", "勇冠三军"}, {"武状元", "武榜眼", "武探花"}};
        return tab <= rankType_pvp && place <= 3 ? TITLES[tab - 1][place - 1] : "";
    }

    void fillPlace(Node& node, const Value& row, int64_t place) const {
        const bool arena = tab == rankType_pvp;
        auto figure = [&](int position) { return std::to_string(integer(at(row, position))); };
        const std::string level = "Lv." + figure(arena ? +SUMMARY_LEVEL : +RANKED_LEVEL);
        fillRankBadge(node, place);
        node.child<Label>("honour")->set(titleOf(place));
        node.child<Label>("value")->set(tab == rankType_lv ? level
                                        : tab == rankType_fbStar
                                            ? figure(RANKED_VALUE) + "星"
                                            : "战力 " + figure(arena ? +SUMMARY_STRENGTH : +RANKED_VALUE));
        if (tab == rankType_union) {
            constexpr int LEADER = 2, NAME = 3, LOGO = 5;
            const int64_t logo = integer(at(row, LOGO)) + 7;
            node.child<Sprite>("avatar")->show((logo < 10 ? "QVUI27_0" : "QVUI27_") + std::to_string(logo) + ".png");
            auto name = node.child<Label>("name");
            name->set("军团:" + text(at(row, NAME)));
            if (textWidth(name->text, name->fontSize) > name->box.w) name->set(text(at(row, NAME)));
            return node.child<Label>("about")->set(level + " " + text(at(row, LEADER)));
        }
        const std::string ofUnion = text(at(row, arena ? +SUMMARY_UNION : +RANKED_DETAIL));
        showRankedPlayer(node, row);
        node.child<Label>("about")->set((tab == rankType_lv ? "" : level + " ") +
                                        (ofUnion.empty() ? "未加入军团" : ofUnion));
    }

    void showOwnPlace(const Value& own) {
        auto node = child("own");
        node->visible = !own.is_null();
        child("unranked")->visible = own.is_null();
        if (own.is_null()) return;
        fillPlace(*node, own, integer(field(own, "rank")));
        const int64_t today = integer(field(own, "todayRecord")),
                      fallen = today - integer(field(own, "yesterdayRecord"), today);
        auto change = node->child<Label>("honour");
        change->set(fallen == 0 ? "与昨日持平" : (fallen < 0 ? "上升" : "下降") + std::to_string(std::abs(fallen)));
        change->colour = colourOf(fallen > 0 ? "red" : "jade");
    }

    RankType tab;
    const Value rankings;
};

}  // namespace

void gui49Init(RankType tab) {
    GetSimpleRankInfoCallBack.fillOnce(
        [tab](int64_t, const Value& rankings) { openView<LeaderboardsView>(tab, rankings); });
    GetSimpleRankInfo(rankType_all, 1, 50);
}
