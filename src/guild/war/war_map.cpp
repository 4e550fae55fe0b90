#include "guild/war/war_map.h"

namespace {

constexpr int NO_ROAD = 999;
constexpr std::array<std::pair<int, int>, 26> ROADS{
    {{1, 2},   {1, 19},  {1, 20},  {2, 3},   {3, 4},   {3, 7},   {4, 5},   {5, 6},   {5, 9},
     {6, 7},   {7, 8},   {7, 20},  {8, 21},  {9, 10},  {10, 11}, {10, 15}, {11, 12}, {12, 13},
     {12, 16}, {13, 14}, {14, 15}, {15, 21}, {16, 17}, {17, 18}, {17, 19}, {18, 21}}};

}  // namespace

bool areNeighbours(int a, int b) {
    return std::ranges::any_of(ROADS, [&](auto& road) { return road == std::pair(a, b) || road == std::pair(b, a); });
}

std::vector<int> getRightPath(int from, int to, const std::function<bool(int)>& open) {
    if (from == to) return {};
    // Computes the shortest routes by allowing more and more cities on the way. If two routes are equally short, the
    // first one found is kept, so that client and server get the same result.
    std::array<std::array<int, WAR_CITIES + 1>, WAR_CITIES + 1> distance, before;
    for (auto& row : distance) row.fill(NO_ROAD);
    for (auto& row : before) row.fill(-1);
    for (auto [a, b] : ROADS) {
        if (open && (!open(a) || !open(b))) continue;
        distance[size_t(a)][size_t(b)] = distance[size_t(b)][size_t(a)] = 1;
        before[size_t(a)][size_t(b)] = a, before[size_t(b)][size_t(a)] = b;
    }
    for (size_t k = 1; k <= WAR_CITIES; ++k)
        for (size_t i = 1; i <= WAR_CITIES; ++i)
            for (size_t j = 1; j <= WAR_CITIES; ++j)
                if (distance[i][k] != NO_ROAD && distance[k][j] != NO_ROAD &&
                    distance[i][j] > distance[i][k] + distance[k][j]) {
                    distance[i][j] = distance[i][k] + distance[k][j];
                    before[i][j] = before[k][j];
                }
    if (distance[size_t(from)][size_t(to)] == NO_ROAD) return {};
    std::vector<int> route{to};
    while (route.front() != from) route.insert(route.begin(), before[size_t(from)][size_t(route.front())]);
    return route;
}
