// Buttons, stars, bars, rings, clips and masks.
#include "engine/widgets.h"

#include "engine/audio.h"
#include "engine/handlers.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/press.h"
#include "engine/tap_filter.h"

// ---- Buttons

constexpr double ShowTipsNeedTouchTime = .4;  // seconds until a touch counts as a hold

Button::Button(const std::string& style, const std::string& text, Size size) : style(style) {
    this->size = size;
    anchor = {.5, .5};
    if (!text.empty()) setText(text);
    onTouch({.began = [this](const Touch&) { return began(), true; },
             .moved = [this](const Touch& touch) { pressed = enabled && hit(toLocal(touch.at)); },
             .ended = [this](const Touch&) { ended(); },
             .cancelled = [this](const Touch&) { pressed = false; }});
}

void Button::began() {
    pressed = enabled;
    heldLong = false;
    cancel(holding);
    if (!onHold) return;
    holding = after(ShowTipsNeedTouchTime, [this] {
        if (!pressed) return;
        heldLong = true;
        auto call = onHold;
        call();
    });
}

void Button::ended() {
    cancel(holding);
    if (std::exchange(pressed, false) && !heldLong) press();
}

void Button::press() {
    if (!enabled) return;
    NodeGuard guard;
    auto self = shared_from_this();
    if (!sound.empty()) playEffect(sound);
    struct Press {
        const bool before = std::exchange(isPressing, true);
        ~Press() { isPressing = before; }
    } press;
    if (auto call = onTap) call();
    else if (!handler.empty()) callHandler(handler, *this);
}

std::shared_ptr<Label> Button::label() const {
    auto label = textNode.lock();
    if (label) return label;
    label = at(make<Label>("", std::min(12.0, size.h * .6), panelLettering(style)), {size.w / 2, size.h / 2});
    label->box = {size.w * .92, size.h};
    textNode = label;
    return const_cast<Button*>(this)->add(label);
}

std::string Button::text() const {
    auto label = textNode.lock();
    return label ? label->words() : "";
}

void Button::setText(const std::string& text) {
    label()->set(text);
    if (onText) onText();
}

// Returns the panel style that the button shows now. Selected buttons have a style of their own, and all disabled
// coloured buttons are grey.
std::string Button::face() const {
    if (!enabled && style.starts_with("button.")) return "button.grey";
    const std::string now = selected && panelExists(style + ".selected") ? style + ".selected" : style;
    return pressed && panelExists(now + ".pressed") ? now + ".pressed" : now;
}

// Returns the colour in which a text of the colour `own` is shown now. Text in the usual colour of its panel changes
// with the panel. On grey buttons all text changes.
Colour Button::lettering(Colour own) const {
    const std::string now = face();
    return now != style && (now == "button.grey" || own == panelLettering(style)) ? panelLettering(now) : own;
}

void Button::draw(Painter& painter) {
    if (!style.empty()) Panel(face(), size).draw(painter);
}

void Button::drawTree(Painter& painter) {
    // How many points a pressed button sinks if its style has a pressed look; other buttons shrink.
    constexpr double LIP = 1.7;
    const Vec2 rested = scale, place = position;
    const bool coloured = !grey;
    if (pressed && face().ends_with(".pressed")) position.y -= LIP * scale.y;
    else if (pressed) scale = scale * .94;
    if (!enabled || pausedButton == this) grey = true;
    std::vector<std::pair<Label*, Colour>> own;
    if (selected || !enabled)
        for (auto& child : children())
            if (auto* words = dynamic_cast<Label*>(child.get()))
                own.emplace_back(words, std::exchange(words->colour, lettering(words->colour)));
    Node::drawTree(painter);
    for (auto [words, colour] : own) words->colour = colour;
    scale = rested;
    position = place;
    grey = !coloured;
}

CheckBox::CheckBox(const std::string& style, const std::string& text, double fontSize) : Button(style, "", {}) {
    const Size box = pictureSize(style);
    auto words = label();
    words->fontSize = fontSize;
    words->box = {};
    words->set(text);
    size = {box.w + (text.empty() ? 0 : 4 + words->measure().w), box.h};
    at(words, {box.w + 4, box.h / 2}, {0, .5});
}

void CheckBox::draw(Painter& painter) {
    Panel(selected ? style + ".selected" : style, pictureSize(style)).draw(painter);
}

