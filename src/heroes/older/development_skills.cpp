// The tab with a hero's six skills, one for each star. They cost gold coins and skill points.
#include "dialogs/purchases.h"
#include "heroes/older/development.h"
#include "heroes/older/older_rules.h"
#include "heroes/older/raise_looks.h"
#include "profile/basic_info.h"
#include "quests/older/lessons.h"
#include "runtime/game_clock.h"
#include "ui/confirm.h"
#include "ui/display.h"
#include "ui/layout_effects.h"
#include "ui/toast.h"

namespace {

constexpr size_t SLOTS = 6;
// Names of the kinds of skills, by `SkillType`.
constexpr std::array KINDS_IN_CELLS{"普通攻击", "主动技能", "触发技能", "被动属性"};
constexpr std::array SKILL_KINDS{"普通攻击", "必杀技", "触发技能", "被动技能"};

size_t kindOf(const SkillRow& skill) { return size_t(std::clamp(skill.SkillType, 0, 3)); }

class SkillPanel : public View {
public:
    explicit SkillPanel(DevelopmentView& screen) : View("QVGui33"), screen(screen) {
        on("QVMenu33_01", &SkillPanel::raise);
        on("QVMenu33_11", [this](int slot) { chosen = slot, refresh(); });
        fill(UpCardSkillLvCallback, &SkillPanel::raised);
        repeatEvery(1, &SkillPanel::showPoints);
    }

    void refresh() override {
        for (size_t slot = 1; slot <= SLOTS; ++slot) {
            auto cell = child<Button>("skill" + std::to_string(slot));
            const bool open = unlocked(int64_t(slot));
            auto skill = skillAt(int64_t(slot), open ? levelOf(int64_t(slot)) : 1);
            cell->selected = int64_t(slot) == chosen;
            cell->child<Plate>("icon")->show(skill ? skill->Icon : "glyph:padlock");
            cell->child<Plate>("icon")->setLevel(open ? "+" + std::to_string(levelOf(int64_t(slot))) : "");
            cell->child("icon")->grey = !open;
            cell->child("lock")->visible = !open;
            cell->child<Label>("name")->set(skill->Name);
            cell->child<Label>("kind")->set(open && skill ? KINDS_IN_CELLS[kindOf(*skill)] : "");
            cell->child<Label>("cost")->set(!open ? "升至" + std::to_string(slot) + "星解锁技能"
                                            : isAtTop(int64_t(slot)) ? "已满级"
                                                                     : moneyPriceText(skillPrice(int64_t(slot))));
        }
        showChosen();
        showPoints();
    }

private:
    const CardRecord& hero() const { return screen.hero(); }
    bool unlocked(int64_t slot) const { return slot <= getCardStar(hero().DataID); }
    int64_t levelOf(int64_t slot) const { return std::max<int64_t>(hero().SkillLv[size_t(slot - 1)], 1); }
    bool isAtTop(int64_t slot) const { return levelOf(slot) >= topSkillLevel(slot); }
    int64_t skillPrice(int64_t slot) const {
        return Repository.Expend[levelOf(slot) + 1]->SkillExpend[size_t(slot - 1)];
    }

    // Returns the table row of a hero's skill at a level. The levels of a skill have consecutive rows. For a locked
    // skill, returns the one that the hero has with the most stars.
    Row<SkillRow> skillAt(int64_t slot, int64_t level) const {
        const int64_t own = hero().DataID, top = own + (6 - getCardStar(own)) * 100000;
        const int first =
            Repository.Card[unlocked(slot) || !Repository.Card[top] ? own : top]->SkillID[size_t(slot - 1)];
        return first ? Repository.Skill[first + level - 1] : Row<SkillRow>();
    }

    void showChosen() {
        const int64_t level = levelOf(chosen);
        auto skill = skillAt(chosen, unlocked(chosen) ? level : 1), next = skillAt(chosen, level + 1);
        const bool top = isAtTop(chosen);
        child<Label>("title")->set(skill->Name);
        child<Label>("type")->set(skill ? SKILL_KINDS[kindOf(*skill)] : "无");
        child<Label>("level")->set(unlocked(chosen) ? "技能等级:Lv." + std::to_string(level)
                                                    : "升至" + std::to_string(chosen) + "星解锁技能");
        child<Label>("note")->set(skill->Note + (skill->Note1.empty() ? "" : "\n" + skill->Note1));
        child<Label>("nextLevel")->set(top ? "已满级" : "下一等级:Lv." + std::to_string(level + 1));
        child<Label>("nextNote")->set(top ? "" : next->Note);
        child("raise")->visible = !top;
        child("raise")->child<Label>("price")->set(moneyPriceText(skillPrice(chosen)));
        if (hero().SkillLv[size_t(chosen - 1)] > 0 || !unlocked(chosen)) return;
        for (const char* label : {"level", "nextLevel"}) child<Label>(label)->set("--");
        for (const char* label : {"note", "nextNote"}) child<Label>(label)->set("暂不可用");
    }

    void showPoints() {
        const auto points = GetBasicInfo().getSkillExp();
        child<Label>("points")->set("技能点:" + std::to_string(points.points) + "/20");
        child<Label>("pointTime")->set(points.points >= 20 ? "(技能点已满)" : minutesText(points.secondsToNext));
    }

    void raise() {
        const int64_t level = levelOf(chosen);
        if (!unlocked(chosen)) return showTip("该技能还未解锁");
        if (hero().SkillLv[size_t(chosen - 1)] == 0) return showTip("暂不可用");
        if (hero().Level <= level) return showTip("技能等级不能超过武将等级哦");
        if (GetBasicInfo().getSkillExp().points <= 0) return ShowBuySkillPointTip();
        if (!checkMoney(skillPrice(chosen))) return;
        RunRookieAtferMn();
        GetCardMgr().sendUpLvCardSkill(hero().UUID, int(chosen));
    }

    void raised() {
        screen.refresh();
        screen.cheer();
        auto cell = child("skill" + std::to_string(chosen));
        removeNodeByActionTime(*cell->add(loadLayout("QVGui33", "raised")), 0.8);
        StrengthenRefreshCallback();
        UpCardSkillLvCallback2();
        tellLesson(LessonEvent::SkillRaised);
    }

    DevelopmentView& screen;
    int64_t& chosen = screen.skillSlot;
};

}  // namespace

std::shared_ptr<View> makeSkillPanel(DevelopmentView& screen) { return make<SkillPanel>(screen); }
