// Builds layouts from their files. `assets/layouts/README.md` describes the elements.
#include "engine/layout.h"

#include <filesystem>

#include "engine/director.h"
#include "engine/effects.h"
#include "engine/fault.h"
#include "engine/figure.h"
#include "engine/files.h"
#include "engine/label.h"
#include "engine/markup.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "engine/timeline.h"
#include "engine/widgets.h"

namespace {

constexpr Vec2 MIDDLE{.5, .5};
constexpr int MAX_DEPTH = 8;  // of layouts inside layouts
const Colour INK{0x2a, 0x23, 0x20}, PAPER{0xef, 0xe3, 0xc4};

// One element on its way to a node.
struct Element : Attributes {
    Element(const Markup& markup, pugi::xml_node element, int number, Layout& layout, Size within)
        : Attributes(markup, element, number), layout(layout), within(within) {}

    Size sized(double w, double h) { return size("size", within, {w, h}); }
    Layout& layout;
    const Size within;           // what stands around it
    bool childrenBuilt = false;  // by the element's own function
};

void addChildren(Layout& layout, const Markup& markup, pugi::xml_node from, Node& to, int repeat);

Align alignOf(Element& e, Align otherwise) {
    return e.choice<Align>("align", {{"left", Align::Left}, {"centre", Align::Centre}, {"right", Align::Right}}, otherwise);
}

void dress(Element& e, Label& label) {
    label.fontSize = e.number("font", label.fontSize);
    label.colour = e.colour("colour", label.colour);
    label.edge = e.colour("edge", label.edge);
    label.edgeWidth = e.number("outline", e.has("edge") ? 1.2 : label.edgeWidth);
}

// ---- Text

NodePtr label(Element& e) {
    auto node = make<Label>("", 10, INK);
    dress(e, *node);
    node->align = alignOf(e, Align::Centre);
    node->wrap = e.flag("wrap");
    node->rich = e.flag("rich");
    node->box = e.size("size", e.within, {});
    node->anchor = {node->align == Align::Left ? 0. : node->align == Align::Right ? 1. : .5, .5};
    node->set(e.text("text"));
    return node;
}

NodePtr number(Element& e) { return make<PictureNumber>("numbers." + e.text("style", "plain"), e.text("text")); }

NodePtr field(Element& e) {
    auto node = make<TextField>(e.sized(180, 22), e.text("hint"), int(e.number("max")));
    node->masked = e.flag("masked");
    node->fontSize = e.number("font", 10);
    node->colour = e.colour("colour", INK);
    return node;
}

// ---- Pictures

// "picture" names a picture, "glyph" a glyph in white, which the tint colours.
std::string pictureOf(Element& e) {
    const std::string glyph = e.text("glyph");
    return glyph.empty() ? e.text("picture") : "glyph:" + glyph;
}

NodePtr sprite(Element& e) {
    auto node = make<Sprite>(pictureOf(e));
    if (e.has("size")) node->fit(e.sized(0, 0));
    node->flipX = e.flag("flip");
    node->tint = e.colour("colour", WHITE);
    return node;
}

NodePtr plate(Element& e) {
    auto node = make<Plate>(pictureOf(e), int(e.number("quality")), e.sized(34, 34));
    node->setCount(e.text("count"));
    return node;
}

NodePtr fill(Element& e) {
    return make<Fill>(e.colour("colour", {0, 0, 0, 160}), e.sized(e.within.w, e.within.h));
}

NodePtr figure(Element& e) { return make<Figure>(e.text("file", "Card001")); }
NodePtr particles(Element& e) { return make<Particles>(e.text("file")); }
NodePtr tileMap(Element& e) { return make<TileMap>(e.text("file")); }
NodePtr landscape(Element& e) { return make<Landscape>(e.text("file"), e.sized(320, 240)); }

// ---- Parts of the theme

void addWords(Element& e, Panel& panel, double font) {
    if (!e.has("text")) return;
    auto words = panel.add(make<Label>("", font, panelLettering(panel.style)));
    dress(e, *words);
    words->box = {panel.size.w - 8, panel.size.h};
    words->set(e.text("text"));
    words->name = "text";
    at(words, {panel.size.w / 2, panel.size.h / 2});
}

std::shared_ptr<Panel> panelOf(Element& e, const std::string& style, Size usual, double font = 10) {
    auto panel = make<Panel>(style, e.sized(usual.w, usual.h));
    if (!panelExists(style)) e.fault("no style \"" + style + "\"");
    addWords(e, *panel, font);
    return panel;
}

NodePtr panel(Element& e) { return panelOf(e, e.text("style", "card"), {100, 40}); }
NodePtr card(Element& e) { return panelOf(e, "card", {63, 63}); }
NodePtr row(Element& e) { return panelOf(e, "row", {e.within.w - 10, 31}); }
NodePtr toast(Element& e) { return panelOf(e, "toast", {200, 22}, 11); }
NodePtr ribbon(Element& e) { return panelOf(e, "ribbon", {130, 22}, 14); }
NodePtr point(Element& e) { return panelOf(e, "point", {9, 9}); }

// ---- Buttons

// "SMGui20_06", "SMGui20_06, no" for a silent one, "SMGui20_06, coin.ogg" for a sound of its own.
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

// A red point in the corner, which the screen shows when there is news.
void addPoint(Node& node, const std::string& name) {
    if (name.empty()) return;
    auto point = at(make<Panel>("point", Size{9, 9}), {node.size.w - 4, node.size.h - 4});
    point->name = name;
    point->visible = false;
    node.add(point, 1);
}

void addIcon(Element& e, Button& button, const std::string& style) {
    const bool above = style == "cell";
    const std::string picture = pictureOf(e);
    if (picture.empty()) return;
    const Size size = button.size;
    const bool alone = !e.has("text");
    const double side = e.number("icon", alone ? size.h * .8 : above ? size.h * .54 : size.h * .66);
    auto icon = make<Sprite>(picture);
    icon->name = "icon";
    icon->fit({side, side});
    if (e.has("glyph")) icon->tint = e.colour("colour", panelLettering(style));
    if (alone) {
        button.add(at(icon, {size.w / 2, size.h / 2}));
    } else if (above) {
        button.add(at(icon, {size.w / 2, size.h * .62}));
        button.label()->position = {size.w / 2, size.h * .18};
    } else {
        const double words = std::min(textWidth(button.text(), button.label()->fontSize), size.w - side - 6);
        const double left = (size.w - side - 3 - words) / 2;
        button.add(at(icon, {left + side / 2, size.h / 2}));
        button.label()->position = {left + side + 3 + words / 2, size.h / 2};
        button.label()->box = {words + 1, size.h};
    }
}

std::shared_ptr<Button> buttonOf(Element& e, const std::string& style, Size size, double font) {
    auto button = make<Button>(style, e.text("text"), size);
    if (!style.empty() && !panelExists(style)) e.fault("no style \"" + style + "\"");
    bindTap(*button, e.text("tap"));
    button->enabled = e.flag("enabled", true);
    button->selected = e.flag("selected");
    button->priority = int(e.number("priority"));
    if (e.has("text")) {
        auto words = button->label();
        words->fontSize = font;
        dress(e, *words);
    }
    return button;
}

NodePtr button(Element& e) {
    const std::string kind = e.text("style", "red");
    const bool plain = kind == "none", known = panelExists("button." + kind);
    const std::string style = plain ? "" : known ? "button." + kind : kind;
    const Size size = e.sized(68, 24);
    auto button = buttonOf(e, style, size, std::min(12., size.h * .5));
    addIcon(e, *button, style);
    if (e.has("caption")) {  // stands below a round button
        auto words = make<Label>(e.text("caption"), 8.5, PAPER);
        words->edgeWidth = 1.2;
        button->add(at(words, {size.w / 2, -6}));
    }
    addPoint(*button, e.text("point"));
    return button;
}

NodePtr tab(Element& e) {
    auto tab = buttonOf(e, "tab", e.sized(52, 18), 10.5);
    addPoint(*tab, e.text("point"));
    return tab;
}

// A row of tabs with the tags 1, 2, 3 …; each is called NAME1, NAME2 …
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
        auto tab = make<Button>("tab", words[i], Size{width, group->size.h});
        tab->label()->fontSize = e.number("font", 10.5);
        tab->tag = int(i) + 1;
        tab->name = e.text("name", "tab") + std::to_string(tab->tag);
        tab->selected = tab->tag == selected;
        bindTap(*tab, e.text("tap"));
        group->add(at(tab, {double(i) * (width + gap), 0}, {0, 0}));
    }
    return group;
}

