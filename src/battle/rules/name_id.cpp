// The list of all names that have a `NameId`.
#include "battle/rules/name_id.h"

namespace {

struct Names {
    std::deque<std::string> texts{""};
    std::unordered_map<std::string, uint16_t> ids{{"", 0}};
};

Names& names() {
    static Names all;
    return all;
}

}  // namespace

NameId::NameId(const std::string& text) {
    auto [place, isNew] = names().ids.try_emplace(text, uint16_t(names().texts.size()));
    if (isNew) names().texts.push_back(text);
    id = place->second;
}

const std::string& NameId::text() const { return names().texts[id]; }
