// The window and what the player does in it.
#include <SDL.h>
#include <SDL_image.h>

#include "engine/atlas.h"
#include "engine/audio_device.h"
#include "engine/director.h"
#include "engine/fault.h"
#include "engine/painter.h"
#include "engine/pictures.h"
#include "engine/sideways.h"
#include "engine/widgets.h"
#include "engine/window_size.h"

namespace {
SDL_Window* shown = nullptr;
SDL_Renderer* drawn = nullptr;
bool onDesktop = false;
std::optional<Painter> painter;

// The window lies on its side, as the scene does. The game's own frame stays upright. A window that was opened wider
// than high has room for both, and keeps its size.
bool windowTurned = false, isWide = false;
Size asTurned(Size size) { return windowTurned && !isWide ? Size{size.h, size.w} : size; }

void paint(bool sharp) {
    const Size pixels = asTurned(director().frameSize);
    beginPictures(sharp);
    painter->begin(drawn, Director::DESIGN, pixels);
    if (windowTurned) painter->now.transform = {0, pixels.h / SIDEWAYS.h, pixels.w / SIDEWAYS.w, 0, 0, 0};
    director().draw(*painter);
    painter->end();
}

// A fight's landscape and the first window over it come a frame or two after their scene.
constexpr int SCENE_IS_FILLED = 2;

// The game's place in the window, in pixels: as large as fits with the proportions that the game was opened with.
SDL_Rect place;
double proportions = 1;  // width to height

Vec2 designPoint(double x, double y) {
    int w, h, pixelsW, pixelsH;
    SDL_GetWindowSize(shown, &w, &h);
    SDL_GetRendererOutputSize(drawn, &pixelsW, &pixelsH);
    x = (x * pixelsW / w - place.x) / place.w;
    y = (y * pixelsH / h - place.y) / place.h;
    if (windowTurned) return {y * Director::DESIGN.w, x * Director::DESIGN.h};
    return {x * Director::DESIGN.w, (1 - y) * Director::DESIGN.h};
}

// The reverse of designPoint: where a point of the design stands in the window, in the units of the mouse.
Vec2 windowPoint(Vec2 design) {
    int w, h, pixelsW, pixelsH;
    SDL_GetWindowSize(shown, &w, &h);
    SDL_GetRendererOutputSize(drawn, &pixelsW, &pixelsH);
    Vec2 part{design.x / Director::DESIGN.w, 1 - design.y / Director::DESIGN.h};
    if (windowTurned) part = {design.y / Director::DESIGN.h, design.x / Director::DESIGN.w};
    return {(place.x + part.x * place.w) * w / pixelsW, (place.y + part.y * place.h) * h / pixelsH};
}

void fitFrame() {
    int w, h;
    SDL_GetRendererOutputSize(drawn, &w, &h);
    place.w = std::min(w, int(std::lround(h * proportions)));
    place.h = std::min(h, int(std::lround(w / proportions)));
    place.x = (w - place.w) / 2;
    place.y = (h - place.h) / 2;
    SDL_RenderSetViewport(drawn, &place);
    director().frameSize = asTurned({double(place.w), double(place.h)});
}

// A window that is too large for its desktop gets smaller.
Size fitted(Size pixels) {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(shown ? SDL_GetWindowDisplayIndex(shown) : 0, &desktop) != 0) return pixels;
    double part = std::min({1., desktop.w * .95 / pixels.w, desktop.h * .92 / pixels.h});
    return {std::floor(pixels.w * part), std::floor(pixels.h * part)};
}

// ---- The window on the desktop. It lies on its side for as long as the scene does, and then returns to where it was.
// A window that is already wider than high stays. One that is maximised or fills the screen keeps its size, and turns
// afterwards if the scene has changed meanwhile.
bool isFitted = true;  // the window has the direction of the scene, or the player has given it another one
struct Turned {
    SDL_Rect upright, sideways;  // where the window was before, and where it was put
};
std::optional<Turned> turned;
bool wasLarge = false;     // the window has filled the screen since the scene changed
SDL_Point refused;         // the window's size when the desktop refused to turn it
uint64_t lastChanged = 0;  // when the desktop last moved or resized the window, in SDL's ticks

SDL_Rect windowRect() {
    SDL_Rect now;
    SDL_GetWindowPosition(shown, &now.x, &now.y);
    SDL_GetWindowSize(shown, &now.w, &now.h);
    return now;
}

