// Draws layouts or pictures into contact sheets, and prints every fault in them.
// Usage: build/gallery [LAYOUT…] [--pictures [WORD]] [--out DIR]
// Without names it draws all layouts. A single layout gets a sheet of its own size. --pictures draws the pictures
// instead, or only those with WORD in their names.
#include <cstdlib>
#include <filesystem>

#include "engine/director.h"
#include "engine/fault.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/painter.h"
#include "engine/picture_check.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/widgets.h"

namespace {

// A sheet of cells, each `cell` points large and shown at `scale` pixels a point.
struct Sheet {
    int columns, rows;
    Size cell;
    double scale;
    std::shared_ptr<Node> scene = make<Node>();
    int used = 0;
    std::vector<NodePtr> checked;

    Sheet(int columns, int rows, Size cell, double scale) : columns(columns), rows(rows), cell(cell), scale(scale) {
        scene->size = Director::DESIGN;
        // Gives the engine a window of the sheet's size. The engine would stretch a layout to it, so `add` scales each
        // one back.
        director().frameSize = {columns * cell.w * scale, rows * cell.h * scale};
        scene->add(make<Fill>(colourOf("night"), Director::DESIGN));
    }
    bool full() const { return used == columns * rows; }

    void add(const NodePtr& node) {
        const Vec2 view = director().viewScale();
        auto place = make<Clip>(cell);
        place->scale = {scale / view.x, scale / view.y};
        place->position = {used % columns * cell.w * place->scale.x,
                           (rows - 1 - used / columns) * cell.h * place->scale.y};
        place->add(node);
        scene->add(place);
        ++used;
    }

    bool save(const std::string& file) {
        Screen::close();
        director().run(scene);
        // Runs the layouts for two seconds, until the animations that start by themselves have ended.
        for (int i = 0; i < 60; ++i) director().frame(1. / 30);
        for (auto& layout : checked)
            for (auto& flaw : pictureFlaws(*layout)) std::printf("%s\n", flaw.c_str());
        if (!Screen::open(false, director().frameSize) || !Screen::capture(file)) return false;
        std::printf("%s\n", file.c_str());
        return true;
    }
};

// Fills the layout's lists, which are empty without the game, with a few rows of their template.
void fillTables(Node& node) {
    if (auto table = dynamic_cast<TableView*>(&node); table && !table->count && table->row) {
        table->count = [] { return 12; };
        table->reload();
    }
    for (auto& child : node.children()) fillTables(*child);
}

int drawLayouts(std::vector<std::string> names, const std::string& folder) {
    if (names.empty()) names = layoutNames();
    const bool alone = names.size() == 1;
    std::optional<Sheet> sheet;
    int sheets = 0;
    for (auto& name : names) {
        if (!sheet) sheet.emplace(alone ? 1 : 3, alone ? 1 : 2, Director::DESIGN, alone ? 2 : 1.5);
        auto layout = loadLayout(name);
        fillTables(*layout);
        if (!alone) layout->add(at(make<Label>(name, 9, colourOf("sun")), {2, 474}, {0, .5}), 1000)->fleeting = true;
        sheet->checked.push_back(layout);
        sheet->add(layout);
        if (!sheet->full() && &name != &names.back()) continue;
        const std::string file = folder + "/" + (alone ? name : "layouts" + std::to_string(++sheets)) + ".png";
        if (!sheet->save(file)) return 1;
        sheet.reset();
    }
    return 0;
}

int drawPictures(const std::string& word, const std::string& folder) {
    std::optional<Sheet> sheet;
    int sheets = 0;
    std::vector<std::string> names;
    for (auto& name : pictureNames())
        if (name.find(word) != std::string::npos) names.push_back(name);
    for (auto& name : names) {
        if (!sheet) sheet.emplace(14, 14, Size{56, 56}, 2);
        auto cell = make<Node>();
        cell->add(make<Fill>(colourOf(sheet->used / 14 % 2 ? "paper" : "#3a302a"), Size{56, 56}));
        auto picture = at(make<Sprite>(name), {28, 32});
        picture->fit({std::min(picture->size.w, 52.), std::min(picture->size.h, 36.)});
        cell->add(picture);
        auto words = at(
            make<Label>(name.substr(0, name.rfind('.')), 6, colourOf(sheet->used / 14 % 2 ? "ink" : "paper")), {28, 7});
        words->box = {54, 0};
        cell->add(words);
        sheet->add(cell);
        if (!sheet->full() && &name != &names.back()) continue;
        if (!sheet->save(folder + "/pictures" + std::to_string(++sheets) + ".png")) return 1;
        sheet.reset();
    }
    return 0;
}

}  // namespace

int main(int count, char** words) {
    std::string folder = ".", pictureWord;
    bool pictures = false;
    std::vector<std::string> names;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "--out" && i + 1 < count) folder = words[++i];
        else if (word == "--pictures") pictures = true;
        else if (pictures) pictureWord = word;
        else names.push_back(word);
    }
    std::error_code toldWhenSaving;
    std::filesystem::create_directories(folder, toldWhenSaving);
    faultSink = [](const std::string& line) { std::printf("%s\n", line.c_str()); };
    const int status = pictures ? drawPictures(pictureWord, folder) : drawLayouts(names, folder);
    Screen::close();
    return status;
}
