// The talents that a hero gains with his levels, his attributes, skills and fates.
#include "dialogs/stat_lists.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "home/hangup_layer.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "profile/red_points.h"
#include "quests/guide/guide_state.h"
#include "runtime/text.h"
#include "ui/toast.h"

namespace {

constexpr char LOCKED[] = "[#9e9e9e]", LIT[] = "[#adfb99]", OWNED[] = "[#7dfa9f]", PLAIN[] = "[#98b3c2]", END[] = "[/]";

// ---- Talents

struct Talent {
    Row<SkillRow> skill;
    int level;
    Row<StatsRow> medalBonus;
};
std::vector<Talent> talentsOf(const CardRow& hero) {
    std::vector<Talent> talents;
    for (size_t i = 0; i < hero.SkillActivation.size(); ++i)
        if (auto skill = Repository.Skill[hero.SkillActivation[i]]; skill && hero.Level[i] <= CardMaxTempLevel)
            talents.push_back({skill, hero.Level[i], Repository.Stats[hero.MedalStatsID[i]]});
    return talents;
}

// A bonus raises one stat; which one the talent's own text says.
std::string bonusText(const StatsRow& bonus) {
    for (auto stat :
         {&StatValues::Attack, &StatValues::AttackPct, &StatValues::Magic, &StatValues::MagicPct, &StatValues::Defence,
          &StatValues::DefencePct, &StatValues::MagicDefence, &StatValues::MagicDefencePct, &StatValues::CriticalRdm,
          &StatValues::DeCriticalRdm, &StatValues::Damage, &StatValues::DeDamage, &StatValues::ResistRdm,
          &StatValues::DeResistRdm, &StatValues::Critical, &StatValues::AttackIntervalPct, &StatValues::MovingSpeed})
        if (bonus.*stat != 0) return percentText(bonus.*stat);
    return "0%";
}

void fillTalent(Node& row, const Talent& talent) {
    const CardRecord* hero = heroDetail.hero.unit();
    const bool locked = hero && hero->TempLevel < talent.level, lit = hero && hero->Level >= talent.level;
    row.child<Plate>("icon")->show(talent.skill->Icon);
    row.child<Label>("condition")->set("激活条件：Lv." + std::to_string(talent.level));
    std::string note = locked ? LOCKED + talent.skill->Note + END : talent.skill->Note;
    if (lit) note += LIT + ("（" + bonusText(*talent.medalBonus) + "）") + END;
    row.child<Label>("note")->set(note);
    row.child("lock")->visible = locked;
}

// ---- Parts of the skills' tab. Each lays itself out and gives its height.

double fillAttributes(Node& part) {
    constexpr double TITLE = 25, LINE = 18;
    const auto stats =
        GetStatsTabWithCardStats(GetCardMgr().GetCardStatus(heroDetail.hero.uuid, heroDetail.hero.data()->ID, true));
    for (size_t i = 1; i <= 12; ++i)
        part.child<Label>("stat" + std::to_string(i))
            ->set(i <= stats.size() ? PLAIN + stats[i - 1].name + ":" + END + stats[i - 1].val : "");
    return setPartHeight(part, TITLE + LINE * std::ceil(double(std::min<size_t>(stats.size(), 12)) / 3));
}

// ---- Skills

void fillSkillLevel(Node& row) {
    const CardRecord* hero = heroDetail.marches() ? heroDetail.hero.unit() : nullptr;
    const int64_t held = heldGoods(SKILL_BOOK), needed = hero ? skillBooks(hero->SkillLv[0]) : 0;
    row.child<Label>("books")->set("技能书 " + std::to_string(held));
    row.child<Label>("level")->set(hero ? "Lv." + std::to_string(hero->SkillLv[0]) : "");
    row.child("levelUp")->visible = needed > 0;
    showPriced(*row.child<Button>("levelUp"), "[pic:Items_165.jpg] " + std::to_string(needed));
    row.child("point")->visible = needed > 0 && needed <= held;
}

double fillSkills(Node& row) {
    auto hero = heroDetail.hero.data();
    auto stunt = Repository.Skill[hero->SkillID[0]];
    row.child<Plate>("icon")->show(stunt->Icon);
    row.child<Label>("name")->set(stunt->Name);
    row.child<Label>("note")->set(stunt->Note);
    fillSkillLevel(row);
    std::vector<std::string> notes{PLAIN + std::string("普通攻击:") + END + Repository.Skill[hero->Skill0]->Note};
    for (size_t slot : {3, 5, 6})
        if (auto ability = Repository.Skill[hero->SkillID[slot - 1]])
            notes.push_back(PLAIN + ("特殊能力" + std::to_string(notes.size()) + ":") + END + ability->Note);
    constexpr double HEAD = 55;
    return setPartHeight(row, stackTexts(row, notes, HEAD) + 3);
}

// ---- Fates

double fillFates(Node& part) {
    constexpr double TITLE = 24;
    return setPartHeight(part, stackTexts(part, fateTexts(heroDetail.hero.uuid, *heroDetail.hero.data()), TITLE) + 3);
}

struct Part {
    const char* name;
    double (*fill)(Node& part);
};
constexpr std::array<Part, 3> PARTS{{{"attributes", fillAttributes}, {"skill", fillSkills}, {"fates", fillFates}}};

}  // namespace

