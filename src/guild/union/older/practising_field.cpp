#include "guild/union/older/practising_field.h"

#include "dialogs/purchases.h"
#include "dialogs/top_bar.h"
#include "engine/action.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "guild/union/union_rows.h"
#include "guild/union/union_window.h"
#include "heroes/card_mgr.h"
#include "heroes/hero_looks.h"
#include "heroes/older/hero_list.h"
#include "heroes/older/older_rules.h"
#include "items/item_looks.h"
#include "modes/challenges/attempts.h"
#include "modes/challenges/list_parts.h"
#include "profile/cooldown.h"
#include "quests/guide/gates.h"
#include "runtime/game_clock.h"
#include "ui/toast.h"

namespace {

constexpr std::array<int64_t, 6> FIELD_TEACHERS{50300063, 50300057, 50300005, 50300035, 50300023, 50300067};
enum PractisingMode { PRACTICE_COLLECT, PRACTICE_BEGIN };

// Shows a hero's figure, or none, at the position, size and direction of a node.
void standOn(Node& stand, int64_t dataId, bool sparring = false) {
    stand.removeChildren();
    auto figure = GetCardSprite(dataId);
    if (!figure) return;
    figure->scale = {1, 1};
    if (sparring) figure->play("Attack", true);
    stand.add(figure);
}

class PractisingPlaceView : public UnionWindow {
public:
    explicit PractisingPlaceView(int place)
        : UnionWindow(UnionLook::Older, "QVGui47.24"),
          place(place),
          choice(flagOfEvent(COOL_UNION_PRACTICING, place - 1)) {
        on("pickPupil", [this] {
            gui07Init(whileOpen([this](int64_t hero) {
                choice = hero;
                refresh();
            }));
        });
        on("beginPractice", [this] {
            if (pupil()) GetCardMgr().sendCardPracticing(choice, PRACTICE_BEGIN, this->place);
        });
    }

    void refresh() override {
        const PractisingPlace& terms = PRACTISING_PLACES[size_t(place - 1)];
        child<Label>("words")->set("训练时间" + std::to_string(terms.hours) + "小时," +
                                   Repository.Card[FIELD_TEACHERS[size_t(place - 1)]]->Name +
                                   "将军亲自授课。你要好好训练哦");
        const bool full = pupil() && isFullyGrown(pupil()->Level, pupil()->Exp, GetBasicInfo().unit.RoleLV);
        child<Label>("gain")->set(full ? "武将经验已满" : "武将经验+" + std::to_string(terms.experience));
        child("nobody")->visible = !pupil();
        standOn(*child("pupil"), pupil() ? pupil()->DataID : 0);
        fillPrizes(*this, terms.rewards(), timesText);
        child<Button>("begin")->enabled = pupil();
        child("begin")->child<Label>("price")->set(
            terms.price ? "[pic:SMCommon03_01.png] " + std::to_string(terms.price) : "免费");
    }

private:
    // Returns the hero who practised here last; null if the player no longer has the hero, or if the hero practises
    // elsewhere.
    const CardRecord* pupil() const {
        const CardRecord* hero = GetCardMgr().getUnit(choice);
        return hero && hero->Practicing == 0 ? hero : nullptr;
    }

    const int place;
    int64_t choice;
};

class PracticeResultView : public UnionWindow {
public:
    PracticeResultView(const CardRecord& hero, const Value& result)
        : UnionWindow(UnionLook::Older, "QVGui47.25"), hero(hero), result(result) {
        const int tier = GetCardShowQuality(int(hero.Quality)).tier;
        child<Plate>("portrait")->show(GetCardAvatar(hero.DataID), tier);
        writeInQuality(*child<Label>("name"), nameWithQuality(hero.DataID, hero.Quality), tier);
        child<Label>("level")->set(unionLevelText(hero.Level));
        const bool full = isFullyGrown(hero.Level, hero.Exp, GetBasicInfo().unit.RoleLV);
        child<Label>("gain")->set(full ? "满级" : "+" + std::to_string(integer(field(result, "addExp"))));
        child<Label>("gain")->colour = colourOf(full ? "red" : "jade");
    }

protected:
    void opened() override {
        playEffect("level_up");
        growBar();
        dealPrizes();
    }

private:
    void growBar() {
        auto grow = [](double from, double to) {
            return during(
                .2, [=](Node& node, double part) { static_cast<Progress&>(node).part = from + (to - from) * part; });
        };
        auto share = [this](const char* name, int64_t level) {
            return std::min(number(field(result, name)) / double(experienceFor(level)), 1.);
        };
        const bool risen = flag(field(result, "upLevelFlag"));
        const double before = share("orignalExp", hero.Level - risen), now = share("newExp", hero.Level);
        auto bar = child<Progress>("experience");
        bar->part = before;
        bar->run(sequence({delay(26. / 30), risen ? sequence({grow(before, 1), grow(0, now)}) : grow(before, now)}));
    }

