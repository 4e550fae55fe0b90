#include "modes/challenges/mirror_trial.h"

#include "runtime/repository.h"

int MirrorChips(int64_t boss) {
    const std::string model = Repository.Card[boss]->Model;  // the boss's figure, such as "Card015.json"
    if (!model.starts_with("Card") || model.size() < 7) return 0;
    const int number = std::atoi(model.substr(4, 3).c_str());
    for (int star = 1; star <= 4; ++star)
        if (auto row = Repository.Star[50000000 + star * 100000 + number]) return row->MaterialID[0];
    return 0;
}
