// Runs a fight step by step: the fighters move and attack, until one side has lost.
#include "battle/rules/instance_script.h"
#include "profile/basic_record.h"

namespace {

constexpr int MAX_STEPS = 5;  // a fight runs at most this many steps in one frame
constexpr double bossJiShaDura = 1. / 3;

}  // namespace

GameScene::GameScene(int combatType, int worldMode)
    : combatType(combatType), worldMode(worldMode), WorldScale(combatType == CombatTypeCountryWar ? 1 : 0.85) {}

GameScene::~GameScene() = default;

void GameScene::touchWorld(Vec2 at) {
    if (script) script->Control(at);
}

// ---- Sides of the fight

void GameScene::clearAllCards() {
    ++round;
    cues.clear();  // the old cues refer to figures that are deleted now
    skills.clear();
    casts.clear();
    cards.clear(), deadCards.clear(), entrances.clear();
    currentCards = lastSkillcard = skillCards = {};
    rowCards = {}, rows = {}, march = {};
    selfbaseCamp = enmeybaseCamp = boss = nullptr;
    script = nullptr;
    waitingDialog = nullptr;
    campAlone = 0;
    for (auto& ensign : ensigns)
        if (ensign.card) ensign.card->forgetOthers();
    allCards.clear();
}

void GameScene::setSides(const SideEntries& friends, const SideEntries& enemies) {
    // On the main screen, a hero's special skill goes on recharging from stage to stage.
    std::map<int, double> recharged;
    if (combatType == CombatTypeMap)
        for (Card* card : skillCards[CardGroupFriend]) recharged[card->ID] = card->CDTime;

    clearAllCards();
    addSide(friends, CardGroupFriend);
    addSide(enemies, CardGroupEnemy);
    fillHeroSlots();
    for (Card* card : skillCards[CardGroupFriend])
        if (auto before = recharged.find(card->ID); before != recharged.end()) card->CDTime = before->second;
    time = secondsFought = due = 0;
    losingSide = 0;
    isOver = isTimeStop = false;
}

void GameScene::addSide(const SideEntries& side, int group) {
    auto entries = side.cards;
    std::ranges::stable_sort(entries, {}, &CardEntry::UUID);
    for (auto& entry : entries)
        if (Card* card = entry.DataID ? addCard(entry, group) : nullptr) {
            currentCards[group].push_back(card);
            rowCards[group][std::clamp(card->PosType, 1, 3)].push_back(card);
        }
    if (side.baseCamp)
        (group == CardGroupFriend ? selfbaseCamp : enmeybaseCamp) = addCard({.DataID = side.baseCamp}, group);
}

Card* GameScene::addCard(const CardEntry& entry, int group) {
    allCards.push_back(std::make_unique<Card>(*this, entry, group));
    cards.push_back(allCards.back().get());
    return cards.back();
}

void GameScene::fillHeroSlots() {
    for (int side : {CardGroupFriend, CardGroupEnemy})
        for (Card* card : currentCards[side]) {
            if (card->Attribute != CardTypeAttributeHero || skillCards[side].size() == ArmyCardMaxNum) continue;
            skillCards[side].push_back(card);
            card->tag = int(skillCards[side].size());
        }
}

void GameScene::startRound() {
    if (combatType == CombatTypeCountryWar) return;
    for (Card* card : cards) card->castAtOnce(card->SkillID4);
}

// ---- The fight's clock

void GameScene::worldUpdate(double seconds) {
    if (isPause) return;
    if (worldMode != CombatMode) return step(seconds);
    due = std::min(due + seconds * pace(), MAX_STEPS * MINFPSTIME);
    while (due >= MINFPSTIME && !isPause) {
        due -= MINFPSTIME;
        step();  // a step may begin a new round, which resets `due`
    }
}

void GameScene::step(double seconds) {
    delta = seconds;
    if (watched) rememberPlaces();
    if (!isOver && !isTimeStop) {
        time += delta;
        secondsFought += delta / std::max(rate, 1.);
    }
    entranceUpdate();
    marchUpdate();
    skillUpdate();
    cardUpdate();
    ensignUpdate();
    effectUpdate();
    if (roundUpdate) roundUpdate();
}

void GameScene::rememberPlaces() {
    for (Card* card : cards) card->before = card->position();
    for (auto& skill : skills) skill->before = skill->place();
}

void GameScene::skillUpdate() {
    for (size_t i = 0; i < skills.size(); ++i) skills[i]->update(delta);
    std::erase_if(skills, [](auto& skill) { return skill->state == StateDestory; });
}

