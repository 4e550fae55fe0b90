// The offices of the country war, 1 the highest. The rows of `Office` hold their names and salaries.
#pragma once

constexpr int COUNTRY_OFFICES = 41;

struct CountryOffice {
    int num = 0;                   // row of `Office`
    int stencilid = 0;             // row of `Stats` with its bonuses
    std::string normal, selected;  // pictures of its row button
};
inline CountryOffice CountryWarOfficeList(int office) {
    if (office < 1 || office > COUNTRY_OFFICES) return {};
    // Five ranks of banners: the highest office alone, then ten offices each.
    const int rank = 1 + (office + 8) / 10;
    return {office, 900004000 + office, "SMGUI52_0" + std::to_string(rank) + ".png",
            "SMGUI52_" + std::to_string(10 + rank) + ".png"};
}
