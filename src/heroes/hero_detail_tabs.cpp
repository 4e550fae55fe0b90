// The tabs of a hero's page with talents, attributes, skills and fates.
#include "dialogs/stat_lists.h"
#include "heroes/card_mgr.h"
#include "heroes/card_record.h"
#include "heroes/hero_detail_parts.h"
#include "heroes/raise_prices.h"
#include "heroes/readiness.h"
#include "items/package_mgr.h"
#include "profile/basic_info.h"
#include "quests/guide/gates.h"
#include "quests/guide/guide_run.h"
#include "quests/guide/guide_steps.h"
#include "ui/layout_effects.h"

namespace {

constexpr double LIST_HEIGHT = 164, TALENTS_HEADING = 14;
constexpr std::array SKILLS_PARTS{"attributes", "skill", "fates"};
constexpr int STUNT_ROW = 2;

std::string inColour(const char* colour, const std::string& words) { return "[" + (colour + ("]" + words)) + "[/]"; }
std::string dimmed(const std::string& words) { return inColour("grey", words); }

// Changes the height of a table. Its lower edge stays in place.
void setHeight(TableView& table, double height) {
    table.position.y += (height - table.size.h) / 2;
    table.size.h = height;
}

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

// Returns the value of a talent's bonus. The talent's own text says which stat it raises.
std::string bonusText(const StatsRow& bonus) {
    for (auto stat :
         {&StatValues::Attack, &StatValues::AttackPct, &StatValues::Magic, &StatValues::MagicPct, &StatValues::Defence,
          &StatValues::DefencePct, &StatValues::MagicDefence, &StatValues::MagicDefencePct, &StatValues::CriticalRdm,
          &StatValues::DeCriticalRdm, &StatValues::Damage, &StatValues::DeDamage, &StatValues::ResistRdm,
          &StatValues::DeResistRdm, &StatValues::Critical, &StatValues::AttackIntervalPct, &StatValues::MovingSpeed})
        if (bonus.*stat != 0) return percentText(bonus.*stat);
    return "0%";
}

// Shows a talent. For a hero on sale, who has no record, talents are neither locked nor active.
void fillTalent(Node& row, const Talent& talent, const CardRecord* hero) {
    const bool locked = hero && hero->TempLevel < talent.level, lit = hero && hero->Level >= talent.level;
    row.child<Plate>("icon")->show(talent.skill->Icon);
    row.child("icon")->grey = locked;
    row.child<Label>("condition")->set("激活条件：Lv." + std::to_string(talent.level));
    row.child<Label>("name")->set(talent.skill->Name);
    std::string note = talent.skill->Note;
    if (const size_t second = note.find("勋章"); second != note.npos)
        note.insert(second, "\n");  // the part of the text about medal levels gets its own line
    if (locked) note = dimmed(note);
    if (lit) note += inColour("jade", "（" + bonusText(*talent.medalBonus) + "）");
    row.child<Label>("note")->set(note);
    row.child("lock")->visible = locked;
}

std::string fateText(const CardRow& hero, const FateRow& fate, const FatePossession& members, bool onPaper) {
    const char *const owned = onPaper ? "jade" : "#7dfa9f", *const missing = onPaper ? "grey" : "#98b3c2";
    if (members.satisfied) return inColour(owned, fate.Name + ":" + fate.Note);
    auto member = [&](size_t place, const std::string& name) {
        return inColour(std::ranges::count(members.members, int(place), &FateMember::fateIdx) ? owned : missing, name);
    };
    std::string names = member(1, hero.Name);
    for (size_t i = 0; i < fate.CardID.size(); ++i)
        if (auto partner = Repository.Card[fate.CardID[i]]) names += "、" + member(i + 2, partner->Name);
    // A fate's text names its heroes and its bonus: "关羽，攻击+10%".
    const size_t comma = fate.Note.find("，"), plus = fate.Note.find('+');
    if (comma == std::string::npos || plus == std::string::npos || plus < comma) return fate.Name + ":" + fate.Note;
    const size_t attribute = comma + std::string("，").size();
    return fate.Name + ":同时拥有" + names + "，" + fate.Note.substr(attribute, plus - attribute) + "加成" +
           fate.Note.substr(plus + 1);
}

}  // namespace

// ---- Talents

void HeroDetailView::fillTalents() {
    const auto talents = talentsOf(*hero.data());
    auto table = child<TableView>("rows");
    setHeight(*table, LIST_HEIGHT - TALENTS_HEADING);
    table->rowSize = [](int) { return Size{300, 43}; };
    table->row = [](int, const NodePtr& old) -> NodePtr {
        return old && old->name.empty() ? old : loadLayout("SMGui03.04");
    };
    showRows("rows", talents.size(),
             [this, talents](Node& node, int row) { fillTalent(node, talents[size_t(row - 1)], hero.unit()); });
}

// ---- The skills' tab. Each part arranges its contents and returns its height

