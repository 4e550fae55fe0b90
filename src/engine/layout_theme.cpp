// Builds the theme's parts of layouts: windows, buttons, tabs, plates, bars. `assets/layouts/README.md` describes them.
#include "engine/layout_element.h"
#include "engine/sprite.h"
#include "engine/widgets.h"

std::string Element::picture() {
    const std::string glyph = text("glyph");
    return glyph.empty() ? text("picture") : "glyph:" + glyph;
}

Align Element::align(Align otherwise) {
    return choice<Align>("align", {{"left", Align::Left}, {"centre", Align::Centre}, {"right", Align::Right}},
                         otherwise);
}

double Element::font(double otherwise) {
    static const std::map<std::string, double> SIZES = {
        {"small", SMALL_FONT}, {"text", TEXT_FONT}, {"main", MAIN_FONT}};
    const auto named = SIZES.find(text("font"));
    return named != SIZES.end() ? named->second : number("font", otherwise);
}

void Element::dress(Label& label) {
    label.fontSize = font(label.fontSize);
    label.colour = colour("colour", label.colour);
    label.edge = colour("edge", label.edge);
    label.edgeWidth = number("outline", has("edge") ? 1.2 : label.edgeWidth);
}

namespace {

// ---- Panels with text

constexpr double RIBBON_FACE = .56;  // the height of the ribbon's middle part, whose ends hang lower

void addWords(Element& e, Node& to, Colour colour, double font) {
    if (!e.has("text")) return;
    auto words = to.add(make<Label>("", font, colour));
    e.dress(*words);
    words->box = {to.size.w - std::min(8., to.size.h / 4), to.size.h};
    words->set(e.text("text"));
    words->name = "text";
    at(words, {to.size.w / 2, to.size.h / 2});
}

std::shared_ptr<Panel> panelOf(Element& e, const std::string& style, Size usual, double font = TEXT_FONT) {
    auto panel = make<Panel>(style, e.sized(usual.w, usual.h));
    if (!panelExists(style)) e.fault("no style \"" + style + "\"");
    addWords(e, *panel, panelLettering(style), font);
    return panel;
}

NodePtr panel(Element& e) { return panelOf(e, e.text("style", "card"), {100, 40}); }
NodePtr card(Element& e) { return panelOf(e, "card", {63, 63}); }
NodePtr row(Element& e) { return panelOf(e, "row", {e.within.w - 10, 31}); }
NodePtr toast(Element& e) { return panelOf(e, "toast", {200, 22}); }
NodePtr ribbon(Element& e) {
    auto ribbon = panelOf(e, "ribbon", {130, 22}, 14);
    if (auto words = ribbon->find("text")) words->position.y = ribbon->size.h * RIBBON_FACE;
    return ribbon;
}
NodePtr point(Element& e) { return panelOf(e, "point", {9, 9}); }
NodePtr badge(Element& e) { return panelOf(e, "badge", {12, 12}, SMALL_FONT); }

// ---- Buttons

// Reads the `tap` attribute: a handler's name, optionally with a sound. "SMGui20_06, no" is silent, and "SMGui20_06,
// coin" has its own sound.
void bindTap(Button& button, const std::string& binding) {
    const size_t comma = binding.find(',');
    auto trimmed = [](std::string word) { return word.erase(0, word.find_first_not_of(' ')); };
    button.handler = trimmed(binding.substr(0, comma));
    if (comma == std::string::npos) return;
    std::string sound = trimmed(binding.substr(comma + 1));
    std::string lower = sound;
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return char(tolower(c)); });
    if (lower == "no") button.sound.clear();
    else if (!sound.empty()) button.sound = sound;
}

// Adds a hidden red point to a node's corner. The screen shows the point when there is news.
void addPoint(Node& node, const std::string& name) {
    if (name.empty()) return;
    auto point = at(make<Panel>("point", Size{9, 9}), {node.size.w - 4, node.size.h - 4});
    point->name = name;
    point->visible = false;
    node.add(point, 1);
}

// Adds a button's icon. It is in the middle of a button without text, above the text of a button with the style "cell",
// and on the left of the text of all others.
void addIcon(Element& e, Button& button) {
    const std::string picture = e.picture();
    if (picture.empty()) return;
    const Size size = button.size;
    const bool alone = !e.has("text"), above = button.style == "cell";
    // The corners of a square glyph must stay inside a round button.
    const bool onDisc = e.has("glyph") && (button.style == "round" || button.style.starts_with("disc"));
    const double side = e.number("icon", size.h * (above && !alone ? .52 : alone && !onDisc ? .8 : .66));
    auto icon = make<Sprite>(picture);
    icon->name = "icon";
    icon->fit({side, side});
    if (e.has("glyph")) icon->tint = e.colour("colour", panelLettering(button.style));
    if (alone) {
        button.add(at(icon, {size.w / 2, size.h / 2}));
    } else if (above) {
        button.add(at(icon, {size.w / 2, size.h * .65}));
        button.label()->position = {size.w / 2, size.h * .22};
    } else {
        button.label()->box = {size.w - side - 9, size.h};
        button.add(icon);
        button.onText = [&button, &icon = *icon, side] {
            auto words = button.label();
            const double left = (button.size.w - side - 3 - words->measure().w) / 2, middle = button.size.h / 2;
            icon.position = {left + side / 2, middle};
            at(words, {left + side + 3, middle}, {0, .5});
        };
        button.onText();
    }
}

