// Rules for the rows of the tables, so that skills do what their texts say, screens can show them, and drops add up.
#include "battle/rules/buff.h"
#include "battle/rules/world.h"
#include "engine/layout.h"
#include "engine/lettering.h"
#include "engine/pictures.h"
#include "engine/widgets.h"
#include "items/drops.h"
#include "modes/campaign/stage_run.h"
#include "runtime/text.h"
#include "runtime/word_filter.h"
#include "tests/data/tables_test.h"

namespace {

bool isHero(int64_t id) { return id / 100000 >= 501 && id / 100000 <= 506; }

TEST_F(TablesTest, SkillsHaveWhatTheirModesNeed) {
    constexpr const char *STAY = "EffectStayTimeB", *REPEAT = "EffectRepeatTimeB";
    const std::map<int, std::vector<const char*>> NEEDS{
        {2, {STAY, REPEAT}}, {3, {STAY, REPEAT}}, {5, {"SpeedB", "SpeedD", "Continued"}},
        {6, {"SpeedD"}},     {7, {STAY, REPEAT}}, {9, {STAY, REPEAT}},
        {10, {"SpeedD"}},    {11, {"SpeedB"}},    {13, {"SpeedB"}},
        {15, {STAY}},        {16, {"SpeedB"}},    {14, {"SpeedB", STAY, REPEAT}},
        {17, {STAY}},
    };
    auto& skills = Repository.Skill;
    for (int64_t id : ends(skills)) {
        const SkillRow& skill = *skills[id];
        if (auto needs = NEEDS.find(skill.SkillMode); needs != NEEDS.end())
            for (const char* column : needs->second)
                if (skills.number(id, column) <= 0) found(skills, id, column, "its mode needs one above 0");
        // The first buff of a normal attack needs no chance. Nobody gets it: it only says which share of the fighter's
        // power the attack uses.
        for (size_t i = skill.SkillType == 0; i < skill.BuffID.size(); ++i)
            if (skill.BuffID[i] && !skill.BuffIDChance[i]) found(skills, id, "BuffID", "has no chance");
        if (skill.FriendlyBuffID && !skill.Target2) found(skills, id, "Target2", "nobody gets the friendly buff");
        if (countStr(skill.Note).all > 2 * 36) found(skills, id, "Note", "is longer than two lines");
    }
    for (int64_t id : ends(Repository.Buff)) {
        const BuffRow& buff = *Repository.Buff[id];
        if (buff.OnsetNumber < 1) found(Repository.Buff, id, "OnsetNumber", "must be at least 1");
        if ((buff.Type == 3 || buff.Type == 10) && !buff.StatsID) found(Repository.Buff, id, "StatsID", "is missing");
    }
}

TEST_F(TablesTest, TextsOfSkillsFitWhereTheyAreShown) {
    struct Place {
        const char *layout, *part, *label;
    };
    for (auto [layout, part, name] : {Place{"SMGui03.05", "skill", "note"},
                                      {"QVTips03", "", "note"},
                                      {"QVGui31.03", "", "skillNote"},
                                      {"QVGui33", "", "nextNote"},
                                      {"QVGui03.23", "", "skillNote"}}) {
        auto shown = loadLayout(layout, part);
        auto label = shown->child<Label>(name);
        for (int64_t id : ends(Repository.Skill)) {
            label->set(Repository.Skill[id]->Note);
            if (label->shownSize() < SMALLEST_TEXT) found(Repository.Skill, id, "Note", "too long for " + shown->file);
        }
    }
}

// A passive skill starts only while its figure has the buff that the stunt gives. The skill's text must say how long
// this buff lasts.
TEST_F(TablesTest, StuntsEnableThePassiveSkills) {
    for (int64_t id : ends(Repository.Card)) {
        const CardRow& card = *Repository.Card[id];
        if (!card.SkillID[1] || !card.SkillID1Rdm) continue;
        const SkillRow& stunt = *Repository.Skill[card.SkillID[0]];
        int seconds = 0;
        for (int own : {stunt.OneselfBuffID, stunt.Target2 == 1 ? stunt.FriendlyBuffID : 0})
            if (auto buff = Repository.Buff[own]; buff->Type == BuffTypePassiveSkill) seconds = buff->Duration / 1000;
        if (!Repository.Skill[card.SkillID[1]]->Note.starts_with("绝技后" + std::to_string(seconds) + "秒内"))
            found(Repository.Card, id, "SkillID2", "the stunt wakes it for " + std::to_string(seconds) + " s");
    }
}

// Heroes' rows may not raise stats by percentages: the list of a hero's stats can't show these, and fights ignore some
// of them.
TEST_F(TablesTest, HeroesHaveNoPercentagesInTheirStats) {
    for (int64_t id : ends(Repository.Card)) {
        if (!isHero(id)) continue;
        const CardRow& hero = *Repository.Card[id];
        std::vector<int> rows{hero.StarID, hero.StatsID, hero.StatsID2};
        for (int skill : hero.SkillID) rows.push_back(Repository.Skill[skill]->StatsID);
        for (int row : rows)
            for (const StatName& stat : STATS) {
                const std::string name = stat.name;
                if ((name.ends_with("Pct") || name == "Resist") && (*Repository.Stats[row]).*stat.value != 0)
                    found(Repository.Stats, row, name, "counts in a hero's sum");
            }
    }
}

// A hero who reaches the level of a talent must get in fights what the talent's text promises, with temporary levels
// and with medal levels.
TEST_F(TablesTest, TalentsGiveWhatTheirTextsPromise) {
    constexpr double MOST_OF_A_LEVEL = 4.1;  // the most percent that a level brings without a talent
    GameScene world(CombatTypeMap);
    auto health = [&](int64_t hero, int medals, int level) {
        return Card(world, {.UUID = 1, .DataID = int(hero), .Level = medals, .TempLevel = level}, CardGroupFriend)
            .getMaxHP();
    };
    for (int64_t id : ends(Repository.Card)) {
        if (!isHero(id)) continue;
        const CardRow& hero = *Repository.Card[id];
        const double onePercent = Repository.Stats[hero.StatsID]->MaxHP / 100;
        for (size_t i = 0; i < hero.SkillActivation.size() && hero.SkillActivation[i]; ++i) {
            const int at = hero.Level[i];
            const std::string& note = Repository.Skill[hero.SkillActivation[i]]->Note;
            int named = 0, promised = 0, medals = 0, more = 0;
            if (sscanf(note.c_str(), "武将升到%d级，基础属性提高%d%%；勋章%d级，再提高%d%%", &named, &promised, &medals,
                       &more) != 4 ||
                named != at || medals != at)
                found(Repository.Skill, hero.SkillActivation[i], "Note",
                      "names another level than " + std::to_string(at));
            const double gain = (health(id, 1, at) - health(id, 1, at - 1)) / onePercent,
                         ofMedals = (health(id, at, 0) - health(id, at - 1, 0)) / onePercent;
            if (gain < promised || gain > promised + MOST_OF_A_LEVEL)
                found(Repository.Card, id, "Level", std::to_string(at) + " brings " + std::to_string(gain) + " %");
            if (ofMedals < more || ofMedals > more + MOST_OF_A_LEVEL / 4)
                found(Repository.Card, id, "MedalStatsID",
                      std::to_string(at) + " brings " + std::to_string(ofMedals) + " %");
        }
    }
}

TEST_F(TablesTest, EachHeroHasTheirOwnCardAndFragments) {
    for (const Line& line : Repository.Card.allLines()) {
        if (!isHero(line.first)) continue;
        const std::string card = "hero.body." + Repository.Card[line.first]->Model.substr(4, 3);
        if (!pictureExists(card)) found(line, "Model", "there is no picture " + card);
        if (Repository.Goods[Repository.Star[line.first]->MaterialID[0]]->Value != line.first)
            found(Repository.Star, line.first, "MaterialID1", "isn't his own fragment");
    }
}

// Place i of a shop draws its offer from the rows of group i. A group beyond the shop's last place is never offered.
TEST_F(TablesTest, ShopsOfferEachOfTheirRows) {
    for (int64_t id : Repository.Shop.ids()) {
        const ShopRow& offer = *Repository.Shop[id];
        if (id / 1000 % 100 > Repository.Shop[id / 100000 * 100000 + 1001]->Total)
            found(Repository.Shop, id, "ID", "no place of a shop offers this");
        if (!offer.GoodsID) found(Repository.Shop, id, "GoodsID", "sells nothing");
        if (!offer.Value) found(Repository.Shop, id, "Value", "costs nothing");
    }
    for (int64_t id : Repository.Exchange.ids()) {
        const ExchangeRow& offer = *Repository.Exchange[id];
        if (!offer.GoodsID || !offer.ExchangeNumber) found(Repository.Exchange, id, "GoodsID", "sells nothing");
        if (!offer.DemandNumber) found(Repository.Exchange, id, "DemandNumber", "costs nothing");
    }
}

// A fate is a bonus for owning a hero's partners. It finds them by the last four digits of their ids. The dragon soul's
// grades have the same digits as heroes 1 to 20, who therefore can't be partners.
TEST_F(TablesTest, NoFateTakesTheDragonSoulForAPartner) {
    for (int64_t id : Repository.Fate.ids())
        for (int partner : Repository.Fate[id]->CardID)
            if (partner && partner % 1000 <= 20) found(Repository.Fate, id, "CardID", std::to_string(partner));
}

// In the main screen's fights, monsters may not aim at the player's base camp, which must outlive the heroes. A side
// has places for six flying figures.
TEST_F(TablesTest, MonstersOfTheStageRunCannotHitTheCamp) {
    constexpr int LEAST_HP = 21, EVERYBODY = 26;
    for (int64_t id : ends(Repository.Mission)) {
        if (id < stageMission(1)->ID) continue;
        int flying = 0;
        for (int monster : Repository.Mission[id]->Monster) {
            auto card = Repository.Card[monster];
            flying += card->PosType == 1;
            for (int skillId : {card->Skill0, card->SkillID[0], card->SkillID[1], card->TransAttack}) {
                auto skill = Repository.Skill[skillId];
                if (skill->Target == LEAST_HP ||
                    (skill->Target == EVERYBODY && !(skill->PointTarget && skill->SkillRange)))
                    found(Repository.Mission, id, "Monster", std::to_string(monster) + " reaches the camp");
            }
        }
        if (flying > 6) found(Repository.Mission, id, "Monster", "too many fly");
    }
}

TEST_F(TablesTest, DropsAddUp) {
    const std::map<int, const TableBase*> TABLES{{DROP_HERO, &Repository.Card},
                                                 {DROP_EQUIPMENT, &Repository.Item},
                                                 {DROP_GOODS, &Repository.Goods},
                                                 {DROP_PACKAGE, &Repository.ItemPkg}};
    const std::set<int> CURRENCIES{DROP_MONEY, DROP_GOLD, DROP_MARCH_COIN, DROP_PVP_COIN};
    auto& packages = Repository.ItemPkg;
    for (int64_t id : ends(packages)) {
        const bool isPool = id < 100000, isChest = id / 1000 == 4;
        auto row = packages[id]->rows.begin();
        for (const Line& line : packages.allLines()) {
            if (line.position(id) < 0) continue;
            const ItemPkgRow& prize = *row++;
            auto table = TABLES.find(prize.ItemType);
            if (table != TABLES.end() ? !table->second->has(prize.ItemID)
                                      : prize.ItemID || !CURRENCIES.contains(prize.ItemType))
                found(line, "ItemID", "is nothing of ItemType " + std::to_string(prize.ItemType));
            if (prize.MinCount < 1) found(line, "MinCount", "gives nothing");
            if (prize.ItemRate > 100 || (isPool && prize.ItemRate <= 0)) found(line, "ItemRate", "is no chance");
            if (prize.ItemType == DROP_PACKAGE &&
                std::ranges::count(packages[prize.ItemID]->rows, DROP_PACKAGE, &ItemPkgRow::ItemType))
                found(line, "ItemID", "a pool that is drawn from must hold things, not further pools");
        }
        if (isChest && packages[id]->totalRate != 100)
            found(packages, id, "ItemRate", "a chest's chances must make 100");
    }
}

TEST_F(TablesTest, NoRandomNameIsForbidden) {
    auto& names = Repository.Robotnames;
    for (int64_t family : names.ids())
        for (int64_t own : names.ids())
            for (const std::string& given : {names[own]->MenName, names[own]->WomenName})
                if (CheckIsBadWords(names[family]->surname + given)) found(names, family, "surname", "with " + given);
}

}  // namespace