// A rectangle of another size around the middle of `now`, as far as the desktop has room there.
SDL_Rect resized(SDL_Rect now, int w, int h) {
    SDL_Rect next{now.x + (now.w - w) / 2, now.y + (now.h - h) / 2, w, h}, desktop;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(shown), &desktop) != 0) return next;
    int top = 0, left = 0, bottom = 0, right = 0;  // of the frame that the desktop draws around the window
    SDL_GetWindowBordersSize(shown, &top, &left, &bottom, &right);
    auto within = [](int at, int from, int to) { return std::max(std::min(at, to), from); };
    next.x = within(next.x, desktop.x + left, desktop.x + desktop.w - right - w);
    next.y = within(next.y, desktop.y + top, desktop.y + desktop.h - bottom - h);
    return next;
}

// Where the window stands once it has turned. Unless the player has moved or resized it meanwhile, it returns exactly
// to its former place. A slow desktop may report a wrong place for a window that has just left the full screen.
SDL_Rect otherDirection(SDL_Rect now) {
    if (!windowTurned && turned && now.w == turned->sideways.w && now.h == turned->sideways.h) {
        const SDL_Rect& upright = turned->upright;
        return wasLarge || SDL_RectEquals(&now, &turned->sideways) ? upright : resized(now, upright.w, upright.h);
    }
    const Size size = fitted({double(now.h), double(now.w)});
    return resized(now, int(size.w), int(size.h));
}

// False if the desktop refuses the size, as it does where windows are tiled or fill a half of the screen.
bool moveWindow(SDL_Rect from, SDL_Rect to) {
    constexpr int LONGEST_WAIT = 400, STEP = 20;  // ms; SDL itself waits for a tenth of a second
    SDL_SetWindowSize(shown, to.w, to.h);
    SDL_Point real = sizeOnDesktop(shown);
    for (int waited = 0; real.x == from.w && real.y == from.h; waited += STEP) {
        if (waited >= LONGEST_WAIT) {
            SDL_SetWindowSize(shown, from.w, from.h);
            return false;
        }
        SDL_Delay(STEP);
        real = sizeOnDesktop(shown);
    }
    SDL_SetWindowPosition(shown, to.x, to.y);
    return true;
}

void turnWindow() {
    constexpr uint32_t KEEPS_SIZE = SDL_WINDOW_FULLSCREEN | SDL_WINDOW_MAXIMIZED | SDL_WINDOW_MINIMIZED;
    constexpr uint64_t SETTLES = 200;  // ms until a window that leaves the full screen has its former size
    if (isFitted) return;
    if (SDL_GetWindowFlags(shown) & KEEPS_SIZE) {
        wasLarge = true;
        return;
    }
    if (SDL_GetTicks64() - lastChanged < SETTLES) return;
    const SDL_Rect now = windowRect();
    if (now.w == refused.x && now.h == refused.y) return;
    if (windowTurned ? now.w < now.h : turned && now.w > now.h) {
        if (!moveWindow(now, otherDirection(now))) {
            refused = {now.w, now.h};
            return;
        }
        if (windowTurned) turned = Turned{now, windowRect()};
        fitFrame();
    }
    if (!windowTurned) turned.reset();
    isFitted = true;
}

void turnWithScene() {
    if (windowTurned != sceneLiesOnSide()) {
        // A hidden picture keeps the size that it was made with.
        if (!onDesktop) return void(Screen::open(false, director().frameSize));
        windowTurned = !windowTurned;
        if (isWide) return;
        proportions = 1 / proportions;
        isFitted = wasLarge = false;
        refused = {};
        fitFrame();
    }
    turnWindow();
}

// Where the input method shows its candidates: beside the text field.
void tellInputMethod() {
    static SDL_Rect told;
    const TextField* field = TextField::current();
    if (!field) return void(told = {});
    const Rect box = field->boundsInScene();
    const Vec2 a = windowPoint({box.x, box.y}), b = windowPoint({box.x + box.w, box.y + box.h});
    const SDL_Rect now{int(std::min(a.x, b.x)), int(std::min(a.y, b.y)), int(std::abs(a.x - b.x)),
                       int(std::abs(a.y - b.y))};
    if (SDL_RectEquals(&now, &told)) return;
    told = now;
    SDL_SetTextInputRect(&told);
}

// Some desktops show a covered window only once a second, and SDL_RenderPresent waits for that. The game's fights would
// all but stand still. It then paces its frames itself, until the window has the focus again.
void present() {
    constexpr uint64_t LONGEST_WAIT = 100;  // ms
    constexpr int SLOW_FRAMES = 2;          // one alone may come from a busy machine
    static int slow = 0;
    const uint64_t start = SDL_GetTicks64();
    SDL_RenderPresent(drawn);
    slow = SDL_GetTicks64() - start > LONGEST_WAIT ? slow + 1 : 0;
    if (onDesktop && slow == SLOW_FRAMES) SDL_RenderSetVSync(drawn, 0);
}