void GameScene::cardUpdate() {
    const size_t fallen = deadCards.size();
    for (size_t i = 0; i < cards.size(); ++i) {
        Card* card = cards[i];
        card->update(delta);
        if (!card->isDead() || std::ranges::count(deadCards, card)) continue;
        deadCards.push_back(card);
        if (card->group == CardGroupEnemy && !isOver && cardDead) cardDead(*card);
    }
    std::erase_if(cards, [](Card* card) { return card->state == StateDestory; });
    // Fallen figures leave their rows at once, so that skills aim at the next row when one is empty.
    if (deadCards.size() > fallen)
        for (auto& side : rowCards)
            for (auto& row : side) std::erase_if(row, [](Card* card) { return card->isDead(); });
    if (worldMode != CombatMode || isOver) return;
    leaveCampAlone();
    auto decided = [this](int losing) { checkNextRound ? checkNextRound(losing) : successAnimation(losing); };
    if (time >= timeLimit && !isStageRun() && combatType != CombatTypeDekaron) return decided(CardGroupFriend);
    if (deadCards.size() > fallen && !rookiestep0001)
        if (int losing = checkGroupSuccess()) return decided(losing);
    chooseActions();
    if (script) script->Update();
    if (waitingDialog && checkIsAllCardsStay()) std::exchange(waitingDialog, nullptr)();
    if (afterCards) afterCards();
}

// Once the player's last hero has fallen, the player's base camp loses its buffs, and falls within two seconds.
void GameScene::leaveCampAlone() {
    constexpr double STANDS = 1.6;
    if (!isStageRun() || !selfbaseCamp || selfbaseCamp->isDead() || rookiestep0001) return;
    if (std::ranges::any_of(currentCards[CardGroupFriend], [](Card* card) { return !card->isDead(); })) {
        campAlone = 0;
        return;
    }
    if (campAlone == 0) selfbaseCamp->removeAllBuffs();
    if ((campAlone += delta) >= STANDS) selfbaseCamp->die();
}

// Lets standing figures attack or cast, in their order. No more than one special skill starts in a step.
void GameScene::chooseActions() {
    for (Card* card : cards) {
        if (card->state != StateStay || card->isGoingNextRound || card->isbasecamp) continue;
        card->searchMinTarget();
        if (card->state != StateStay) continue;
        if (card->isSkillCDTimeUp()) {
            if (card->group == CardGroupFriend ? isAutoCombat && startCardStunt(*card) : card->doStunt()) {
                card->reSetSkillCDTime();
                return;
            }
        }
        card->doAction();
    }
}

bool GameScene::startCardStunt(Card& card) {
    if (isOver || !card.isStanding() || card.state == StateMove || card.isHitlfy() || card.isInSlience()) return false;
    if (std::ranges::none_of(cards, [](Card* enemy) { return enemy->group == CardGroupEnemy && !enemy->isDead(); }))
        return false;
    if (!card.doStunt()) return false;
    card.reSetSkillCDTime();
    return true;
}

void GameScene::setAllCardsStay() {
    for (Card* card : cards) card->isCanDoAction = false;
}

bool GameScene::checkIsAllCardsStay() const {
    return std::ranges::all_of(cards, [](Card* card) { return card->state == StateStay; });
}

void GameScene::setAllCardsAttack() {
    for (Card* card : cards)
        if (card->isStanding()) card->isCanDoAction = true;
    isTimeStop = false;
}

void GameScene::playRookieDialog(int dialog, std::function<void()> done) {
    if (rookiestep0001 || !playDialog || (player && player().RookieStep > 0)) return;
    setAllCardsStay();
    if (!done) done = [this] { setAllCardsAttack(); };
    waitingDialog = [=, this] {
        isTimeStop = true;
        playDialog(dialog, done);
    };
}

void GameScene::effectUpdate() {
    if (worldMode != CombatMode) return;
    if (bossJiShaIng && (bossJiShaTime += delta) > bossJiShaDura) bossJiShaEffect(false);
    for (auto& slots : skillCards)
        for (Card* card : slots) {
            if (card->CDTimeUp) continue;
            if (!card->isDead()) card->CDTime += delta;
            card->CDTimeUp = card->isDead() || card->CDTime > card->SkillID1_CD;
        }
}

void GameScene::worldBossUpdate() {
    for (Card* card : cards)
        if (card->isWorldBoss()) card->setAnger(0);
    if (time > 30) checkBoss = true;
}

// ---- End of the fight

int GameScene::checkGroupSuccess() const {
    if (isStageRun()) {
        if (selfbaseCamp && selfbaseCamp->isDead()) return CardGroupFriend;
        if (enmeybaseCamp && enmeybaseCamp->isDead()) return CardGroupEnemy;
    }
    std::array<int, SIDES> living{};
    for (const Card* card : cards)
        if (!card->isDead() && !(isStageRun() && card->isbasecamp)) ++living[size_t(card->group)];
    const bool friends = living[CardGroupFriend] > 0, enemies = living[CardGroupEnemy] > 0;
    if (isStageRun()) return friends || enemies ? 0 : CardGroupFriend;
    return !friends ? CardGroupFriend : !enemies ? CardGroupEnemy : 0;
}

void GameScene::successAnimation(int losing) {
    losingSide = losing;
    isOver = true;
    for (Card* card : cards) {
        if (card->isDead()) continue;
        card->resetState();
        if (card->group == losing) card->stay();
        else card->celebrate();
    }
}

// ---- Skills

std::shared_ptr<Skill> GameScene::newSkill(const SkillKind& kind, Card* owner, Card* target) {
    auto spare = std::ranges::find_if(casts, [](auto& skill) { return skill.use_count() == 1; });
    if (spare == casts.end()) spare = casts.insert(casts.end(), std::make_shared<Skill>());
    (*spare)->create(*this, kind, owner, target, ++castCount);
    return *spare;
}
