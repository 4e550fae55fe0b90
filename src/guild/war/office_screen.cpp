// The screen of offices, which are the players' ranks in the country war: the player's office beside another one, the
// list of all offices, and the daily salary.
#include "dialogs/currencies.h"
#include "dialogs/tooltip.h"
#include "engine/audio.h"
#include "guild/war/country_war_requests.h"
#include "guild/war/offices.h"
#include "guild/war/war_news.h"
#include "guild/war/war_windows.h"
#include "profile/cooldown.h"
#include "runtime/repository.h"
#include "runtime/result_codes.h"
#include "ui/display.h"
#include "ui/toast.h"

namespace {

auto officeRow(int office) { return Repository.Office[CountryWarOfficeList(office).num]; }

struct OfficeBonus {
    double value;
    std::string words;
};
constexpr size_t OFFICE_BONUSES = 6;

std::array<OfficeBonus, OFFICE_BONUSES> bonusesOf(int office) {
    auto percent = [](const char* name, double hundredths) {
        char figure[24];
        std::snprintf(figure, sizeof figure, "%g%%", hundredths / 100);
        return OfficeBonus{hundredths, std::string(name) + figure};
    };
    auto amount = [](const char* name, int64_t count, const char* picture) {
        return OfficeBonus{double(count), name + std::to_string(count) + " [pic:" + picture + "]"};
    };
    const auto stats = Repository.Stats[CountryWarOfficeList(office).stencilid];
    return {percent("物理攻击+", stats->AttackPct),
            percent("物理防御+", stats->DefencePct),
            percent("魔法攻击+", stats->MagicPct),
            percent("魔法防御+", stats->MagicDefencePct),
            amount("金币+", officeRow(office)->Money, "SMCommon03_03.png"),
            amount("钻石+", officeRow(office)->Currency, "SMCommon03_01.png")};
}

class OfficeScreen : public WarWindow {
public:
    OfficeScreen() : WarWindow("SMGui52") {
        on("SMGui52_01", &View::close);
        on("SMGui52_02", [] { getCountryWarDailySalary(); });
        on("SMGui52_03", [this] { CountryWarOfficeLayerShop_init(*this); });
        onRow("SMGui5201_01", &OfficeScreen::compareWith);
        fill(getCountryWarDailySalaryCallback, &OfficeScreen::paid);
        watch(GetCooldownMgr());

        showSalary(MONEY, officeRow(current)->Money);
        showSalary(GOLD, officeRow(current)->Currency);
        showRows("offices", COUNTRY_OFFICES, &OfficeScreen::fillOffice);
        child<TableView>("offices")->scrollToRow(std::max(current - 4, 1));
    }

    void refresh() override {
        showOffice(*child("own"), current);
        if (compared == 0) showHighest(*child("other"));
        else showOffice(*child("other"), compared);
        child<Label>("merit")->set("战功 " + std::to_string(warNews->merit));
        child<Label>("record")->set(compared == 0 ? "400/400"
                                                  : std::to_string(warNews->merit) + "/[jade]" +
                                                        std::to_string(officeRow(compared)->Record) + "[/]");
        showRows("offices", COUNTRY_OFFICES, &OfficeScreen::fillOffice);
        child("due")->visible = warSalaryIsDue();
    }

private:
    static std::shared_ptr<Label> bonusLine(Node& panel, size_t n) {
        return panel.child<Label>("bonus" + std::to_string(n + 1));
    }

    // Shows an office with its bonuses. Bonuses that are higher than the player's are green.
    void showOffice(Node& panel, int office) {
        panel.child<Label>("name")->set(officeRow(office)->Name);
        const auto bonuses = bonusesOf(office), own = bonusesOf(current);
        for (size_t n = 0; n < OFFICE_BONUSES; ++n) {
            bonusLine(panel, n)->set(bonuses[n].words);
            bonusLine(panel, n)->colour = colourOf(bonuses[n].value > own[n].value ? "jade" : "ink");
        }
    }

    static void showHighest(Node& panel) {
        panel.child<Label>("name")->set("已达到最大官职");
        for (size_t n = 0; n < OFFICE_BONUSES; ++n) bonusLine(panel, n)->set("无");
    }

    void showSalary(RewardKind kind, int64_t amount) {
        auto slot = child<Button>(wordOf(kind));
        slot->child<Plate>("icon")->show(RewardTypePic(kind));
        slot->child<Plate>("icon")->setCount(displayUnit(amount));
        addTip(slot, kind);
    }

    void fillOffice(Node& node, int office) {
        const CountryOffice looks = CountryWarOfficeList(office);
        char seal[32];
        std::snprintf(seal, sizeof seal, "SMCommon11_%02d.png", COUNTRY_OFFICES + 1 - office);
        node.child<Sprite>("banner")->show(office == std::max(compared, 1) ? looks.selected : looks.normal);
        node.child<Sprite>("seal")->show(seal);
        node.child<Label>("name")->set(officeRow(office)->Name);
        node.child("mine")->visible = office == current;
    }

    void compareWith(int office) {
        compared = office;
        child<Label>("heading")->set("官职对比");
        refresh();
    }

    void paid(int64_t error) {
        if (refused(error, {{COUNTRYWAR_DAILYSALARY_RECEIVE, "主公今日您已经领取过每日俸禄了，实在给不了更多了……"}},
                    "错误代码："))
            return;
        playEffect("coin");
        showTip("领取每日俸禄成功");
        refresh();
    }

    const int current = officeOfMerit(warNews->merit);
    int compared = current - 1;  // the office to compare with; 0 if the player has the highest
};

}  // namespace

void CountryWarOfficeLayer_init(Node& parent) { parent.add(make<OfficeScreen>()); }
