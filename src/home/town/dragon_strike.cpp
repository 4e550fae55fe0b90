#include "home/town/dragon_strike.h"

#include "engine/action.h"
#include "engine/figure.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "home/town/dungeon_cave.h"
#include "home/town/dungeon_detail.h"
#include "home/town/dungeon_mgr.h"
#include "quests/older/lessons.h"
#include "runtime/chance.h"
#include "ui/modal.h"

void gui01_playDungeonDragonSkill(Node& town, Vec2 target, const Value& answer) {
    constexpr double APPEARS = 1, ATTACKS = 2, STRIKES = 2.3, STRIKE_PAUSE = .3, ENDS = 4.9;
    const int64_t dungeon = integer(field(answer, "dungeonIndex"));
    GetDungeon().localEndTime[dungeon] = integer(field(answer, "localEndTime" + std::to_string(dungeon)));
    closeDungeonDetail();

    // All parts of the animation are children of the layer that blocks touches, and end with it.
    Node& shield = *showModulLayer(town.shared_from_this());
    shield.z = 10;
    // The dragon's fire is only drawn inside the dungeon's cave, below the row of stars.
    constexpr Vec2 FLOOR{160, 30};
    constexpr double STARS = 24;
    auto cave = shield.add(at(make<Clip>(Size{320, CellHeight - STARS}), target - FLOOR, {}));
    auto appear = [&shield, cave = cave.get()](double when, const char* skeleton, const char* animation, Vec2 where) {
        shield.after(when, [=] {
            auto figure = cave->add(make<Figure>(skeleton));
            figure->position = where;
            figure->scale = {.5, .5};
            figure->play(animation);
            figure->onEnd = [figure = Ref<Figure>(figure)](const std::string&) { figure->remove(); };
        });
    };
    shield.add(loadLayout("QVGui02.25"));
    appear(APPEARS, "LongChuXian", "ChuXian2", FLOOR + Vec2{-100, -50});
    appear(ATTACKS, "CardLong", "Attack2", FLOOR + Vec2{-100, -50});
    for (int strike = 0; strike < 7; ++strike)
        appear(STRIKES + STRIKE_PAUSE * strike, "SkillLong", "Attack2_02", FLOOR + Vec2{double(anyOf(-90, 30)), 0});
    auto shake = [&town](Node&, double part) {
        town.child("depths")->scale = Vec2{1, 1} * (part < 1 ? 1 + double(anyOf(0, 5)) / 250 : 1);
    };
    auto end = [] {
        GetDungeon().localEndTime.clear();
        tellLesson(LessonEvent::DragonGone);
    };
    shield.run(sequence({delay(STRIKES), during(ENDS - STRIKES, shake), call(end), removeSelf()}));
}