// Adds a price below the button's text. The price may begin with the picture of a currency.
void addPrice(Element& e, Button& button) {
    if (!e.has("price")) return;
    auto words = button.label(), price = make<Label>("", SMALL_FONT, words->colour);
    price->name = "price";
    price->rich = true;
    price->box = {button.size.w - 8, 0};
    price->set(e.text("price"));
    button.add(at(price, {button.size.w / 2, button.size.h * .28}));
    words->position.y = button.size.h * .68;
    words->box.h = button.size.h * .5;
}

// Adds a caption below a round button, on a small plate. An outline would make such small characters hard to read.
void addCaption(Element& e, Button& button) {
    if (!e.has("caption")) return;
    const Vec2 place{button.size.w / 2, -4};
    auto words = make<Label>(e.text("caption"), SMALL_FONT, panelLettering("nameplate"));
    words->name = "caption";
    button.add(at(make<Panel>("nameplate", Size{words->size.w + 7, 11.5}), place));
    button.add(at(words, place));
}

NodePtr button(Element& e) {
    const std::string kind = e.text("style", "red"), coloured = "button." + kind;
    const std::string style = kind == "none" ? "" : panelExists(coloured) ? coloured : kind;
    if (!style.empty() && !panelExists(style)) e.fault("no style \"" + style + "\"");
    const Size size = e.sized(68, 24);
    auto button = make<Button>(style, e.text("text"), size);
    bindTap(*button, e.text("tap"));
    button->enabled = e.flag("enabled", true);
    button->selected = e.flag("selected");
    button->priority = int(e.number("priority"));
    if (e.has("text")) {
        auto words = button->label();
        words->fontSize = size.h < (e.has("price") ? 27 : 20) ? SMALL_FONT : TEXT_FONT;
        e.dress(*words);
    }
    addIcon(e, *button);
    addPrice(e, *button);
    addCaption(e, *button);
    addPoint(*button, e.text("point"));
    return button;
}

NodePtr check(Element& e) {
    const std::string style = e.text("style", "check");
    auto box = make<CheckBox>(style, e.text("text"), e.font(TEXT_FONT));
    box->label()->colour = e.colour("colour", INK);
    box->selected = e.flag("selected");
    bindTap(*box, e.text("tap"));
    return box;
}

// Shows how much the player has of a currency, beside the currency's picture. If the element has a handler, also shows
// a plus sign, because tapping it lets the player buy more.
NodePtr purse(Element& e) {
    auto purse = make<Button>("purse", e.text("text"), e.sized(93, 14));
    const Size size = purse->size;
    const bool buys = e.has("tap");
    bindTap(*purse, e.text("tap"));
    auto icon = make<Sprite>(e.picture());
    icon->fit({size.h, size.h});
    purse->add(at(icon, {size.h * .6, size.h / 2}));
    if (buys) purse->add(at(make<Panel>("plus", Size{size.h * .82, size.h * .82}), {size.w - size.h / 2, size.h / 2}));
    auto words = purse->label();
    words->fontSize = e.font(TEXT_FONT);
    words->box = {size.w - size.h * (buys ? 2.3 : 1.5), size.h};
    words->position.x = size.h * 1.2 + words->box.w / 2;
    return purse;
}

std::shared_ptr<Button> tabOf(Element& e, const std::string& text, Size size) {
    auto tab = make<Button>("tab", text, size);
    tab->label()->fontSize = e.font(TEXT_FONT);
    bindTap(*tab, e.text("tap"));
    return tab;
}

NodePtr tab(Element& e) {
    auto tab = tabOf(e, e.text("text"), e.sized(52, 18));
    tab->selected = e.flag("selected");
    addPoint(*tab, e.text("point"));
    return tab;
}

// Builds a row of tabs with the tags 1, 2, 3 and so on. The tabs are called NAME1, NAME2 and so on, and their red
// points NAME1_point and so on.
NodePtr tabs(Element& e) {
    auto group = make<Node>();
    group->size = e.sized(e.within.w - 16, 18);
    std::vector<std::string> words;
    for (std::string rest = e.text("text"); !rest.empty();) {
        const size_t comma = rest.find(',');
        words.push_back(rest.substr(0, comma));
        rest = comma == std::string::npos ? "" : rest.substr(comma + 1);
    }
    const double gap = 3, width = (group->size.w + gap) / double(std::max<size_t>(words.size(), 1)) - gap;
    const int selected = int(e.number("selected", 1));
    for (size_t i = 0; i < words.size(); ++i) {
        auto tab = tabOf(e, words[i], Size{width, group->size.h});
        tab->tag = int(i) + 1;
        tab->name = e.text("name", "tab") + std::to_string(tab->tag);
        tab->selected = tab->tag == selected;
        addPoint(*tab, tab->name + "_point");
        group->add(at(tab, {double(i) * (width + gap), 0}, {0, 0}));
    }
    return group;
}

