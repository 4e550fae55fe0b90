// The map of the country war: 21 cities on 26 roads, and the camps that fight for them.
#pragma once

constexpr int WAR_CITIES = 21;

struct WarCamp {
    const char *name, *emblem;
    const char* colour;  // of its name on dark ground, from the palette
    int home;            // the city that it never loses
};
// clang-format off
inline constexpr std::array<WarCamp, 4> WAR_CAMPS{{
    {"无",   "",               "paper", 0},
    {"西戎", "SMGUI50_38.png", "rose",  5},
    {"北狄", "SMGUI50_39.png", "sky",   1},
    {"南蛮", "SMGUI50_40.png", "mint",  12},
}};
// clang-format on

// Nobody's outside 1 to 3.
constexpr const WarCamp& warCamp(int64_t camp) { return WAR_CAMPS[camp >= 1 && camp <= 3 ? size_t(camp) : 0]; }
constexpr bool isCampHome(int city) { return city != 0 && std::ranges::count(WAR_CAMPS, city, &WarCamp::home) > 0; }

// "" outside 1 to 21.
constexpr const char* warCityName(int city) {
    constexpr std::array<const char*, WAR_CITIES> NAMES{"北狄", "晋阳", "邺",   "上党", "西戎", "武威", "洛阳",
                                                        "平原", "汉中", "成都", "云南", "南蛮", "桂阳", "柴桑",
                                                        "襄阳", "会稽", "建业", "许昌", "北海", "蓟",   "长安"};
    return city >= 1 && city <= WAR_CITIES ? NAMES[size_t(city - 1)] : "";
}

// Whether a road joins them.
bool areNeighbours(int a, int b);
// The shortest route, both ends included; empty from a city to itself. `open` closes cities on the way, the ends too;
// then it is also empty where no way leads there.
std::vector<int> getRightPath(int from, int to, const std::function<bool(int city)>& open = nullptr);
