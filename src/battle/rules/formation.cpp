// Computes where on the battlefield the fighters of both sides stand.
#include "battle/rules/formation.h"

#include "battle/rules/world.h"
#include "engine/layout.h"

Vec2 GetCardInitPos(bool isBaseCamp, int posType, int group, int initrow) {
    const int row = isBaseCamp ? 6 : initrow;
    return {group == CardGroupFriend ? 70. : 402.,
            posType == PosTypeSky ? 362.5 + (row - 1) * 7.5 : 290. + (row - 1) * 5};
}

Vec2 GetPosTemp(int posType, int group, int initrow) {
    return {group == CardGroupFriend ? 70. : 402.,
            posType == PosTypeSky ? 352. + 37 * (initrow - 1) : 270. + (initrow - 1) * 15};
}

namespace {

constexpr Vec2 FRONT[] = {{544, 322}, {534, 365}, {521, 408}, {507, 450}, {497, 489}};
constexpr double FIRST_LINE = 322, SECOND_LINE = 408, LONELY = 365, MIDDLE = 603, PLAN_HEIGHT = 640;

// Places figures in two lines, filled in turn from the front backwards. A single figure stands between the lines.
std::vector<Vec2> twoLines(int count, Vec2 from, double step) {
    std::vector<Vec2> places;
    for (int i = 0; i < count; ++i) places.push_back(from + Vec2{-step * i, i % 2 ? SECOND_LINE - FIRST_LINE : 0});
    if (count == 1) places[0].y = LONELY;
    return places;
}

Formation computed(const std::string& code) {
    auto digit = [&](size_t i) { return i < code.size() && code[i] >= '0' && code[i] <= '9' ? code[i] - '0' : 0; };
    const int front = digit(0), middle = digit(1), back = digit(2);
    Formation formation;
    if (front == 1) formation[0] = {FRONT[1]};
    else if (front == 2) formation[0] = {FRONT[0], FRONT[2]};
    else if (front <= 5) formation[0].assign(FRONT, FRONT + front);
    formation[1] = twoLines(middle, {FRONT[0].x - 130, FIRST_LINE}, 50);
    Vec2 behind = FRONT[0];
    if (back > 0 && middle > 0) behind = formation[1][size_t(middle % 2 ? middle - 1 : middle - 2)];
    formation[2] = twoLines(back, behind - Vec2{150, 0}, 70);
    return formation;
}

std::map<std::string, Formation>& posTemp2() {
    static std::map<std::string, Formation> templates = measuredFormations();
    return templates;
}

}  // namespace

std::map<std::string, Formation> measuredFormations() {
    std::map<std::string, Formation> templates;
    const auto plan = loadLayout("QVCszd01");
    for (auto& places : plan->children()) {
        Formation& formation = templates[std::to_string(places->tag)];
        const int counts[] = {places->tag / 100 % 10, places->tag / 10 % 10, places->tag % 10};
        for (int row = 0, tag = 1; row < 3; ++row)
            for (int i = 0; i < counts[row]; ++i)
                if (auto place = places->childWithTag(tag++)) formation[size_t(row)].push_back(place->position);
    }
    return templates;
}

Vec2 GetPosTemp2(const std::string& code, int row, int index, int group) {
    auto [place, isNew] = posTemp2().try_emplace(code);
    if (isNew) place->second = computed(code);
    const Vec2 centre{WORLD_WIDTH / 2, WORLD_HEIGHT / 2};
    if (row < 1 || row > 3 || index < 1 || size_t(index) > place->second[size_t(row - 1)].size()) return centre;
    const Vec2 at = place->second[size_t(row - 1)][size_t(index - 1)];
    const double aside = std::abs(at.x - MIDDLE) / 2;
    return {centre.x + (group == CardGroupFriend ? -aside : aside), (PLAN_HEIGHT - at.y) / 2};
}