// ---- Windows: the dark frame, its paper, the ribbon with the title and the cross that closes it.

void addTitle(Element& e, Panel& window) {
    const double width = std::max(window.size.w * .44, textWidth(e.text("title"), 14) + 44);
    auto ribbon = at(make<Panel>("ribbon", Size{width, 22}), {window.size.w / 2, window.size.h - 2});
    auto words = make<Label>(e.text("title"), 14, panelLettering("ribbon"));
    words->name = "title";
    ribbon->add(at(words, {width / 2, 11}));
    window.add(ribbon, 1);
}

void addClose(Element& e, Panel& window) {
    auto close = make<Button>("close", "", Size{23, 23});
    close->name = "close";
    bindTap(*close, e.text("close"));
    window.add(at(close, {window.size.w - 6, window.size.h - 5}), 2);
}

NodePtr window(Element& e) {
    auto panel = make<Panel>(e.text("style", "window"), e.sized(296, 210));
    if (e.flag("paper", true)) {
        const double top = e.has("title") ? 22 : 6;
        panel->add(at(make<Panel>("paper", Size{panel->size.w - 12, panel->size.h - 6 - top}), {6, 6}, {0, 0}));
    }
    if (e.has("title")) addTitle(e, *panel);
    if (e.has("close")) addClose(e, *panel);
    return panel;
}