Stars::Stars(int count, int of, double side) : count(count), of(of), side(side) { size = {of * side, side}; }

void Stars::draw(Painter& painter) {
    const double step = of > 1 ? std::min(side, (size.w - side) / (of - 1)) : 0,
                 left = (size.w - step * (of - 1) - side) / 2;
    for (int i = 0; i < of; ++i) {
        const std::string star = i < count ? "star" : "star.dark";
        painter.picture(pictureRegion(star, painter.pixelsPerPoint(side / pictureSize(star).w), painter.now.grey),
                        {left + i * step, (size.h - side) / 2, side, side});
    }
}

// ---- Progress bars and rings

Progress::Progress(const std::string& style, Size size, Kind kind) : style(style), kind(kind) {
    this->size = size;
    anchor = {.5, .5};
}

namespace {
// Draws a part of a ring, clockwise from the top, by cutting it out of the ring's picture.
void drawSector(Painter& painter, const std::string& style, Size size, double part) {
    double stretch = size.w / pictureSize(style).w;
    Region region = pictureRegion(style, painter.pixelsPerPoint(stretch), painter.now.grey);
    auto corner = [&](double turn) {
        // The ring is cut out by triangles. Their corners lie on the edge of the square around the ring, so they cover
        // its whole width.
        double x = std::sin(turn), y = std::cos(turn), out = .5 / std::max(std::abs(x), std::abs(y));
        return Painter::Corner{{size.w * (.5 + x * out), size.h * (.5 + y * out)}, {.5 + x * out, .5 - y * out}};
    };
    constexpr double EIGHTH = M_PI / 4;  // the corners of the square lie at multiples of this angle
    double end = part * 2 * M_PI;
    std::vector<Painter::Corner> corners;
    for (double turn = 0; turn < end; turn += EIGHTH) {
        corners.push_back({{size.w / 2, size.h / 2}, {.5, .5}});
        corners.push_back(corner(turn));
        corners.push_back(corner(std::min(turn + EIGHTH, end)));
    }
    painter.triangles(region, corners);
}
}  // namespace

void Progress::draw(Painter& painter) {
    double shown = std::clamp(part, 0.0, 1.0);
    // Bars with text get a dark background, because the text is light and may stand on the empty part.
    const std::string back = style.substr(0, style.find('.')) + (kind == Bar && find("text") ? ".dark" : ".back");
    Panel(back, size).draw(painter);
    if (shown <= 0) return;
    if (kind == Ring) return drawSector(painter, style, size, shown);
    // A bar is never shorter than it is thick, so its ends stay round.
    double thick = std::min(size.w, size.h);
    Size filled =
        kind == Bar ? Size{std::max(size.w * shown, thick), size.h} : Size{size.w, std::max(size.h * shown, thick)};
    Panel(style, filled).draw(painter);
}

// ---- Clips and masks, which hide parts of their children

Clip::Clip(Size size) { this->size = size; }

void Clip::drawTree(Painter& painter) {
    if (!visible || opacity <= 0) return;
    Paint outer = painter.enter(*this);
    painter.pushClip({0, 0, size.w, size.h});
    for (auto& child : children()) child->drawTree(painter);
    painter.popClip();
    painter.now = outer;
}

Mask::Mask(NodePtr stencil) : stencil(std::move(stencil)) {}

bool Mask::showsAt(Vec2 local) const {
    return !stencil || stencil->hit(stencil->toParent().inverse().apply(local)) != inverted;
}

void Mask::tick(double seconds) {
    if (stencil && !stencil->parent()) stencil->advance(seconds);
}

void Mask::drawTree(Painter& painter) {
    if (!stencil) return Node::drawTree(painter);
    if (!visible || opacity <= 0) return;
    Paint outer = painter.enter(*this);
    painter.beginLayer();
    for (auto& child : children()) child->drawTree(painter);

    painter.now.tint = WHITE;  // the mask's colours apply to its content, not to the stencil
    painter.beginLayer();
    stencil->drawTree(painter);
    Region shape = painter.endLayer();
    painter.layer(shape, inverted ? Painter::Use::KeepFree : Painter::Use::KeepCovered);

    Region shown = painter.endLayer();
    painter.layer(shown);
    painter.now = outer;
}