// ---- Windows: a dark frame, the paper, a ribbon with the title and a close button

void addTitle(Element& e, Panel& window) {
    const double width = std::max(window.size.w * .44, textWidth(e.text("title"), 14) + 44);
    auto ribbon = at(make<Panel>("ribbon", Size{width, 22}), {window.size.w / 2, window.size.h - 2});
    auto words = make<Label>(e.text("title"), 14, panelLettering("ribbon"));
    words->name = "title";
    words->box = {width - 24, 22};
    ribbon->add(at(words, {width / 2, 22 * RIBBON_FACE}));
    window.add(ribbon, 1);
}

void addClose(Element& e, Panel& window) {
    auto close = make<Button>("close", "", Size{23, 23});
    close->name = "close";
    bindTap(*close, e.text("close"));
    window.add(at(close, {window.size.w - 6, window.size.h - 5}), 2);
}

// Adds a window's background, which looks like paper. On high windows, pale hills are painted on it. If the window has
// a list, a pavilion and a boat are painted in the space that a short list leaves empty.
void addPaper(Element& e, Panel& window) {
    constexpr double TALL = 200, FRAME = 6;
    const auto list = e.element.find_node([](auto node) { return std::string_view(node.name()) == "table"; });
    const Size size{window.size.w - 2 * FRAME, window.size.h - (e.has("title") ? 28 : 12)};
    auto paper = window.add(at(make<Panel>("paper", size), {FRAME, FRAME}, {0, 0}));
    auto draw = [&](const char* ink, double foot) {
        const double height = std::min(size.h * .8, size.h - foot);
        if (height >= TALL * .8) paper->add(at(make<Panel>(ink, Size{size.w, height}), {0, foot}, {0, 0}));
    };
    draw("paper.hills", 4);
    if (!list || size.h < PAPER_WITH_SHORE) return;
    Attributes place(e.markup, list);
    const double middle = place.place("at", window.size, {}).y, height = place.size("size", window.size, {}).h;
    draw("paper.foot", std::max(middle - height / 2 - FRAME, 4.));
}

NodePtr window(Element& e) {
    auto panel = make<Window>(e.text("style", "window"), e.sized(296, 210));
    if (e.flag("paper", true)) addPaper(e, *panel);
    if (e.has("title")) addTitle(e, *panel);
    if (e.has("close")) addClose(e, *panel);
    return panel;
}

// ---- Plates for items, stars, progress bars and rings

NodePtr plate(Element& e) {
    auto node = make<Plate>(e.picture(), int(e.number("quality")), e.sized(34, 34));
    node->setCount(e.text("count"));
    node->setLevel(e.text("level"));
    node->setStars(int(e.number("stars")));
    return node;
}

NodePtr stars(Element& e) {
    const int of = int(e.number("of", 5));
    auto node = make<Stars>(int(e.number("count", of)), of);
    const Size size = e.sized(of * 11., 11);
    node->side = size.h;
    node->size = size;
    return node;
}

NodePtr bar(Element& e) {
    auto node = make<Progress>("bar." + e.text("style", "jade"), e.sized(100, 8),
                               e.flag("upward") ? Progress::Upward : Progress::Bar);
    node->part = e.number("part");
    addWords(e, *node, PAPER, std::max(node->size.h * .85, 8.));
    if (auto words = std::dynamic_pointer_cast<Label>(node->find("text"))) words->edgeWidth = 1, words->box = {};
    return node;
}

NodePtr ring(Element& e) {
    auto node = make<Progress>("ring." + e.text("style", "gold"), e.sized(40, 40), Progress::Ring);
    node->part = e.number("part");
    return node;
}

}  // namespace

const std::map<std::string_view, ElementKind>& themeParts() {
    // clang-format off
    static const std::map<std::string_view, ElementKind> PARTS = {
        {"window", {window, {.5, .5}, true}},
        {"panel", {panel}},   {"card", {card}},   {"row", {row}},     {"toast", {toast}}, {"ribbon", {ribbon}},
        {"point", {point}},   {"badge", {badge}}, {"button", {button}}, {"check", {check}}, {"purse", {purse}},
        {"tab", {tab}},       {"tabs", {tabs}},   {"plate", {plate}}, {"stars", {stars}}, {"bar", {bar}},
        {"ring", {ring}},
    };
    // clang-format on
    return PARTS;
}