    void dealPrizes() {
        std::vector<Reward> prizes;
        for (const Value& one : field(result, "rewardTab"))
            prizes.push_back(readReward(at(one, 1), integer(at(one, 2))));
        fillPrizes(*this, prizes, timesText);
        for (int n = 0; auto cell = find("prize" + std::to_string(n + 1)); ++n) {
            cell->scale = {0, 0};
            cell->run(sequence({delay((14 + 6 * n) / 30.), ease(Ease::BackOut, scaleTo(.2, 1))}));
        }
    }

    const CardRecord hero;
    const Value result;
};

std::string whyNoNewPupils() { return gui47Data->selfUnion.level >= UNION_PRACTICE_LEVEL ? "" : "军团3级开启"; }

class PractisingField : public UnionWindow {
public:
    PractisingField() : UnionWindow(UnionLook::Older, "QVGui47.21") {
        on("QVMenu4721_01", &PractisingField::deploy);
        on("QVMenu4721_02", &PractisingField::collect);
        fill(CardPracticingCallBack, &PractisingField::answered);
        repeatEvery(0.25, &PractisingField::refresh);
        runTopBar(*this);
    }

    void refresh() override {
        for (int place = 1; place <= int(PRACTISING_PLACES.size()); ++place) showPlace(place);
    }

private:
    enum State { UNSHOWN, TRAINING, TRAINED, EMPTY };

    static const CardRecord* pupilAt(int place) { return GetCardMgr().GetPracticingCards()[place].heroData; }

    void showPlace(int place) {
        const std::string n = std::to_string(place);
        const size_t index = size_t(place - 1);
        const CardRecord* pupil = pupilAt(place);
        const State state = !pupil ? EMPTY : pupil->Practicing > gameTime() ? TRAINING : TRAINED;
        child<Label>("time" + n)
            ->set(state == TRAINING ? getTimeFromSeconed(pupil->Practicing - gameTime()).clock : "");
        if (std::exchange(shown[index], state) == state) return;
        const PractisingPlace& terms = PRACTISING_PLACES[index];
        child<Label>("terms" + n)->set(std::to_string(terms.hours) + "小时 经验+" + std::to_string(terms.experience));
        child("deploy" + n)->visible = child("empty" + n)->visible = state == EMPTY;
        child("collect" + n)->visible = state == TRAINED;
        child<Label>("cost" + n)
            ->set(state == EMPTY && terms.price ? "[pic:SMCommon03_01.png]" + std::to_string(terms.price) : "");
        standOn(*child("teacher" + n), FIELD_TEACHERS[index], state == TRAINING);
        standOn(*child("pupil" + n), pupil ? pupil->DataID : 0, state == TRAINING);
    }

    void deploy(int place) {
        if (refused(whyNoNewPupils())) return;
        if (calendarOf(gameTime()).hour < PRACTICE_OPENS_AT) return showTip("主公，请早上7点以后再来训练武将");
        if (!checkGold(PRACTISING_PLACES[size_t(place - 1)].price)) return;
        if (!pupilAt(place)) openView<PractisingPlaceView>(place);
    }

    void collect(int place) {
        const CardRecord* pupil = pupilAt(place);
        if (pupil && pupil->Practicing <= gameTime())
            GetCardMgr().sendCardPracticing(pupil->UUID, PRACTICE_COLLECT, place);
    }

    void answered(const Value& answer) {
        closeView<PractisingPlaceView>();
        refresh();
        const Value& result = field(answer, "getTab");
        if (const CardRecord* hero = GetCardMgr().getUnit(integer(field(result, "uuid"))))
            openView<PracticeResultView>(*hero, result);
    }

    std::array<State, PRACTISING_PLACES.size()> shown{};
};

}  // namespace

std::string whyPractisingIsShut() { return GetCardMgr().GetPracticingCards().empty() ? whyNoNewPupils() : ""; }

void showPractisingField() {
    if (!refused(whyPractisingIsShut())) openView<PractisingField>();
}