double setPartHeight(Node& part, double height) {
    auto back = part.child("back");
    back->size.h = height - 3;
    back->position.y = height / 2;
    part.child("top")->position.y = height;
    return part.size.h = height;
}

// Texts below each other, from a distance to the upper edge on; gives where they end.
double stackTexts(Node& part, const std::vector<std::string>& texts, double from) {
    constexpr double LEFT = 12, GAP = 6;
    for (size_t i = 1; part.find("row" + std::to_string(i)); ++i) {
        auto label = part.child<Label>("row" + std::to_string(i));
        label->set(i <= texts.size() ? texts[i - 1] : "");
        label->position = {LEFT, -from};
        if (i <= texts.size()) from += label->measure().h + GAP;
    }
    return from;
}

static std::string fateText(const CardRow& hero, const FateRow& fate, const FatePossession& members) {
    if (members.satisfied) return OWNED + fate.Name + ":" + fate.Note + END;
    auto owned = [&](int place) { return std::ranges::count(members.members, place, &FateMember::fateIdx) > 0; };
    std::string names = (owned(1) ? OWNED : PLAIN) + hero.Name + END;
    for (size_t i = 0; i < fate.CardID.size(); ++i)
        if (auto partner = Repository.Card[fate.CardID[i]])
            names += "、" + std::string(owned(int(i) + 2) ? OWNED : PLAIN) + partner->Name + END;
    // "关羽，攻击+10%"
    const size_t comma = fate.Note.find("，"), plus = fate.Note.find('+');
    if (comma == std::string::npos || plus == std::string::npos || plus < comma) return fate.Name + ":" + fate.Note;
    const size_t attribute = comma + std::string("，").size();
    return fate.Name + ":同时拥有" + names + "，" + fate.Note.substr(attribute, plus - attribute) + "加成" +
           fate.Note.substr(plus + 1);
}

std::vector<std::string> fateTexts(int64_t uuid, const CardRow& hero) {
    std::vector<std::string> texts;
    for (int slot = 1; slot <= int(hero.FateID.size()); ++slot)
        if (auto fate = Repository.Fate[hero.FateID[size_t(slot - 1)]])
            texts.push_back(fateText(hero, *fate, GetCardMgr().GetFatePossession(uuid, slot, hero.ID)));
    return texts;
}

void fillDetailTable(TableView& table) {
    table.row = [](int row, const NodePtr& old) -> NodePtr {
        const std::string part = heroDetail.tab == DETAIL_TALENTS ? "talent" : PARTS[size_t(row - 1)].name;
        if (old && old->name == part) return old;
        auto made = part == "talent" ? loadLayout("SMGui03.04") : loadLayout("SMGui03.05", part);
        made->name = part;
        return made;
    };
    if (heroDetail.tab == DETAIL_TALENTS) {
        auto talents = talentsOf(*heroDetail.hero.data());
        table.count = [n = int(talents.size())] { return n; };
        table.rowSize = [](int) { return Size{308, 43}; };
        table.fill = [talents](Node& node, int row) { fillTalent(node, talents[size_t(row - 1)]); };
    } else {
        std::array<double, PARTS.size()> heights;
        for (size_t i = 0; i < PARTS.size(); ++i) heights[i] = PARTS[i].fill(*loadLayout("SMGui03.05", PARTS[i].name));
        table.count = [] { return int(PARTS.size()); };
        table.rowSize = [heights](int row) { return Size{308, heights[size_t(row - 1)]}; };
        table.fill = [](Node& node, int row) { PARTS[size_t(row - 1)].fill(node); };
    }
    table.reload(false);
}

void raiseSkill() {
    constexpr int64_t STEP = 1019;
    if (!opensWithStep(STEP)) return showTip("需接取升级武将技能任务后方可进入，主公加油！");
    if (!heroDetail.marches()) return;
    HandleSkillLevelupCallback = [](const Value&) {
        refreshDetailHeader();
        if (auto row = heroDetail.layer->child<TableView>("rows")->shown(2); row && heroDetail.tab == DETAIL_SKILLS) {
            fillSkillLevel(*row);
            showLevelGained(heroDetail.layer->child("inside"),
                            heroDetail.layer->child("inside")->toLocal(getSkillUpMenuPoint()));
        }
        InitIsShowRedPoint_Card();
        refreshDetailPoints();
    };
    GetCardMgr().HandleSkillLevelup(heroDetail.hero.uuid);
}
