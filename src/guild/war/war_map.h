// The map of the country war: 21 cities on 26 roads, and the camps that fight for them.
#pragma once

constexpr int WAR_CITIES = 21;

struct WarCamp {
    const char *name, *emblem;
    std::array<uint8_t, 3> colour;
};
// clang-format off
inline constexpr std::array<WarCamp, 4> WAR_CAMPS{{
    {"无",   "",                 {255, 255, 255}},
    {"西戎", "SMGUI50_38.png",   {221, 43, 33}},
    {"北狄", "SMGUI50_39.png",   {0, 120, 188}},
    {"南蛮", "SMGUI50_40.png",   {70, 125, 33}},
}};
// clang-format on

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