// The wheel moves the list that a finger there would take, or zooms the map.
void wheelTurned(Vec2 at, double lines) {
    constexpr int WHEEL = 1000;  // a finger of its own
    constexpr double LINE = 30, ZOOM_A_LINE = 1.12;
    Director& d = director();
    d.touchBegan(WHEEL, at);
    auto holders = d.holders(WHEEL);
    d.touchCancelled(WHEEL);
    for (auto& holder : holders)
        for (Node* node = holder.get(); node; node = node->parent())
            if (auto list = dynamic_cast<ScrollView*>(node)) {
                if (list->pinch) return list->setZoom(list->zoom() * std::pow(ZOOM_A_LINE, lines), list->toLocal(at));
                return list->scrollTo({list->offset().x, list->offset().y - lines * LINE});
            }
}

void keyPressed(const SDL_Keysym& key) {
    auto field = TextField::current();
    if (key.sym == SDLK_F11) {
        const bool full = SDL_GetWindowFlags(shown) & SDL_WINDOW_FULLSCREEN_DESKTOP;
        lastChanged = SDL_GetTicks64();
        SDL_SetWindowFullscreen(shown, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
        return;
    }
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) {
        if (field) field->blur();
        else if (director().onBack) trapped(director().onBack);
    } else if (field && (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER)) {
        // Beside a button of this name the player types on, line after line.
        if (auto submit = std::dynamic_pointer_cast<Button>(field->parent()->find("submit")))
            trapped([&] { submit->press(); });
        else field->blur();
    } else if (field && key.sym == SDLK_BACKSPACE) {
        field->backspace();
    } else if (field && key.sym == SDLK_v && key.mod & KMOD_CTRL) {
        char* pasted = SDL_GetClipboardText();
        field->type(pasted);
        SDL_free(pasted);
    }
}

void windowChanged(uint8_t change) {
    Director& d = director();
    if (change == SDL_WINDOWEVENT_SIZE_CHANGED) fitFrame();
    if (change == SDL_WINDOWEVENT_SIZE_CHANGED || change == SDL_WINDOWEVENT_MOVED || change == SDL_WINDOWEVENT_RESTORED)
        lastChanged = SDL_GetTicks64();
    if (change == SDL_WINDOWEVENT_FOCUS_GAINED && onDesktop) SDL_RenderSetVSync(drawn, 1);
    if (change == SDL_WINDOWEVENT_MINIMIZED && d.onHide) trapped(d.onHide);
    if (change == SDL_WINDOWEVENT_RESTORED && d.onShow) trapped(d.onShow);
}

std::set<int> fingersDown;  // the ids of the touches that SDL has reported as begun, but not as ended