void HeroDetailView::fillSkills() {
    auto load = [](int row) {
        auto part = loadLayout("SMGui03.05", SKILLS_PARTS[size_t(row - 1)]);
        part->name = SKILLS_PARTS[size_t(row - 1)];
        return part;
    };
    std::array<double, SKILLS_PARTS.size()> heights;
    for (int row = 1; row <= int(heights.size()); ++row) heights[size_t(row - 1)] = fillSkillsPart(*load(row), row);
    auto table = child<TableView>("rows");
    setHeight(*table, LIST_HEIGHT);
    table->rowSize = [heights](int row) { return Size{300, heights[size_t(row - 1)]}; };
    table->row = [load](int row, const NodePtr& old) -> NodePtr {
        return old && old->name == SKILLS_PARTS[size_t(row - 1)] ? old : load(row);
    };
    showRows("rows", heights.size(), &HeroDetailView::fillSkillsPart);
}

double HeroDetailView::fillSkillsPart(Node& part, int row) {
    constexpr double TITLE = 24;
    if (row < STUNT_ROW) return fillAttributes(part);
    if (row == STUNT_ROW) return fillStunt(part);
    auto fates = fateTexts(hero.uuid, *hero.data(), true);
    if (fates.empty()) fates = {"这名武将没有缘分"};
    return setPartHeight(part, stackTexts(part, fates, TITLE) + 3);
}

double HeroDetailView::fillAttributes(Node& part) {
    constexpr double TITLE = 25, LINE = 15;
    constexpr size_t MOST = 12;
    const auto stats = GetStatsTabWithCardStats(GetCardMgr().GetCardStatus(hero.uuid, hero.data()->ID, true));
    for (size_t i = 1; i <= MOST; ++i)
        part.child<Label>("stat" + std::to_string(i))
            ->set(i <= stats.size() ? dimmed(stats[i - 1].name + ":") + stats[i - 1].val : "");
    return setPartHeight(part, TITLE + LINE * std::ceil(double(std::min(stats.size(), MOST)) / 3));
}

double HeroDetailView::fillStunt(Node& part) {
    auto data = hero.data();
    // Each level of a stunt has its own row, whose text describes the stunt at that level.
    auto stunt = Repository.Skill[data->SkillID[0] + (marches() ? hero.unit()->SkillLv[0] - 1 : 0)];
    part.child<Plate>("icon")->show(stunt->Icon);
    part.child<Label>("stunt")->set(stunt->Name);
    part.child<Label>("note")->set(stunt->Note);

    const int64_t held = heldGoods(SKILL_BOOK), needed = marches() ? skillBooks(hero.unit()->SkillLv[0]) : 0;
    part.child<Label>("books")->set("技能书 " + std::to_string(held));
    part.child<Label>("level")->set(marches() ? "Lv." + std::to_string(hero.unit()->SkillLv[0]) : "");
    part.child("levelUp")->visible = needed > 0;
    part.child("full")->visible = marches() && needed == 0;
    part.child<Label>("price")->set("[pic:Items_165.jpg] " + std::to_string(needed));
    part.child("point")->visible = needed > 0 && UpSkillSatisfied(hero.uuid);

    std::vector<std::string> notes{dimmed("普通攻击:") + Repository.Skill[data->Skill0]->Note};
    for (auto [number, slot] : {std::pair("1", 3), {"2", 5}, {"3", 6}})
        if (auto ability = Repository.Skill[data->SkillID[size_t(slot - 1)]])
            notes.push_back(dimmed(std::string("特殊能力") + number + ":") + ability->Note);
    constexpr double HEAD = 60;
    return setPartHeight(part, stackTexts(part, notes, HEAD) + 3);
}

std::shared_ptr<Button> HeroDetailView::skillButton() const {
    auto row = tab == DETAIL_SKILLS ? child<TableView>("rows")->shown(STUNT_ROW) : nullptr;
    return row ? row->child<Button>("levelUp") : nullptr;
}

// Asks for the next level of the stunt. The server checks whether the player has enough books.
void HeroDetailView::raiseSkill() {
    if (refused(whySkillLevelsAreShut())) return;
    if (marches()) GetCardMgr().HandleSkillLevelup(hero.uuid);
}

void HeroDetailView::skillRaised() {
    showRaised("绝技 Lv." + std::to_string(hero.unit()->SkillLv[0]), "level_up");
    double effect = 0;
    if (auto button = skillButton())
        effect = addEffectANode(shared_from_this(), "TXGUI04", toLocal(button->boundsInScene().centre()) + Vec2{0, 22},
                                "Timeline1")
                     ->seconds("Timeline1");
    after(effect, [] {
        if (GetBasicInfo().unit.RookieStep == STEP_CLAIM_SKILL_LEVEL) startRookieStep(STEP_CLAIM_SKILL_LEVEL);
    });
}

// ---- Functions that the town's page of a hero uses, too

double setPartHeight(Node& part, double height) {
    auto back = part.child("back");
    back->size.h = height - 3;
    back->position.y = height / 2;
    part.child("top")->position.y = height;
    return part.size.h = height;
}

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

std::vector<std::string> fateTexts(int64_t uuid, const CardRow& hero, bool onPaper) {
    std::vector<std::string> texts;
    for (int slot = 1; slot <= int(hero.FateID.size()); ++slot)
        if (auto fate = Repository.Fate[hero.FateID[size_t(slot - 1)]])
            texts.push_back(fateText(hero, *fate, GetCardMgr().GetFatePossession(uuid, slot, hero.ID), onPaper));
    return texts;
}
