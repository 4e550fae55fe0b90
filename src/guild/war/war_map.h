// The map of the country war: 21 cities on 26 roads, and the camps that fight for them.
#pragma once

constexpr int WAR_CITIES = 21;

struct WarCamp {
    const char *name, *emblem;
    const char* colour;  // colour of the camp's name on dark ground, from the palette
    int home;            // the city that the camp can't lose
};
// clang-format off
inline constexpr std::array<WarCamp, 4> WAR_CAMPS{{
    {"无",   "",               "paper", 0},
    {"西戎", "SMGUI50_38.png", "rose",  5},
    {"北狄", "SMGUI50_39.png", "sky",   1},
    {"南蛮", "SMGUI50_40.png", "mint",  12},
}};
// clang-format on

// Returns a camp; the neutral one for numbers outside 1 to 3.
constexpr const WarCamp& warCamp(int64_t camp) { return WAR_CAMPS[camp >= 1 && camp <= 3 ? size_t(camp) : 0]; }
constexpr bool isCampHome(int city) { return city != 0 && std::ranges::count(WAR_CAMPS, city, &WarCamp::home) > 0; }

// Returns the name of a city; "" for numbers outside 1 to 21.
constexpr const char* warCityName(int city) {
    constexpr std::array<const char*, WAR_CITIES> NAMES{"北狄", "晋阳", "邺",   "上党", "西戎", "武威", "洛阳",
                                                        "平原", "汉中", "成都", "云南", "南蛮", "桂阳", "柴桑",
                                                        "襄阳", "会稽", "建业", "许昌", "北海", "蓟",   "长安"};
    return city >= 1 && city <= WAR_CITIES ? NAMES[size_t(city - 1)] : "";
}

// True if a road joins the two cities.
bool areNeighbours(int a, int b);
// Returns the shortest route between two cities, including both. If `open` is given, the route only uses cities for
// which it returns true, including both ends. Empty if there is no route, or if the cities are the same.
std::vector<int> getRightPath(int from, int to, const std::function<bool(int city)>& open = nullptr);
