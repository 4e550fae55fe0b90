// How often the gold mine brings something forth, for the client and the server.
#pragma once

#include "heroes/card_record.h"
#include "heroes/hero_constants.h"
#include "runtime/repository.h"

// Seconds between two outputs. The heroes of highest advancement oversee it, as many as its level has places.
inline int64_t mineOutputSeconds(const std::map<int64_t, CardRecord>& cards, int64_t overseerLevel) {
    std::vector<int64_t> steps;
    for (auto& [uuid, card] : cards)
        if (CheckIsCard(card.DataID)) steps.push_back(card.Advanced);
    std::ranges::sort(steps, std::greater());
    steps.resize(std::min(steps.size(), size_t(Repository.Mine[2000 + overseerLevel]->Value)));
    int64_t seconds = 900;
    for (int64_t advanced : steps) seconds -= 15 + 7 * advanced;
    return std::max<int64_t>(seconds, 300);
}
