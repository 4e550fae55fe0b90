#include "heroes/older/card_list.h"

double fitCards(TableView& list, int cells, int aRow, Size size) {
    constexpr double MOST = 1.6;
    int columns = 2;
    const auto zoom = [&] { return std::min(MOST, double(aRow) / columns); };
    const auto rows = [&] { return (cells + columns - 1) / columns; };
    while (columns < aRow && rows() * size.h * zoom() > list.size.h) ++columns;
    list.columns = columns;
    list.rowSize = [cell = Size{list.size.w / columns, size.h * zoom()}](int) { return cell; };
    return zoom();
}