void handle(const SDL_Event& event) {
    Director& d = director();
    switch (event.type) {
        // SDL turns fingers into a mouse too; that copy is left out.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which == SDL_TOUCH_MOUSEID) break;
            // X11 never reports the end of a touch during which a mouse button was pressed. The finger would count as
            // down for ever, and the game would ignore all others.
            for (int finger : std::exchange(fingersDown, {})) d.touchCancelled(finger);
            if (event.button.button == SDL_BUTTON_LEFT) d.touchBegan(0, designPoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.which != SDL_TOUCH_MOUSEID) d.touchMoved(0, designPoint(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
                d.touchEnded(0, designPoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            wheelTurned(designPoint(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            int id = 1 + int(event.tfinger.fingerId);
            int w, h;
            SDL_GetWindowSize(shown, &w, &h);
            Vec2 at = designPoint(event.tfinger.x * w, event.tfinger.y * h);
            if (event.type == SDL_FINGERDOWN) {
                fingersDown.insert(id);
                d.touchBegan(id, at);
            } else if (event.type == SDL_FINGERMOTION) {
                d.touchMoved(id, at);
            } else {
                fingersDown.erase(id);
                d.touchEnded(id, at);
            }
            break;
        }
        case SDL_KEYDOWN:
            if (event.key.repeat && event.key.keysym.sym == SDLK_F11) break;
            keyPressed(event.key.keysym);
            break;
        case SDL_TEXTINPUT:
            if (auto field = TextField::current()) field->type(event.text.text);
            break;
        case SDL_TEXTEDITING:
            if (auto field = TextField::current()) field->composing = event.edit.text;
            break;
        case SDL_TEXTEDITING_EXT:  // a composition that is too long for SDL_TEXTEDITING
            if (auto field = TextField::current()) field->composing = event.editExt.text;
            SDL_free(event.editExt.text);
            break;
        case SDL_AUDIODEVICEREMOVED:
            if (event.adevice.which) reopenAudio();  // 0 names a device that the game doesn't play on
            break;
        case SDL_WINDOWEVENT:
            windowChanged(event.window.event);
            break;
    }
}
}  // namespace

bool Screen::open(bool window, Size pixels, const std::string& title) {
    close();
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // The game draws the same without SDL's shaders, and a driver may take 40 MB more with them.
    SDL_SetHint(SDL_HINT_RENDER_OPENGL_SHADERS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // without it SDL cuts a long composition into pieces
    // The game stays open for days. Meanwhile the desktop may turn the screen off and lock it.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (window) SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // for the desktop's lists, such as that of its sounds
    if (!window) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    uint32_t kind = window ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    onDesktop = window;
    windowTurned = sceneLiesOnSide();
    isFitted = true;
    turned.reset();
    isWide = pixels.w > pixels.h;
    pixels = asTurned(pixels);
    proportions = pixels.w / pixels.h;
    // Without a desktop SDL would draw where nobody sees it; only who asks for that gets it.
    bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (started && window && !SDL_getenv("SDL_VIDEODRIVER")) {
        std::string_view driver = SDL_GetCurrentVideoDriver();
        if (driver == "offscreen" || driver == "dummy") started = SDL_SetError("there is no desktop") == 0;
    }
    if (started) {
        if (window) pixels = fitted(pixels);
        shown = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(pixels.w),
                                 int(pixels.h), kind | SDL_WINDOW_OPENGL);
    }
    if (shown)
        drawn = SDL_CreateRenderer(shown, -1, SDL_RENDERER_TARGETTEXTURE | (window ? SDL_RENDERER_PRESENTVSYNC : 0));
    if (!drawn) {
        reportFault("screen", SDL_GetError());
        close();
        return false;
    }
    if (SDL_Surface* icon = window ? renderPicture("window.icon", 4) : nullptr) {
        SDL_SetWindowIcon(shown, icon);
        SDL_FreeSurface(icon);
    }
    SDL_StopTextInput();  // until a text field wants it
    painter.emplace();
    fitFrame();
    // Before the graphics driver's own end, and before that of the textures' keepers, which `close` has called already.
    static const int atEnd = std::atexit(Screen::close);
    (void)atEnd;
    return true;
}

void Screen::close() {
    painter.reset();
    releasePictures();
    atlas().clear();
    if (drawn) SDL_DestroyRenderer(std::exchange(drawn, nullptr));
    if (shown) SDL_DestroyWindow(std::exchange(shown, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

SDL_Renderer* Screen::renderer() { return drawn; }
SDL_Window* Screen::window() { return shown; }

bool Screen::events() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) return false;
        handle(event);
    }
    return true;
}

bool Screen::hidden() { return SDL_GetWindowFlags(shown) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN); }

void Screen::rest(double seconds) { SDL_Delay(uint32_t(std::max(seconds, 0.) * 1000)); }

bool Screen::draw() {
    static std::weak_ptr<Node> lastBack;
    static int frames = 0;  // that the scene has had
    // What lies at its back tells a scene: the start-up fills its only one several times.
    const NodePtr scene = director().scene(),
                  back = scene && !scene->children().empty() ? scene->children().front() : scene;
    const bool goesOn = lastBack.lock() == back || frames < SCENE_IS_FILLED;
    frames = goesOn ? std::min(frames + 1, SCENE_IS_FILLED + 1) : 0;
    lastBack = back;
    if (frames < SCENE_IS_FILLED) return false;  // the old picture stays
    const bool isNew = frames == SCENE_IS_FILLED;
    // A window that turns shows a part of the old picture until it is drawn on, so the new one's pictures are made
    // first.
    if (isNew && onDesktop && windowTurned != sceneLiesOnSide()) paint(true);
    turnWithScene();
    if (!drawn) return false;
    paint(isNew);
    tellInputMethod();
    present();
    return isNew;
}

bool Screen::capture(const std::string& file) {
    if (drawn) turnWithScene();
    if (!drawn && !open(false, director().frameSize)) return false;
    paint(true);
    const Size size = asTurned(director().frameSize);
    auto picture = SDL_CreateRGBSurfaceWithFormat(0, int(size.w), int(size.h), 32, SDL_PIXELFORMAT_RGBA32);
    bool saved = SDL_RenderReadPixels(drawn, nullptr, SDL_PIXELFORMAT_RGBA32, picture->pixels, picture->pitch) == 0 &&
                 IMG_SavePNG(picture, file.c_str()) == 0;
    if (!saved) reportFault(file, SDL_GetError());
    SDL_FreeSurface(picture);
    return saved;
}
