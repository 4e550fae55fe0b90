// Tile maps in the TMX format, from `assets/maps`. Tiles are pictures by name: a tileset is either one picture for each
// tile or one sheet.
#include <charconv>
#include <pugixml.hpp>

#include "engine/effects.h"
#include "engine/fault.h"
#include "engine/files.h"
#include "engine/painter.h"
#include "engine/pictures.h"

namespace {
constexpr uint32_t FLIP_X = 0x80000000, FLIP_Y = 0x40000000, TILE = 0x0fffffff;

struct Tile {
    std::string picture;
    Rect part{0, 0, 1, 1};  // of the picture, from its top left
};

struct TileLayer {
    std::string name;
    double opacity = 1;
    bool visible = true;
    std::vector<uint32_t> tiles;  // row by row from the top; 0 for none
};
}  // namespace

struct TileMap::State {
    Size tileSize;
    std::map<uint32_t, Tile> tiles;
    std::vector<TileLayer> layers;

    void readSet(pugi::xml_node set) {
        uint32_t first = set.attribute("firstgid").as_uint(1);
        for (auto tile : set.children("tile"))
            if (auto image = tile.child("image"))
                tiles[first + tile.attribute("id").as_uint()] = {image.attribute("source").value()};
        auto sheet = set.child("image");
        int columns = set.attribute("columns").as_int(), count = set.attribute("tilecount").as_int();
        if (!sheet || columns <= 0) return;
        double w = 1. / columns, h = 1. / std::max(1, (count + columns - 1) / columns);
        for (int i = 0; i < count; ++i)
            tiles[first + uint32_t(i)] = {sheet.attribute("source").value(), {i % columns * w, i / columns * h, w, h}};
    }

    // Gives false for a layer that hasn't as many tiles as the map.
    bool readLayer(pugi::xml_node node, size_t count) {
        TileLayer layer{node.attribute("name").value(), node.attribute("opacity").as_double(1),
                        node.attribute("visible").as_bool(true)};
        std::string_view text = node.child("data").text().get();
        for (size_t at = text.find_first_of("0123456789"); at != text.npos; at = text.find_first_of("0123456789", at)) {
            uint32_t tile = 0;
            at = size_t(std::from_chars(text.data() + at, text.data() + text.size(), tile).ptr - text.data());
            layer.tiles.push_back(tile);
        }
        bool whole =
            node.child("data").attribute("encoding").value() == std::string_view("csv") && layer.tiles.size() == count;
        if (whole) layers.push_back(std::move(layer));
        return whole;
    }
};

TileMap::TileMap(const std::string& file) : state(std::make_shared<State>()) {
    if (file.empty()) return;
    pugi::xml_document document;
    auto content = readFile(assetPath("maps/" + file));
    auto result = document.load_string(content ? content->c_str() : "");
    auto map = document.child("map");
    if (!map) {
        reportFault(file, content ? result.description() : "there is no such map");
        add(make<Sprite>(file));  // shows the stand-in for pictures
        return;
    }
    columns = std::clamp(map.attribute("width").as_int(), 0, 1000);
    rows = std::clamp(map.attribute("height").as_int(), 0, 1000);
    state->tileSize = {map.attribute("tilewidth").as_double(), map.attribute("tileheight").as_double()};
    size = {columns * state->tileSize.w, rows * state->tileSize.h};
    for (auto set : map.children("tileset")) state->readSet(set);
    for (auto layer : map.children("layer"))
        if (!state->readLayer(layer, size_t(columns) * size_t(rows)))
            reportFault(file, std::string("layer \"") + layer.attribute("name").value() + "\" is no whole CSV layer");
}

void TileMap::draw(Painter& painter) {
    Size each = state->tileSize;
    for (auto& layer : state->layers) {
        if (!layer.visible) continue;
        for (size_t i = 0; i < layer.tiles.size(); ++i) {
            auto found = state->tiles.find(layer.tiles[i] & TILE);
            if (found == state->tiles.end()) continue;
            auto& [picture, part] = found->second;
            double stretch = each.w / (pictureSize(picture).w * part.w);
            Region region = pictureRegion(picture, painter.pixelsPerPoint(stretch), painter.now.grey);
            region.x += int(std::lround(part.x * region.w));
            region.y += int(std::lround(part.y * region.h));
            region.w = int(std::lround(part.w * region.w));
            region.h = int(std::lround(part.h * region.h));
            auto column = double(i % size_t(columns)), row = double(i / size_t(columns));
            painter.picture(region, {column * each.w, size.h - (row + 1) * each.h, each.w, each.h},
                            layer.tiles[i] & FLIP_X, layer.tiles[i] & FLIP_Y,
                            {255, 255, 255, uint8_t(std::lround(layer.opacity * 255))});
        }
    }
}
