#include "puzzle/level/editor.h"

#include "host/log.h"
#include "puzzle/rules/cells.h"

namespace puzzle {

namespace {

class BoardEditor : public View {
public:
    explicit BoardEditor(LevelScreen& screen) : View("Test001", "Test001"), screen(screen) {
        on("XCmenuhomepageSelector17_310", &BoardEditor::close);
        on("XCmenuhomepageSelector17_311", [this] { moveOn(1, 0); });
        on("XCmenuhomepageSelector17_312", [this] { moveOn(-1, 0); });
        on("XCmenuhomepageSelector17_313", [this] { moveOn(0, 1); });
        on("XCmenuhomepageSelector17_314", [this] { moveOn(0, -1); });
        on("XCmenuhomepageSelector17_301", [this] { turnInto(TYPE_ELEMINATE_4_ROW); });
        on("XCmenuhomepageSelector17_302", [this] { turnInto(TYPE_ELEMINATE_4_COL); });
        on("XCmenuhomepageSelector17_303", [this] { turnInto(TYPE_ELEMINATE_BEND); });
        on("XCmenuhomepageSelector17_305", [this] { turnInto(TYPE_ELEMINATE_5); });
        on("XCmenuhomepageSelector17_304", &BoardEditor::undo);
        on("XCmenuhomepageSelector17_306", &BoardEditor::printOverlays);
    }

    void refresh() override {
        child<Label>("row")->set("行 " + std::to_string(cell.row));
        child<Label>("column")->set("列 " + std::to_string(cell.col));
        screen.board->choose(cell);
    }

private:
    void closed() override { screen.board->choose({}); }

    void moveOn(int rows, int cols) {
        if (checkBound(shifted(cell, rows, cols))) cell = shifted(cell, rows, cols);
        refresh();
    }

    void turnInto(PieceKind kind) {
        Piece& piece = screen.combat[cell].piece;
        if (!screen.isAtRest() || !isColour(colourOf(piece.iconIndex))) return;
        piece = pieceOf(kind == TYPE_ELEMINATE_5 ? int(kind) : kind + colourOf(piece.iconIndex));
        screen.board->match(screen.combat);
    }

    void undo() {
        if (screen.isAtRest()) screen.act([this] { return screen.combat.use(pItemTypeBack); });
    }

    void printOverlays() const {
        for (Cell each : ALL_CELLS)
            for (const Overlay& overlay : screen.combat[each].overlays())
                dlog("%d %s", keyOf(each), std::string(factsOf(overlay.value).name).c_str());
    }

    LevelScreen& screen;  // the editor never outlives the level's screen
    Cell cell{1, 1};
};

}  // namespace

void openBoardEditor(LevelScreen& screen) { openView<BoardEditor>(screen); }

}  // namespace puzzle
