// The offices of the country war are ranks that players reach by merit; 1 is the highest. The rows of the table
// `Office` contain their names and salaries.
#pragma once

constexpr int COUNTRY_OFFICES = 41;

struct CountryOffice {
    int num = 0;                   // row in the table `Office`
    int stencilid = 0;             // row in the table `Stats` with the office's bonuses
    std::string normal, selected;  // pictures of the office's button
};
inline CountryOffice CountryWarOfficeList(int office) {
    if (office < 1 || office > COUNTRY_OFFICES) return {};
    // There are five kinds of banners: one for the highest office, and one for each ten offices below it.
    const int rank = 1 + (office + 8) / 10;
    return {office, 900004000 + office, "SMGUI52_0" + std::to_string(rank) + ".png",
            "SMGUI52_" + std::to_string(10 + rank) + ".png"};
}
