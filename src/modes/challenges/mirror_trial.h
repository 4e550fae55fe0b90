// The enemies' line-ups in the mirror trial. Two of them are used each day.
#pragma once

struct MirrorLineUp {
    std::array<int, 6> enemy;  // the monsters of the line-up
    std::array<int, 6> match;  // the hero who must take part to win the monster's fragment; 0 for none
    std::array<int, 6> chips;  // the monsters' fragments
};

// clang-format off
constexpr std::array<MirrorLineUp, 14> InstanceConfig{{
    {{55200101, 55200201, 55200301, 55100301, 55100501, 55100601}, {50300001, 50300005, 50200059, 0, 0, 0}, {510001, 510003, 510054, 0, 0, 0}},
    {{55200401, 55200601, 55200501, 55100401, 55100301, 55100601}, {50300022, 50300023, 50200056, 0, 0, 0}, {510017, 510018, 510051, 0, 0, 0}},
    {{55200901, 55100101, 55100201, 55200701, 55200801, 55100601}, {50200007, 0, 0, 50300026, 50100011, 0}, {510004, 0, 0, 510021, 510006, 0}},
    {{55201001, 55201101, 55201201, 55101601, 55101701, 55100601}, {50200016, 50200024, 50200013, 0, 0, 0}, {510011, 510019, 510008, 0, 0, 0}},
    {{55100801, 55100901, 55101201, 55201401, 55201301, 55201501}, {0, 0, 0, 50100010, 50200020, 50300017}, {0, 0, 0, 510005, 510015, 510012}},
    {{55201701, 55201801, 55101501, 55100401, 55100501, 55201601}, {50200063, 50200039, 0, 0, 0, 50200062}, {510058, 510034, 0, 0, 0, 510057}},
    {{55201901, 55202001, 55202101, 55101601, 55101701, 55100601}, {50300033, 50300034, 50200018, 0, 0, 0}, {510028, 510029, 510013, 0, 0, 0}},
    {{55202201, 55202301, 55202401, 55100301, 55101501, 55100601}, {50300004, 50300055, 50300021, 0, 0, 0}, {510002, 510050, 510016, 0, 0, 0}},
    {{55101301, 55101401, 55101101, 55202501, 55202601, 55202701}, {0, 0, 0, 50200014, 50200012, 50200060}, {0, 0, 0, 510009, 510007, 510055}},
    {{55203001, 55101001, 55202801, 55202901, 55100601, 55100601}, {50200063, 0, 50300064, 50300046, 0, 0}, {510058, 0, 510059, 510042, 0, 0}},
    {{55203201, 55203301, 55203101, 55100401, 55100301, 55100601}, {50200058, 50100043, 50300036, 0, 0, 0}, {510053, 510039, 510031, 0, 0, 0}},
    {{55203401, 55203501, 55100201, 55100301, 55100301, 55203601}, {50300019, 50200057, 0, 0, 0, 50100015}, {510014, 510052, 0, 0, 0, 510010}},
    {{55203701, 55203801, 55203901, 55100401, 55100301, 55100601}, {50300067, 50100042, 50100044, 0, 0, 0}, {510062, 510038, 510040, 0, 0, 0}},
    {{55204001, 55100101, 55100201, 55204101, 55204201, 55100601}, {50300035, 0, 0, 50100032, 50100053, 0}, {510030, 0, 0, 510027, 510049, 0}},
}};
// clang-format on

// True if a hero, with any number of stars, is the one whom a line-up asks for.
constexpr bool matchesMirrorHero(int64_t hero, int64_t match) {
    return match != 0 && hero / 1000000 == match / 1000000 && hero % 1000 == match % 1000;
}

// Returns the two line-ups of enemies that a player meets in a trial. `first` and `second` are the numbers of their
// rows in `InstanceConfig`, from 1. An invalid number stands for row 1 or 2.
using MirrorWaves = std::array<MirrorLineUp, 2>;
constexpr MirrorWaves mirrorWaves(int64_t first, int64_t second) {
    auto known = [](int64_t row) { return row >= 1 && row <= std::ssize(InstanceConfig); };
    return {InstanceConfig[size_t(known(first) ? first - 1 : 0)],
            InstanceConfig[size_t(known(second) ? second - 1 : 1)]};
}

// A monster's fragment that the player wins because the matching hero takes part.
struct MirrorCatch {
    int enemy, chip;
};
inline std::vector<MirrorCatch> mirrorCatches(const MirrorWaves& waves, int64_t hero) {
    std::vector<MirrorCatch> catches;
    for (const MirrorLineUp& wave : waves)
        for (size_t slot = 0; slot < wave.match.size(); ++slot)
            if (matchesMirrorHero(hero, wave.match[slot])) catches.push_back({wave.enemy[slot], wave.chips[slot]});
    return catches;
}

// The fragment of a boss in the mirror trial. The boss looks like a hero, and the fragment is that hero's. 0 for any
// other monster.
int MirrorChips(int64_t boss);
