#include "home/town/walkers.h"

#include "engine/action.h"
#include "engine/figure.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "heroes/hero_looks.h"
#include "runtime/chance.h"

namespace {

constexpr double WALKER_SPEED = 25, WALKER_SIZE = .21, MEETING = 60;
constexpr double BEAT_WEST = 130, BEAT_EAST = 620;  // where the two heroes who talk turn round

struct Exchange {
    const char *words, *answer;
};
const std::vector<Exchange> GREETINGS{{"将军别来无恙！", "托福，一切都好！"}, {"将军，好久不见！", "幸会幸会！"}};
const std::vector<Exchange> NEWS{{"城下的地城又闹妖了", "这就去看看"},
                                 {"主公近来可好？", "正在点将台挑人呢"},
                                 {"改日校场比试一番", "改日一定奉陪"},
                                 {"听说魔镜能照出魔将", "此话当真？"}};
using Sayings = std::vector<const char*>;
const Sayings CALLS{"哎！", "且慢！"}, THOUGHTS{"今日天气真好", "该去点将台看看了", "兵马未动，粮草先行"};

template <class List>
const auto& anyIn(const List& list) {
    return list[size_t(anyOf(0, std::ssize(list) - 1))];
}

ActionPtr pose(const char* animation, double facing) {
    return during(0, [=](Node& node, double) {
        static_cast<Figure&>(node).play(animation, true);
        node.scale.x = std::copysign(WALKER_SIZE, facing);
    });
}

ActionPtr stroll(double from, double to) {
    return sequence({pose("Walk1", to - from), moveBy(std::abs(to - from) / WALKER_SPEED, {to - from, 0})});
}

}  // namespace

Walkers::Walkers() {
    fleeting = true;
    createCardMoveAm();
    every(.2, [this] {
        if (!isExistBubble_Card1_Card2 && heroSpTable[1]->position.x - heroSpTable[0]->position.x <= MEETING) talk();
    });
}

void Walkers::createCardMoveAm() {
    constexpr std::pair<int, Vec2> CAST[] = {
        {50300007, {290, 0}}, {50300015, {440, 0}}, {50300012, {790, 3}}, {50300011, {40, 2}}};
    for (size_t n = 0; n < heroSpTable.size(); ++n) {
        const auto& [hero, start] = CAST[n];
        heroSpTable[n] = add(GetCardSprite(hero), -int(start.y));
        heroSpTable[n]->position = start;
        heroSpTable[n]->scale = {WALKER_SIZE, WALKER_SIZE};
    }
    heroSpTable[0]->run(stroll(290, BEAT_EAST));
    heroSpTable[1]->run(stroll(440, BEAT_WEST));
    auto say = [this](size_t who, const Sayings& sayings, double seconds) {
        return sequence({call([=, this, &sayings] { showBubbleTips(*heroSpTable[who], anyIn(sayings), seconds); }),
                         delay(seconds)});
    };
    heroSpTable[2]->run(forever(
        sequence({place(CAST[2].second), fadeTo(.5, 1), stroll(790, 680), pose("Standby", 1), say(2, THOUGHTS, 4),
                  stroll(680, 820), together({stroll(820, 860), fadeTo(1.6, 0)}), delay(6)})));
    heroSpTable[3]->run(forever(sequence({stroll(40, 120), pose("Standby", 1), say(3, CALLS, 1), say(3, THOUGHTS, 3),
                                          stroll(120, 40), repeat(sequence({stroll(40, 120), stroll(120, 40)}), 2)})));
}

void Walkers::talk() {
    isExistBubble_Card1_Card2 = true;
    for (size_t who : {0u, 1u}) {
        heroSpTable[who]->stopActions();
        heroSpTable[who]->run(pose("Standby", who == 0 ? 1 : -1));
    }
    const Exchange &greeting = anyIn(GREETINGS), &news = anyIn(NEWS);
    struct Turn {
        double at;
        size_t who;
        const char* words;
        double seconds;
    };
    for (Turn turn : {Turn{0, 0, greeting.words, 1},
                      {.5, 1, greeting.answer, 1},
                      {1.5, 0, news.words, 3},
                      {4.5, 1, news.answer, 3}})
        after(turn.at, [=, this] { showBubbleTips(*heroSpTable[turn.who], turn.words, turn.seconds); });
    after(8, [this] { sendPairOff(); });
}

// Lets the two heroes walk to opposite ends of their way and back, so that they meet again.
void Walkers::sendPairOff() {
    heroSpTable[0]->run(sequence({stroll(heroSpTable[0]->position.x, BEAT_WEST),
                                  call([this] { isExistBubble_Card1_Card2 = false; }), stroll(BEAT_WEST, BEAT_EAST)}));
    heroSpTable[1]->run(sequence(
        {stroll(heroSpTable[1]->position.x, BEAT_EAST), pose("Standby", -1), delay(4), stroll(BEAT_EAST, BEAT_WEST)}));
}

void Walkers::showBubbleTips(const Node& speaker, const char* text, double seconds) {
    auto bubble = add(loadLayout("QVMapbg01_30"), 1);
    auto words = bubble->child<Label>("words");
    words->set(text);
    // The bubble is placed behind the speaker, so that the bubbles of two heroes who face each other don't overlap.
    auto plate = bubble->child("plate");
    plate->size.w = words->measure().w + 16;
    plate->position.x = words->position.x = std::copysign(plate->size.w / 2 - 12, -speaker.scale.x);
    bubble->position = speaker.position + Vec2{0, 46};
    bubble->run(sequence({delay(seconds), removeSelf()}));
}
