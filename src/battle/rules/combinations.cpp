#include "battle/rules/combinations.h"

#include "runtime/repository.h"

std::map<int, std::vector<int>> combatUnion_getStatId(const std::array<int, 6>& lineUp) {
    std::map<int, std::vector<int>> complete;
    for (int64_t id : Repository.Union.ids()) {
        std::vector<int> places;
        bool all = true;
        for (int member : Repository.Union[id]->Union) {
            if (member == 0) continue;
            const size_t before = places.size();
            for (size_t place = 0; place < lineUp.size(); ++place)
                if (lineUp[place] != 0 && lineUp[place] / 100 == member) places.push_back(int(place + 1));
            all = all && places.size() > before;
        }
        std::ranges::sort(places);
        if (all && !places.empty()) complete[int(id)] = places;
    }
    return complete;
}