// ---- What shows a part or an amount

NodePtr bar(Element& e) {
    auto node = make<Progress>("bar." + e.text("style", "jade"), e.sized(100, 8),
                               e.flag("upward") ? Progress::Upward : Progress::Bar);
    node->part = e.number("part");
    return node;
}

NodePtr ring(Element& e) {
    auto node = make<Progress>("ring." + e.text("style", "gold"), e.sized(40, 40), Progress::Ring);
    node->part = e.number("part");
    return node;
}

NodePtr scroll(Element& e) {
    const Size size = e.sized(e.within.w, e.within.h);
    const Size content = e.size("content", size, size);
    auto view = make<ScrollView>(size, content.h > size.h || content.w <= size.w, content.w > size.w);
    view->priority = int(e.number("priority"));
    view->setContentSize(content);
    view->content()->size = content;
    addChildren(e.layout, e.markup, e.element, *view->content(), e.repeat);
    e.childrenBuilt = true;
    return view;
}

// `row` names the template of a row. The screen gives the count and fills the rows.
NodePtr table(Element& e) {
    auto view = make<TableView>(e.sized(e.within.w, e.within.h));
    view->priority = int(e.number("priority"));
    view->columns = std::max(1, int(e.number("columns", 1)));
    const std::string part = e.text("row"), file = e.layout.file;
    if (part.empty()) return view;
    auto found = e.markup.root().find_child([&](auto node) {
        return std::string_view(node.name()) == "template" && part == node.attribute("name").value();
    });
    if (!found) e.fault("no template " + part);
    Attributes row(e.markup, found);
    const Size size = row.size("size", view->size, {view->size.w / view->columns, 40});
    view->rowSize = [size](int) { return size; };
    view->row = [file, part](int, NodePtr old) { return old ? old : loadLayout(file, part); };
    return view;
}

// Each <page> inside is one page.
NodePtr pages(Element& e) {
    auto view = make<PageView>(e.sized(e.within.w, e.within.h));
    view->priority = int(e.number("priority"));
    for (auto child : e.element.children("page")) {
        auto page = make<Node>();
        page->size = view->size;
        page->name = child.attribute("name").value();
        addChildren(e.layout, e.markup, child, *page, e.repeat);
        view->addPage(page);
    }
    e.childrenBuilt = true;
    return view;
}

NodePtr clip(Element& e) { return make<Clip>(e.sized(e.within.w, e.within.h)); }

NodePtr plain(Element& e) {
    auto node = make<Node>();
    node->size = e.sized(0, 0);
    return node;
}

// Another layout, or a template of one.
NodePtr use(Element& e) {
    static int depth = 0;
    const std::string name = e.text("layout", e.layout.file), part = e.text("part");
    if (depth == MAX_DEPTH) {
        e.fault("layout " + name + " holds itself");
        return make<Node>();
    }
    ++depth;
    auto layout = loadLayout(name, part);
    --depth;
    return layout;
}

// ---- All elements. What stands loosely in its parent begins at the lower left; the rest is placed by its middle.
struct Kind {
    NodePtr (*build)(Element&);
    Vec2 anchor = MIDDLE;
};

const std::map<std::string_view, Kind> KINDS = {
    {"node", {plain, {0, 0}}}, {"use", {use, {0, 0}}},
    {"window", {window}},      {"ribbon", {ribbon}},       {"panel", {panel}},     {"card", {card}},
    {"row", {row}},            {"toast", {toast}},         {"point", {point}},     {"fill", {fill}},
    {"button", {button}},      {"tab", {tab}},             {"tabs", {tabs}},       {"field", {field}},
    {"label", {label}},        {"number", {number}},       {"sprite", {sprite}},   {"plate", {plate}},
    {"bar", {bar}},            {"ring", {ring}},           {"clip", {clip}},       {"scroll", {scroll}},
    {"table", {table}},        {"pages", {pages}},         {"figure", {figure}},   {"particles", {particles}},
    {"tilemap", {tileMap}},    {"landscape", {landscape}},
};

const std::map<std::string, Blend> BLENDS = {{"normal", Blend::Normal}, {"add", Blend::Add}, {"multiply", Blend::Multiply}};

