#include "items/item_looks.h"

#include "items/equipment/item_mgr.h"
#include "runtime/repository.h"

void showGoods(Plate& plate, int64_t goods, const std::string& count) {
    auto row = Repository.Goods[goods];
    plate.show(row->Icon, row->Quality);
    plate.setCount(count);
    plate.setStars(0);
}

void showPiece(Plate& plate, int64_t piece, int64_t level) {
    auto item = GetItemMgr().getItemRow(piece);
    plate.show(item->Icon, item->Quality);
    plate.setCount("");
    plate.setStars(item->Star);
    plate.setLevel(level > 0 ? "+" + std::to_string(level) : "");
}

void writeInQuality(Label& label, const std::string& text, int quality) {
    constexpr std::array COLOURS{"ink", "jade", "blue", "purple", "#8f4410", "red"};
    label.set(text);
    label.colour = colourOf(COLOURS[size_t(std::clamp(quality, 1, 6) - 1)]);
}

void updateInPlace(std::vector<int64_t>& shown, const std::vector<int64_t>& now) {
    std::erase_if(shown, [&](int64_t one) { return !std::ranges::count(now, one); });
    for (int64_t one : now)
        if (!std::ranges::count(shown, one)) shown.push_back(one);
}
