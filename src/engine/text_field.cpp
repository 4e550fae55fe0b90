// Text fields: the field that has the keyboard, and how fields are drawn.
#include <SDL.h>

#include "engine/director.h"
#include "engine/lettering.h"
#include "engine/painter.h"
#include "engine/widgets.h"

namespace {
TextField* typedInto = nullptr;
NodePtr outside;  // a node above all others while the player types; it notices touches outside the field
constexpr double MARGIN = 5, BLINK = 1;

std::string dots(const std::string& text) { return textOf(std::u32string(signsOf(text).size(), U'●')); }
}  // namespace

TextField::TextField(Size size, const std::string& placeholder, int maxLength)
    : placeholder(placeholder), maxLength(maxLength) {
    this->size = size;
    anchor = {.5, .5};
    onTouch({.began = [](const Touch&) { return true; },
             .ended =
                 [this](const Touch& touch) {
                     if (hit(toLocal(touch.at))) focus();
                 }});
    onExit.push_back([this] { blur(); });
}

TextField::~TextField() {
    onClose = {};
    blur();
}

TextField* TextField::current() { return typedInto; }

void TextField::focus() {
    if (focused()) return;
    if (typedInto) typedInto->blur();
    typedInto = this;
    blinking = 0;
    outside = director().overlay()->add(make<Node>());
    outside->priority = INT_MIN;
    outside->onTouch({.began =
                          [this](const Touch& touch) {
                              if (!hit(toLocal(touch.at))) blur();
                              return false;
                          },
                      .everywhere = true});
    if (Screen::window()) SDL_StartTextInput();
    if (auto call = onOpen) call();
}

void TextField::blur() {
    if (!focused()) return;
    typedInto = nullptr;
    composing.clear();
    std::exchange(outside, nullptr)->remove();
    if (Screen::window()) SDL_StopTextInput();
    if (auto call = onClose) call();
}

void TextField::type(const std::string& more) {
    std::u32string signs = signsOf(text);
    for (char32_t sign : signsOf(more))
        if (!isInvisible(sign) && (maxLength <= 0 || int(signs.size()) < maxLength)) signs += sign;
    composing.clear();
    text = textOf(signs);
    if (auto call = onChange) call();
}

void TextField::backspace() {
    std::u32string signs = signsOf(text);
    if (signs.empty()) return;
    signs.pop_back();
    text = textOf(signs);
    if (auto call = onChange) call();
}

std::string TextField::words() const { return text.empty() ? placeholder : masked ? dots(text) : text; }

void TextField::tick(double seconds) { blinking = std::fmod(blinking + seconds, BLINK); }

void TextField::draw(Painter& painter) {
    if (!style.empty()) Panel(style, size).draw(painter);
    bool empty = text.empty() && composing.empty();
    const std::string unfinished = masked ? dots(composing) : composing;
    std::u32string shown = signsOf(empty          ? (focused() ? "" : placeholder)
                                   : text.empty() ? unfinished
                                                  : words() + unfinished);
    // Only the end of a long text is shown, because the player types there.
    size_t first = shown.size();
    for (double room = (size.w - 2 * MARGIN) / fontSize; first > 0 && room >= glyphWidth(shown[first - 1]); --first)
        room -= glyphWidth(shown[first - 1]);
    shown.erase(0, first);

    Label line(textOf(shown), fontSize, colour);
    line.anchor = {0, .5};
    line.position = {MARGIN, size.h / 2};
    line.opacity = empty ? .65 : 1;
    line.drawTree(painter);
    if (!focused()) return;
    if (!composing.empty()) {
        const double width = std::min(textWidth(composing, fontSize), line.size.w);
        painter.fill({MARGIN + line.size.w - width, size.h / 2 - fontSize * .6, width, .75}, colour);
    }
    if (blinking < BLINK / 2)
        painter.fill({MARGIN + line.size.w + 1, size.h / 2 - fontSize * .55, 1, fontSize * 1.1}, colour);
}