void addNode(Element& e, Node& parent, Vec2 offset) {
    auto kind = KINDS.find(e.element.name());
    if (kind == KINDS.end()) return e.fault("no element <" + std::string(e.element.name()) + ">");
    auto node = kind->second.build(e);
    const bool loose = kind->second.anchor == Vec2{};
    const Vec2 usual = loose ? Vec2{} : Vec2{e.within.w / 2, e.within.h / 2};
    if (node->name.empty() || e.has("name")) node->name = e.text("name", node->name);
    node->tag = int(e.number("tag", e.repeat));
    node->position = e.place("at", e.within, e.repeat ? Vec2{} : usual) + offset;
    const bool lined = std::string_view(e.element.name()) == "label";  // a label's anchor follows its alignment
    node->anchor = e.pair("anchor", lined ? node->anchor : kind->second.anchor);
    node->scale = e.pair("scale", node->scale);
    node->rotation = e.number("rotation");
    node->visible = e.flag("visible", true);
    node->opacity = e.number("opacity", 1);
    node->tint = e.colour("tint", node->tint);
    node->grey = e.flag("grey");
    node->blend = e.choice("blend", BLENDS, Blend::Normal);
    if (e.flag("modal", kind->second.build == window)) node->blockTouches();
    parent.add(node, int(e.number("z")));
    if (!e.childrenBuilt) addChildren(e.layout, e.markup, e.element, *node, e.repeat);
    e.finish();
}

// Its children once for each turn, beside and below each other; "{n}" in their attributes is the turn, from 1.
void addRepeated(Layout& layout, const Markup& markup, pugi::xml_node element, Node& to) {
    Attributes own(markup, element);
    const int times = int(own.number("times")), columns = std::max(1, int(own.number("columns", times)));
    const Vec2 start = own.place("at", to.size, {}), step = own.pair("step", {});
    own.finish();
    for (int i = 0; i < times; ++i) {
        for (auto child : element.children()) {
            Element e(markup, child, i + 1, layout, to.size);
            addNode(e, to, start + Vec2{step.x * (i % columns), step.y * (i / columns)});
        }
    }
}

void addChildren(Layout& layout, const Markup& markup, pugi::xml_node from, Node& to, int repeat) {
    for (auto child : from.children()) {
        const std::string_view name = child.name();
        if (name == "timeline" || name == "template") {
            if (from != markup.root() && std::string_view(from.name()) != "template") markup.fault(child, "<" + std::string(name) + "> belongs directly into <layer>");
        } else if (name == "repeat") {
            addRepeated(layout, markup, child, to);
        } else {
            Element e(markup, child, repeat, layout, to.size);
            addNode(e, to, {});
        }
    }
}

void addStandIn(Layout& layout) {
    layout.add(at(make<Panel>("toast", Size{240, 24}), {160, 240}));
    layout.add(at(make<Label>(layout.file, 10, PAPER), {160, 240}));
}

std::shared_ptr<const Markup> markupOf(const std::string& name) {
    static std::map<std::string, std::shared_ptr<const Markup>> files;  // rows are built from theirs again and again
    auto& file = files[name];
    if (!file) file = Markup::read("layouts/" + name + ".xml");
    return file;
}

}  // namespace

void Layout::read(const Markup& markup, const std::string& part) {
    auto top = markup.root();
    if (!part.empty()) {
        top = top.find_child([&](auto node) {
            return std::string_view(node.name()) == "template" && part == node.attribute("name").value();
        });
    }
    if (!top) {
        reportFault(file, part.empty() ? "holds no layer" : "no template " + part);
        return addStandIn(*this);
    }
    Attributes own(markup, top);
    size = own.size("size", director().DESIGN, part.empty() ? director().DESIGN : Size{300, 40});
    name = own.text("name", name);
    if (own.flag("modal")) blockTouches();
    own.finish();
    addChildren(*this, markup, top, *this, 0);
    for (auto element : top.children("timeline")) {
        auto timeline = Timeline::read(markup, element, *this);
        timelines[timeline->name] = timeline;
        if (timeline->automatic) onEnter.push_back([this, name = timeline->name] { play(name); });
    }
    removeMasksLater();
}

std::shared_ptr<Layout> loadLayout(const std::string& name, const std::string& part) {
    auto layout = make<Layout>();
    layout->file = name;
    if (auto markup = markupOf(name)) {
        layout->read(*markup, part);
    } else {
        reportFault("layouts/" + name + ".xml", "missing");
        addStandIn(*layout);
    }
    return layout;
}

std::shared_ptr<Layout> layoutFromText(const std::string& name, const std::string& xml) {
    auto layout = make<Layout>();
    layout->file = name;
    layout->read(Markup(name, xml), "");
    return layout;
}

std::vector<std::string> layoutNames() {
    std::vector<std::string> names;
    std::error_code none;
    for (auto& file : std::filesystem::directory_iterator(assetPath("layouts"), none))
        if (file.path().extension() == ".xml") names.push_back(file.path().stem().string());
    std::ranges::sort(names);
    return names;
}
