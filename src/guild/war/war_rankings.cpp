// The best players of each camp by merit of the week, and the rewards for each rank.
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "modes/challenges/list_parts.h"
#include "ui/display.h"

namespace {

class WarRankings : public WarWindow {
public:
    WarRankings() : WarWindow("SMGui51") {
        on("SMGui51_01", &View::close);
        for (const char* handler : {"SMGui51_02", "SMGui51_03", "SMGui51_04"}) on(handler, &WarRankings::choose);
    }

    void refresh() override {
        selectTab("tab", tab);
        showRows("ranks", ranks().size(), &WarRankings::fillRank);
        child("empty")->visible = ranks().empty();
        showRows("bands", size_t(CountryWarRankReward.size()), &WarRankings::fillBand);
        if (myWarCamp()) child<Sprite>("ownEmblem")->show(warCamp(myWarCamp()).emblem);
        child<Label>("ownRank")->set(warNews->selfRank ? std::to_string(warNews->selfRank) : "未上榜");
        child<Label>("ownMerit")->set(warNews->weekMerit);
    }

private:
    int camp() const { return std::array{2, 1, 3}[size_t(tab - 1)]; }
    const Value& ranks() const { return at(warNews->ranks, camp()); }

    void choose(int chosen) {
        tab = chosen;
        clearRows("ranks");
        refresh();
    }

    void fillRank(Node& node, int row) {
        node.child<Label>("place")->set(showMedal(node, row) ? "" : std::to_string(row));
        node.child<Sprite>("emblem")->show(warCamp(camp()).emblem);
        node.child<Label>("name")->set(text(field(at(ranks(), row), "name")));
        node.child<Label>("merit")->set(integer(field(at(ranks(), row), "rank")));
        const bool own = camp() == myWarCamp() && row == warNews->selfRank;
        node.child<Panel>("ground")->style = own ? "row.selected" : "row";
    }

    void fillBand(Node& node, int row) {
        const RewardTier& band = CountryWarRankReward[row];
        const int64_t first = CountryWarRankReward[row - 1].needs() + 1, last = band.needs();
        node.child<Label>("band")->set(std::to_string(first) + (last == 0       ? "+"
                                                                : last == first ? ""
                                                                                : "-" + std::to_string(last)));
        fillPrizes(node, band.rewards, [](int64_t count) { return displayUnit(count); });
    }

    int tab = 1;
};

}  // namespace

void CountryWarListLayer_init(Node& parent) { parent.add(make<WarRankings>()); }
