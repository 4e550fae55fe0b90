// Checks that the stunts of heroes and monsters, cast in a real fight, hit as often as their texts say.
#include <gtest/gtest.h>

#include "tests/battle/fight.h"

namespace {

// How often a stunt's damage or healing reaches the figure that gets most of it.
int mostHits(const CardRow& card, const std::vector<int>& bystanders) {
    std::vector<int> side = bystanders;
    side.insert(side.begin(), card.ID);
    SmallFight fight;
    fight.line(bystanders, side, std::min(card.Distance, 120.));
    fight.watched = true;
    fight.isAutoCombat = false;
    for (Card* figure : fight.cards) figure->setHP(figure->getMaxHP() / 2);
    Card& caster = fight.foe();
    caster.Skill0 = caster.SkillID2 = 0;
    caster.searchMinTarget();
    caster.targetRole = &fight.hero();
    if (!caster.doAction(card.SkillID[0])) return 0;
    fight.run(5);
    std::map<const Card*, int> hits;
    int most = 0;
    for (const Cue& cue : fight.cues)
        if (cue.kind == Cue::Number) most = std::max(most, ++hits[cue.card]);
    return most;
}

// Returns the lowest and the highest number of hits that a stunt's text allows.
std::pair<int, int> promisedHits(const std::string& note) {
    const std::pair<const char*, std::pair<int, int>> WORDS[]{{"两度", {2, 2}},  {"两次", {2, 2}},  {"三次", {3, 3}},
                                                              {"八斧", {8, 8}},  {"八下", {8, 8}},  {"每半秒", {3, 99}},
                                                              {"不断", {3, 99}}, {"灼烧", {2, 99}}, {"再挨", {1, 2}}};
    for (auto [word, hits] : WORDS)
        if (note.find(word) != std::string::npos) return hits;
    return {1, 1};
}

TEST(Stunts, HitAsOftenAsTheirTextsSay) {
    loadRepository();
    std::vector<int> bystanders;
    for (const char* kind : {"CardType=1", "CardType=2", "CardType=3 AttackType=2", "CardType=4 AttackType=2"})
        bystanders.push_back(fighter(kind + std::string(" Skill0=0"), "MaxHP=100000000 Attack=1"));
    std::set<int> seen;
    for (int64_t id : Repository.Card.ids()) {
        if (id / 100000 < 501 || id / 100000 > 553 || id / 100000 == 550) continue;
        const CardRow& card = *Repository.Card[id];
        auto stunt = Repository.Skill[card.SkillID[0]];
        const int type = Repository.Buff[stunt->BuffID[0]]->Type;
        if ((type != 1 && type != 2) || !seen.insert(stunt->ID).second) continue;  // only stunts that damage or heal
        auto [least, most] = promisedHits(stunt->Note);
        const int hits = mostHits(card, bystanders);
        EXPECT_TRUE(hits >= least && hits <= most) << stunt->ID << " hits " << hits << " times: " << stunt->Note;
    }
    EXPECT_GT(seen.size(), 80u);
}

}  // namespace
