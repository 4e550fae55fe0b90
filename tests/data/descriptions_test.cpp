// Checks the numbers in the texts of skills, fates (bonuses for owning certain heroes together) and suits (sets of
// equipment). Fights between dummies must give what the texts promise. Each number is read from the text itself, and a
// rule below says how it is measured.
#include <gtest/gtest.h>

#include <regex>

#include "battle/rules/damage.h"
#include "dialogs/stat_lists.h"
#include "heroes/card_record.h"
#include "heroes/hero_bonuses.h"
#include "heroes/hero_constants.h"
#include "runtime/text.h"
#include "tests/battle/fight.h"
#include "tests/data/tables_test.h"

namespace {

using Words = std::vector<std::string>;

// The dummies' attack and health are so high that neither wounds nor the least damage of a hit blur a percentage.
constexpr double POWER = 1e6, HEALTH = 1e12;
constexpr int FRONT = 1, BACK = 3, JOBS = 4;

bool says(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

// The figure that casts a skill, and the skill's slot.
struct Caster {
    int figure = 0, slot = 0;
};
constexpr int TRANSFORMED = 0;  // `Caster::slot` for the skill that a figure uses while it is transformed

// A fight in which one skill is cast amid idle dummies of every job in every row. It records all that the skill does.
class Trial : public SmallFight {
public:
    Trial(Caster caster, int skill, double foesHealth = 1, int seed = 7) {
        random.SRANDOM(seed);
        static std::vector<int> dummies;
        if (!Repository.Card[dummies.empty() ? 0 : dummies[0]]) dummies = dummiesOfAllKinds();
        SideEntries mine, theirs;
        CardEntry entry{.UUID = 1001, .DataID = caster.figure};
        if (caster.slot) entry.SkillID[size_t(caster.slot - 1)] = skill;
        mine.cards.push_back(entry);
        for (int dummy : dummies) {
            mine.cards.push_back({.UUID = int64_t(1001 + mine.cards.size()), .DataID = dummy});
            theirs.cards.push_back({.UUID = int64_t(101 + theirs.cards.size()), .DataID = dummy});
        }
        line(mine, theirs, 20, 8);
        for (Card* card : cards) {
            card->stat = {.MaxHP = HEALTH, .Attack = POWER, .Defence = 1, .Magic = POWER, .MagicDefence = 1};
            card->MaxHP = HEALTH;
            card->setHP(HEALTH * (card->group == CardGroupEnemy ? foesHealth : .5));
        }
        lastSkillcard[CardGroupFriend] = {&hero(1)};
        hero().targetRole = &foe();
        watched = true;
        if (caster.slot == 4) hero().castAtOnce(hero().SkillID4);
        else hero().doAction(caster.slot == 1 ? hero().SkillID1 : caster.slot == 2 ? hero().SkillID2 : skill);
        if (hero().preGenSkill) hit = hero().preGenSkill->hit();
        hold();
    }

    // Runs the fight until all effects of the skill are over.
    void watch() {
        constexpr double AT_LEAST = 2, AT_MOST = 45;
        auto goesOn = [](const Card* card) { return !card->tbBuff.empty() || card->isInActionRelease; };
        while (time < AT_MOST && (time < AT_LEAST || !skills.empty() || std::ranges::any_of(cards, goesOn))) {
            const double attack = hero().stat.Attack + hero().statActive.Attack;
            step();
            for (const Cue& cue : std::exchange(cues, {}))
                if (cue.kind == Cue::Number)
                    (cue.amount < 0 ? losses : gains)[cue.card].push_back(std::abs(cue.amount) / attack * 100);
            for (auto& skill : skills) stays += skill->state == StateSkillStay ? MINFPSTIME : 0;
            for (const Card* card : cards) {
                for (size_t type = 0; type < BUFF_TYPES; ++type)
                    if (card->tbBuffType[type] > 0) lasts[type][card] += MINFPSTIME;
                for (auto& stat : STATS)
                    if (std::abs(card->statActive.*stat.value) > std::abs(shift.*stat.value))
                        shift.*stat.value = card->statActive.*stat.value;
                const double shield = (card->buffshield + card->magicBuffshield) / POWER * 100;
                if (shield > 0) shields[card] = std::max(shields[card], shield);
                if (!card->isHaveStunt()) continue;
                sooner = std::max(sooner, card->CDTime - time);
            }
        }
    }
    // Runs the fight until a figure has a buff of this type, and returns the figure, or null after five seconds.
    Card* bearer(BuffType type) {
        for (; time < 5; step())
            for (Card* card : cards)
                if (card->has(type)) return card;
        return nullptr;
    }

    // The hits, heals and shields that each figure gets, in percent of the caster's attack.
    std::map<const Card*, std::vector<double>> losses, gains;
    std::map<const Card*, double> shields;
    std::array<std::map<const Card*, double>, BUFF_TYPES> lasts;  // seconds that each type of buff lasts on each figure
    StatValues shift;                                             // the largest change of each stat
    double stays = 0, sooner = 0;  // seconds that the skill stays on the field; seconds that a stunt is ready earlier
    Hit hit;

private:
    static std::vector<int> dummiesOfAllKinds() {
        std::vector<int> kinds;
        const int stunt = row(Repository.Skill, "CD=1000000");
        for (int place = FRONT; place <= BACK; ++place)
            for (int job = 1; job <= JOBS; ++job)
                kinds.push_back(fighter("Skill0=0 SkillID1=" + std::to_string(stunt) +
                                        " CardType=" + std::to_string(job) + " PosType=" + std::to_string(place) +
                                        " AttackType=" + std::to_string(job <= 2 ? 1 : 2)));
        return kinds;
    }
};

double sum(const std::vector<double>& numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0.); }

// ---- Words for the types of buffs. An entry takes its words out of the text before the later ones are looked for

struct EffectWord {
    const char* word;
    BuffType type;
};
constexpr EffectWord EFFECTS[] = {
    {"不怕眩晕", BuffTypeImmcontrol},
    {"晕", BuffTypeStun},
    {"绝技后", BuffTypePassiveSkill},
    {"触发被动技", BuffTypePassiveSkill},
    {"封其绝技", BuffTypeSlience},
    {"施放绝技", BuffTypeSlience},
    {"不能行动", BuffTypeDisarmy},
    {"出神", BuffTypeDisarmy},
    {"不敢动弹", BuffTypeDisarmy},
    {"昏睡", BuffTypeDisarmy},
    {"看呆", BuffTypeDisarmy},
    {"愣神", BuffTypeDisarmy},
    {"麻木", BuffTypeNumb},
    {"手臂发麻", BuffTypeNumb},
    {"绵羊", BuffTypeChangeSheep},
    {"无甲", BuffTypeDefence0},
    {"积蓄", BuffTypeDamageShift},
    {"不会倒下", BuffTypeImmuneNotDie},
    {"1点生命", BuffTypeInfDef},
    {"化身", BuffTypeTrans},
    {"灼烧", BuffTypeDamage},
    {"回复", BuffTypeHeal},
    {"护盾", BuffTypeShield},
    {"防御不会", BuffTypeImmunDefence0},
    {"擒拿", BuffTypeImmunLongZhanAttack},
    {"拖拽", BuffTypeImmunMovePosition},
    {"法术伤害", BuffTypeMagicDamage},
    {"物理伤害", BuffTypePhysiDamage},
    {"提高", BuffTypeStats},
    {"降低", BuffTypeStats},
    {"减伤", BuffTypeStats},
};

std::vector<BuffType> effectsIn(std::string text) {
    std::vector<BuffType> found;
    for (auto [word, type] : EFFECTS)
        for (size_t at; (at = text.find(word)) != text.npos;) {
            text.replace(at, std::strlen(word), "|");
            found.push_back(type);
        }
    return found;
}

// ---- Numbers in words

struct Number {
    double value = 0;
    std::string before, after;  // the text before and behind the number
};

// Finds all numbers in a text: digits, and tenths in words, such as "六成" for 60 and "一半" for 50.
std::vector<Number> numbersIn(const std::string& text) {
    static const std::regex NUMBER("([0-9]+(\\.[0-9]+)?)|(一|二|两|三|四|五|六|七|八|九)成|一半");
    static const Words TENTHS{"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    std::vector<Number> numbers;
    for (std::sregex_iterator at(text.begin(), text.end(), NUMBER), end; at != end; ++at) {
        const std::string digits = (*at)[1], tenths = (*at)[3];
        const auto place = std::ranges::find(TENTHS, tenths);
        const double value = !digits.empty()         ? std::stod(digits)
                             : tenths.empty()        ? 50
                             : place == TENTHS.end() ? 20
                                                     : double(place - TENTHS.begin() + 1) * 10;
        numbers.push_back({value, text.substr(0, size_t(at->position())), at->suffix()});
    }
    return numbers;
}

std::string upTo(const std::string& text, const Words& marks) {
    size_t end = text.size();
    for (auto& mark : marks) end = std::min(end, text.find(mark));
    return text.substr(0, end);
}
std::string since(const std::string& text, const Words& marks) {
    size_t from = 0;
    for (auto& mark : marks)
        if (const size_t at = text.rfind(mark); at != text.npos) from = std::max(from, at + mark.size());
    return text.substr(from);
}
const Words SENTENCE{"；", "。"}, PHRASE{"，", "；", "。"};

struct Case {
    Caster caster;
    int skill;
    Number number;
    std::shared_ptr<Trial> trial;

    std::string phrase() const { return since(number.before, PHRASE) + upTo(number.after, PHRASE); }
    Trial again(double foesHealth = 1, int seed = 7) const { return Trial(caster, skill, foesHealth, seed); }
};

double farthestFrom(double promised, const std::map<const Card*, double>& values) {
    double found = NAN;
    for (auto& [card, value] : values)
        if (!(std::abs(value - promised) <= std::abs(found - promised))) found = value;
    return found;
}

// ---- How to measure what a skill does

std::map<const Card*, double> firstHits(const Trial& trial) {
    std::map<const Card*, double> first;
    for (auto& [card, hits] : trial.losses) first[card] = hits.front();
    return first;
}
// Returns the damage of one hit of a skill. If other targets only get a part, this is the main target's damage.
// Otherwise it is the lowest damage, because some skills hit each target harder than the one before.
double hitOf(const Trial& trial) {
    const auto first = firstHits(trial);
    if (first.empty()) return 0;
    if (trial.hit.skill->row->Target == SkillTargetESplash) return first.at(trial.hit.target);
    return std::ranges::min(first | std::views::values);
}
double damageOf(const Case& one) { return hitOf(*one.trial); }
// Returns by how many percent a skill hits each target harder than the one before.
double growthOf(const Case& one) {
    std::set<double> hits;
    for (auto& [card, hit] : firstHits(*one.trial)) hits.insert(hit);
    return hits.size() < 2 ? 0 : (*std::next(hits.begin()) / *hits.begin() - 1) * 100;
}
double damageInAll(const Case& one) { return one.trial->losses.empty() ? 0 : sum(one.trial->losses.begin()->second); }
double burnOf(const Case& one) { return damageInAll(one) - damageOf(one); }
double healOf(const Case& one) {
    std::map<const Card*, double> healed;
    for (auto& [card, gains] : one.trial->gains) healed[card] = sum(gains);
    return farthestFrom(one.number.value, healed);
}
double shieldOf(const Case& one) { return farthestFrom(one.number.value, one.trial->shields); }
double pointsOf(const Case& one) {
    return (says(one.number.after, "点伤害") ? damageOf(one) : healOf(one)) * POWER / 100;
}

double figuresOf(const Case& one) {
    std::set<const Card*> friends, foes;
    for (auto& [card, hits] : one.trial->losses) foes.insert(card);
    for (auto& [card, gains] : one.trial->gains) friends.insert(card);
    for (auto& [card, shield] : one.trial->shields) friends.insert(card);
    return double(says(one.phrase(), "同伴") ? friends.size() : foes.size());
}

template <double StatValues::*stat, bool isRate = false>
double shiftOf(const Case& one) {
    const double shift = one.trial->shift.*stat;
    return std::abs(isRate ? shift / 100 : shift / (stat == &StatValues::Attack ? POWER : 1) * 100);
}

double leechOf(const Case& one) {
    double dealt = 0;
    for (auto& [card, hits] : one.trial->losses) dealt += sum(hits);
    return sum(one.trial->gains[&one.trial->hero()]) / dealt * 100;
}

double ofWounded(const Case& one, double health) {
    Trial wounded = one.again(health);
    wounded.watch();
    return (hitOf(wounded) / damageOf(one) - 1) * 100;
}
double bonusOnWounded(const Case& one) { return ofWounded(one, .01); }
// Returns the health, in percent, below which a skill does more damage. NAN if the skill's text names the wrong
// percentage.
double woundOf(const Case& one) {
    const double named = one.number.value / 100;
    return ofWounded(one, named - .01) > 1 && ofWounded(one, named + .01) < 1 ? one.number.value : NAN;
}
double splashOf(const Case& one) {
    return std::ranges::min(firstHits(*one.trial) | std::views::values) / damageOf(one) * 100;
}

double chanceOf(const Case& one) {
    constexpr int TIMES = 4000;
    auto effects = effectsIn(upTo(one.number.after, PHRASE));
    if (effects.empty()) return NAN;
    Trial trial = one.again();
    Card& foe = trial.foe(5);
    int met = 0;
    for (int i = 0; i < TIMES; ++i) {
        trial.random.SRANDOM(i);
        foe.handleAction(trial.hit);
        met += foe.has(effects[0]);
        foe.removeAllBuffs();
        foe.tbBuff.clear();
        trial.cues.clear();
    }
    return 100. * met / TIMES;
}

// How long buffs of a type last on each figure. Related types count, too.
std::map<const Card*, double> lastingOf(const Trial& trial, BuffType type) {
    auto lasts = trial.lasts[type];
    if (type == BuffTypeShield) lasts.merge(std::map(trial.lasts[BuffTypeMagicAttack]));
    if (type == BuffTypeImmuneNotDie) lasts.merge(std::map(trial.lasts[BuffTypeDamageShift]));
    return lasts;
}

double secondsOf(const Case& one) {
    constexpr int TRIES = 30;  // tries until an effect that comes by chance has come
    const std::string phrase = one.phrase();
    if (says(phrase, "阵") || says(phrase, "围困")) return one.trial->stays;
    auto effects = effectsIn(phrase);
    if (effects.empty())
        effects =
            effectsIn(says(phrase, "持续") ? since(one.number.before, SENTENCE) : upTo(one.number.after, SENTENCE));
    // Some passive skills work only for some seconds after the hero's stunt (the main skill), as their texts say. The
    // stunt gives the buff that allows this, so the stunt is measured.
    const bool afterStunt = says(phrase, "绝技后");
    const Caster caster{one.caster.figure, afterStunt ? 1 : one.caster.slot};
    const int skill = afterStunt ? Repository.Card[caster.figure]->SkillID[0] : one.skill;
    double found = NAN;
    for (BuffType type : effects) {
        std::map<const Card*, double> lasts;
        for (int seed = 1; lasts.empty() && seed < TRIES; ++seed) {
            Trial trial(caster, skill, 1, seed);
            trial.watch();
            lasts = lastingOf(trial, type);
        }
        const double seconds = farthestFrom(one.number.value, lasts);
        if (!(std::abs(seconds - one.number.value) <= std::abs(found - one.number.value))) found = seconds;
    }
    return found;
}
double soonerBy(const Case& one) { return one.trial->sooner; }

// Returns how many blows a shield buff stops.
double parriedBy(const Case& one) {
    Trial trial = one.again();
    Card* bearer = trial.bearer(BuffTypeMutilShield);
    if (!bearer) return NAN;
    const double health = bearer->getHP();
    int blows = -1;
    for (; bearer->getHP() >= health && blows < 100; ++blows) bearer->changeHP(1), bearer->changeHP(-1000);
    return blows;
}
double leastLoss(const Case& one) {
    Trial trial = one.again();
    Card* bearer = trial.bearer(BuffTypeInfDef);
    if (!bearer) return NAN;
    const double health = bearer->getHP();
    bearer->changeHP(-1000);
    return health - bearer->getHP();
}
double throughImmunity(const Case& one) {
    Trial trial = one.again();
    const bool magic = says(one.phrase(), "法术");
    Card* bearer = trial.bearer(magic ? BuffTypeMagicDamage : BuffTypePhysiDamage);
    if (!bearer) return NAN;
    return -DamageFormula({trial.foe(magic ? 2 : 0), *bearer}, trial.random).HP / POWER * 100;
}
double revivalOf(const Case& one) {
    constexpr int TIMES = 1000;
    int revived = 0;
    for (int i = 0; i < TIMES; ++i) {
        Trial trial = one.again();
        trial.random.SRANDOM(i);
        trial.hero().die();
        revived += trial.hero().isRelife();
    }
    return 100. * revived / TIMES;
}

struct Rule {
    const char *before, *after;  // the words right before the number, and those right behind it
    double (*measure)(const Case&);
    double tolerance = .02;
};
constexpr double CHANCE = 1, STEPS = .06;  // allowed errors of a chance in percent, and of a time in seconds
const Rule RULES[] = {
    {"共造成", "%攻击", damageInAll},
    {"灼烧", "%", burnOf},
    {"", "%攻击的伤害", damageOf},
    {"名敌人", "%攻击；", damageOf},
    {"", "%攻击的生命", healOf},
    {"", "%攻击的护盾", shieldOf},
    {"只损", "点生命", leastLoss, 0},
    {"", "点伤害", pointsOf, 1},
    {"", "点生命。", pointsOf, 1},
    {"只有对方攻击的", "%", throughImmunity},
    {"再增", "%", bonusOnWounded},
    {"再增", "。", growthOf},
    {"其中", "%", leechOf},
    {"攻击提高", "%", shiftOf<&StatValues::Attack>},
    {"攻击降低", "%", shiftOf<&StatValues::Attack>},
    {"防提高", "%", shiftOf<&StatValues::Defence>},
    {"防御降低", "%", shiftOf<&StatValues::Defence>},
    {"减伤", "%", shiftOf<&StatValues::DeDamage, true>},
    {"伤害降低", "%", shiftOf<&StatValues::DeDamage, true>},
    {"有", "%的几率以同样比例的生命", revivalOf, CHANCE},
    {"", "名", figuresOf, 0},
    {"", "人", figuresOf, 0},
    {"提前", "秒", soonerBy, STEPS},
    {"接下来的", "次", parriedBy, 0},
    {"", "秒", secondsOf, STEPS},
    {"", "几率", chanceOf, CHANCE},
    {"不足", "", woundOf, 0},
    {"身后", "", splashOf},
};

const Rule* ruleFor(const Number& number) {
    for (const Rule& rule : RULES)
        if (number.after.starts_with(rule.after) && number.before.ends_with(rule.before)) return &rule;
    return nullptr;
}

// ---- How to measure what a stat gives

// A plain fighter, strengthened by `entry`, trades blows with another one.
class Sparring : public SmallFight {
public:
    explicit Sparring(CardEntry entry) {
        entry.UUID = 1001, entry.DataID = fighter(STILL, "MaxHP=1000 Attack=1000 Defence=1000 MagicDefence=1000");
        line({{entry}}, {{{.UUID = 101, .DataID = fighter(STILL)}}}, 30);
        foe().stat = {.HP = HEALTH, .MaxHP = HEALTH, .Attack = POWER, .Magic = POWER};
        foe().stat.DeCriticalRdm = foe().stat.DeResistRdm = CERTAIN;
    }
    double given() { return blow(hero(), foe()).HP * -1; }
    double taken(int job) {
        foe().CardType = job;
        return blow(foe(), hero()).HP * -1;
    }
    // Returns how many of a hundred blows are critical or blocked. A fighter without stats for that would get half of
    // them. `his` chooses the fighter's own critical hits and blocks, or else the opponent's.
    double criticals(bool his) {
        (his ? foe().stat.DeCriticalRdm : foe().stat.CriticalRdm) = his ? 0 : HALF;
        return share(his, &DamageResult::isCritical);
    }
    double blocks(bool his) {
        (his ? foe().stat.DeResistRdm : foe().stat.ResistRdm) = his ? 0 : HALF;
        return share(!his, &DamageResult::isResisted);
    }
    double criticalBlow() {
        return -DamageFormula({.attacker = hero(), .defender = foe(), .forceCrit = true}, random).HP / given() * 100;
    }

private:
    static constexpr double CERTAIN = 1e7, HALF = 5000;
    DamageResult blow(Card& from, Card& to) { return DamageFormula({from, to}, random); }
    double share(bool mine, bool DamageResult::*outcome) {
        constexpr int BLOWS = 10000;
        int met = 0;
        for (int i = 0; i < BLOWS; ++i) {
            random.SRANDOM(i);  // neighbouring seeds spread their draws evenly
            met += (mine ? blow(hero(), foe()) : blow(foe(), hero())).*outcome;
        }
        return 100. * met / BLOWS;
    }
};

// How to measure what a stat is worth to a fighter, and the names of the stat in texts.
struct StatRule {
    Words names;
    double (*worth)(Sparring&);
    double tolerance = .01;
};
constexpr double LUCK = .3;
const StatRule STAT_RULES[] = {
    {{"被暴击率", "抗暴击率"}, [](Sparring& fight) { return -fight.criticals(false); }, LUCK},
    {{"攻击被格挡的几率", "破击率"}, [](Sparring& fight) { return -fight.blocks(false); }, LUCK},
    {{"暴击率"}, [](Sparring& fight) { return fight.criticals(true); }, LUCK},
    {{"格挡率"}, [](Sparring& fight) { return fight.blocks(true); }, LUCK},
    {{"暴击伤害"}, [](Sparring& fight) { return fight.criticalBlow(); }},
    {{"造成的伤害"}, [](Sparring& fight) { return fight.given() / fight.hero().getAttack() * 100; }},
    {{"受到的伤害"}, [](Sparring& fight) { return -fight.taken(CardTypeWarrior) / (POWER - 1000) * 100; }},
    {{"生命"}, [](Sparring& fight) { return fight.hero().getMaxHP(); }},
    {{"攻击", "攻击力"}, [](Sparring& fight) { return fight.given(); }},
    {{"法防", "防御、法防各", "法术防御"}, [](Sparring& fight) { return POWER - fight.taken(CardTypeMage); }},
    {{"防御", "物理防御"}, [](Sparring& fight) { return POWER - fight.taken(CardTypeWarrior); }},
};

const StatRule* statRuleFor(const Number& number) {
    for (const StatRule& rule : STAT_RULES)
        for (const std::string& name : rule.names)
            for (const char* sign : {"提高", "降低", "+"})
                if (number.before.ends_with(name + sign)) return &rule;
    return nullptr;
}

// By how much `strengthened` raises a stat, or with `share` by how many percent.
double gainOf(const StatRule& rule, const CardEntry& strengthened, const CardEntry& bare = {}, bool share = false) {
    Sparring with(strengthened), without(bare);
    const double before = rule.worth(without), gain = rule.worth(with) - before;
    return share ? gain / before * 100 : gain;
}

// A skill whose text isn't checked, and the reason.
struct Exception {
    int64_t first, last;
    const char* reason;
};
constexpr Exception EXCEPTIONS[] = {
    {29131001, 29131001, "the script of a trial casts it, once its boss has lost half his health"},
    {29201001, 29204010, "talents are notes: table_rules_test.cpp measures what their levels bring"},
};
bool isLeftOut(int64_t skill) {
    return std::ranges::any_of(EXCEPTIONS, [=](auto& one) { return skill >= one.first && skill <= one.last; });
}

class Descriptions : public TablesTest {
protected:
    // Returns a copy of a data table's lines, because the dummies of the test fights add lines to the table.
    static std::vector<Line> linesOf(const TableBase& table) { return table.allLines(); }
    // Finds a figure that has each skill, at the figure's highest star, and the slot that holds the skill. Skills whose
    // ids differ only in the last three digits count as one.
    static std::map<int64_t, Caster> castersByFamily() {
        std::map<int64_t, Caster> casters;
        for (int64_t id : ends(Repository.Card)) {
            const CardRow& card = *Repository.Card[id];
            for (int slot = 1; slot <= 6; ++slot)
                if (const int skill = card.SkillID[size_t(slot - 1)]) casters[skill / 1000] = {card.ID, slot};
            if (card.TransSkill) casters.try_emplace(card.TransSkill / 1000, Caster{card.ID, TRANSFORMED});
        }
        return casters;
    }

    void compare(const Line& line, const std::string& text, const Number& number, double measured, double tolerance) {
        ++held;
        if (!(std::abs(measured - number.value) <= tolerance + 1e-6))
            found(line, "Note", plainNumber(number.value) + " is " + plainNumber(measured) + ": " + text);
    }

    int held = 0;
};

TEST_F(Descriptions, SkillsDoWhatTheirNumbersSay) {
    const auto casters = castersByFamily();
    for (const Line& line : linesOf(Repository.Skill))
        for (int64_t id : std::set{line.first, line.first + (line.count - 1) * line.step}) {
            const auto skill = Repository.Skill[id];
            const auto numbers = numbersIn(skill->Note);
            const auto caster = casters.find(id / 1000);
            if (numbers.empty() || isLeftOut(id)) continue;
            if (caster == casters.end()) {
                found(line, "Note", "nobody has " + skill->Note);
                continue;
            }
            std::shared_ptr<Trial> trial;
            for (const Number& number : numbers) {
                if (const StatRule* rule = skill->StatsID ? statRuleFor(number) : nullptr) {
                    CardEntry entry;
                    entry.SkillID[2] = int(id), entry.SkillLv[2] = 1;
                    compare(line, skill->Note, number, gainOf(*rule, entry), rule->tolerance);
                } else if (const Rule* rule = ruleFor(number)) {
                    if (!trial) trial = std::make_shared<Trial>(caster->second, int(id)), trial->watch();
                    const Case one{caster->second, int(id), number, trial};
                    compare(line, skill->Note, number, rule->measure(one), rule->tolerance);
                } else {
                    found(line, "Note", "no rule reads " + plainNumber(number.value) + " in " + skill->Note);
                }
            }
        }
    EXPECT_GT(held, 400);
}

// Damage and healing are left out, because the test above compares their numbers.
TEST_F(Descriptions, SkillsNameTheirEffects) {
    const auto casters = castersByFamily();
    for (const Line& line : linesOf(Repository.Skill)) {
        const auto skill = Repository.Skill[line.first];
        if (!casters.contains(line.first / 1000) || isLeftOut(line.first)) continue;
        const auto named = effectsIn(skill->Note);
        for (int id : skill->BuffID) {
            const auto buff = Repository.Buff[id];
            if (buff && buff->Type > BuffTypeHeal && std::ranges::count(EFFECTS, buff->Type, &EffectWord::type) &&
                !std::ranges::count(named, buff->Type))
                found(line, "Note", "doesn't name " + buff->Name + ": " + skill->Note);
        }
    }
}

TEST_F(Descriptions, FatesRaiseWhatTheySay) {
    for (const Line& line : linesOf(Repository.Card))
        for (int fate : Repository.Card[line.first]->FateID) {
            const auto row = Repository.Fate[fate];
            if (!row) continue;
            OwnedHeroes owned;
            for (int partner : row->CardID)
                if (partner) owned.set(size_t(heroNumber(partner)));
            const CardRecord hero{.DataID = line.first};
            const CardEntry strengthened{.equipment = {heroBonuses(hero, owned, {})}};
            for (const Number& number : numbersIn(row->Note)) {
                const StatRule* rule = statRuleFor(number);
                ASSERT_TRUE(rule) << row->Note;
                compare(line, row->Note, number, gainOf(*rule, strengthened, {}, true), rule->tolerance);
            }
        }
    EXPECT_GT(held, 90);
}

TEST_F(Descriptions, SuitsGiveWhatTheySay) {
    for (int64_t id : Repository.Suit.ids()) {
        const auto suit = Repository.Suit[id];
        for (auto [pieces, row] : {std::pair{2u, suit->StatsID1}, {4u, suit->StatsID2}}) {
            const std::vector<int64_t> worn(suit->ItemID.begin(), suit->ItemID.begin() + pieces);
            const CardEntry strengthened{.equipment = {suitStats(worn)}};
            for (const StatLine& words : GetStatsValTab(row)) {
                const StatRule* rule = statRuleFor({.before = words.name + "+"});
                ASSERT_TRUE(rule) << words.name;
                EXPECT_NEAR(gainOf(*rule, strengthened), std::stod(words.val), rule->tolerance) << id << words.name;
            }
        }
    }
}

}  // namespace
