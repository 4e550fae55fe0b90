#include "modes/campaign/older/sweep_result.h"

#include "dialogs/get_way.h"
#include "dialogs/level_up.h"
#include "dialogs/reward_cells.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/older/lesson_marks.h"
#include "runtime/repository.h"
#include "ui/display.h"
#include "ui/modal.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "ui/window_fit.h"

namespace {

void addSwept(std::vector<Reward>& rewards, const Value& pass) {
    for (auto& [kind, entry] : pass.items()) {
        if (pass.is_object()) {
            for (const Value& one : entry)
                rewards.push_back({kindOfWord(kind), integer(at(one, 1)), integer(at(one, 2))});
        } else {
            rewards.push_back(readReward(at(entry, 1), integer(at(entry, 2))));
        }
    }
}

class SweepResultView : public View {
public:
    SweepResultView(int64_t mission, const Value& swept, const Value& extras, bool levelledUp, bool doubled)
        : View("QVGui22.01", "gui22_01Table.gamelayer"), mission(mission), levelledUp(levelledUp), doubled(doubled) {
        constexpr double ROW = 66, ROWS_SHOWN = 4;
        on("QVMenu2201_01", &View::close);
        child("body")->touch->ended = [this](const Touch& finger) {  // closes the window only for taps outside of it
            if (!child("body")->boundsInScene().contains(finger.at)) close();
        };
        for (const Value& pass : swept) {
            auto& rewards = passes.emplace_back();
            addSwept(rewards, pass);
            addSwept(rewards, at(extras, std::ssize(passes)));
        }
        fitTable(*child("body"), *child<TableView>("passes"), ROW * std::clamp(double(passes.size()), 1., ROWS_SHOWN));
    }

private:
    void opened() override {
        constexpr double A_PASS = 0.1;
        showRows("passes", passes.size(), &SweepResultView::fillPass);
        for (int pass = 2; pass <= std::ssize(passes); ++pass)
            after(A_PASS * pass, [this, pass] { child<TableView>("passes")->scrollToRow(pass, true); });
        coverFor(*this, passes.size() > 1 ? A_PASS * double(passes.size()) : 0, [this] {
            if (levelledUp) showPlayerLvUp();
            tellOfWantedItem();
        });
    }

    void fillPass(Node& row, int pass) {
        const auto& rewards = passes[size_t(pass - 1)];
        const auto stage = Repository.Mission[mission];
        row.child<Label>("pass")->set("第" + std::to_string(pass) + "次扫荡");
        const std::string experience =
            growsInTown(GetBasicInfo().unit) ? "经验＋" + std::to_string(stage->Exp) + "  " : "";
        row.child<Label>("gains")->set(experience + "金币＋" + std::to_string(stage->Money));
        row.child("double")->visible = doubled;
        row.child("nothing")->visible = rewards.empty();
        showRewardCells(row, "gift", rewards);
    }

    void tellOfWantedItem() const {
        const auto [wanted, needed] = *getWayWish;
        auto brought = [id = wanted](auto& rewards) { return std::ranges::count(rewards, id, &Reward::id) > 0; };
        const auto look = lookOf(wanted);
        if (!look || std::ranges::none_of(passes, brought)) return;
        showTip("获得" + look->name +
                (needed ? " " + std::to_string(heldCount(wanted)) + "/" + std::to_string(*needed) : ""));
    }

    const int64_t mission;
    const bool levelledUp, doubled;
    std::vector<std::vector<Reward>> passes;
};

}  // namespace

void gui22_01Init(int64_t mission, const Value& passes, const Value& extras, bool levelledUp, bool doubled) {
    openView<SweepResultView>(mission, passes, extras, levelledUp, doubled);
}
