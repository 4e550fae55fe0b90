// Opens the game's window, draws into it, and passes the player's input to the game.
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

// `windowTurned` is true while the window shows a sideways scene, for which it becomes wide. The game's own frame stays
// upright. `isWide` is true if the window was opened wider than high; it then keeps its size.
bool windowTurned = false, isWide = false;
Size asTurned(Size size) { return windowTurned && !isWide ? Size{size.h, size.w} : size; }

// How many frames a new scene needs until it is complete: a fight's landscape and the first window appear after the
// scene itself.
constexpr int SCENE_IS_FILLED = 2;

// The game's area in the window, in pixels. It is as large as possible with the proportions that the window was opened
// with.
SDL_Rect place;
double proportions = 1;  // the width of the game's area divided by its height

Vec2 designPoint(double x, double y) {
    int w, h, pixelsW, pixelsH;
    SDL_GetWindowSize(shown, &w, &h);
    SDL_GetRendererOutputSize(drawn, &pixelsW, &pixelsH);
    x = (x * pixelsW / w - place.x) / place.w;
    y = (y * pixelsH / h - place.y) / place.h;
    if (windowTurned) return {y * Director::DESIGN.w, x * Director::DESIGN.h};
    return {x * Director::DESIGN.w, (1 - y) * Director::DESIGN.h};
}

// Converts a point of the design to a place in the window, in the units of the mouse.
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

void paint(bool sharp) {
    fitFrame();  // SDL may have resized the window without having reported it yet
    const Size pixels = asTurned(director().frameSize);
    beginPictures(sharp);
    painter->begin(drawn, Director::DESIGN, pixels);
    if (windowTurned) painter->now.transform = {0, pixels.h / SIDEWAYS.h, pixels.w / SIDEWAYS.w, 0, 0, 0};
    director().draw(*painter);
    painter->end();
}

// Returns a size that fits on the monitor where the window is, or where it will open.
Size fitted(Size pixels, const SDL_Rect& window = {}) {
    const SDL_Rect desktop = desktopAround(shown, window);
    if (SDL_RectEmpty(&desktop)) return pixels;
    double part = std::min({1., desktop.w * .95 / pixels.w, desktop.h * .92 / pixels.h});
    return {std::floor(pixels.w * part), std::floor(pixels.h * part)};
}

// ---- The window on the desktop
// While a scene is sideways, the window is wide. Afterwards it returns to its former place. A window that is already
// wider than high stays as it is. A maximised or full-screen window keeps its size, and is turned later if necessary.
bool isFitted = true;  // false if the window may have to be turned for the scene, or moved to a monitor
struct Turned {
    SDL_Rect upright, sideways;  // the window's place before it was turned, and its place while it is turned
};
std::optional<Turned> lastTurn;
bool wasLarge = false;     // true if the window was maximised or filled the screen since the scene changed
SDL_Point refused;         // the window's size when the desktop refused to turn it
uint64_t lastChanged = 0;  // when the desktop last moved or resized the window, in SDL's milliseconds

SDL_Rect windowRect() {
    SDL_Rect now;
    SDL_GetWindowPosition(shown, &now.x, &now.y);
    SDL_GetWindowSize(shown, &now.w, &now.h);
    return now;
}

// Returns a rectangle of another size around the middle of `now`, moved so that it fits on the desktop.
SDL_Rect resized(SDL_Rect now, int w, int h) {
    SDL_Rect next{now.x + (now.w - w) / 2, now.y + (now.h - h) / 2, w, h};
    const SDL_Rect desktop = desktopAround(shown, now);
    int top = 0, left = 0, bottom = 0, right = 0;  // the width of the frame that the desktop draws around the window
    SDL_GetWindowBordersSize(shown, &top, &left, &bottom, &right);
    auto within = [](int at, int from, int to) { return std::max(std::min(at, to), from); };
    next.x = within(next.x, desktop.x + left, desktop.x + desktop.w - right - w);
    next.y = within(next.y, desktop.y + top, desktop.y + desktop.h - bottom - h);
    return next;
}

// False if the monitor is gone on which the window's middle would be.
bool isOnMonitor(const SDL_Rect& window) {
    const SDL_Point middle{window.x + window.w / 2, window.y + window.h / 2};
    const SDL_Rect desktop = desktopAround(shown, window);
    return SDL_PointInRect(&middle, &desktop);
}

// Returns the window's place after it is turned. It returns exactly to its former place, unless the player has moved or
// resized it, or the monitor there is gone. A slow desktop may report a wrong place for a window that has just left
// full screen.
SDL_Rect otherDirection(SDL_Rect now) {
    if (!windowTurned && lastTurn && now.w == lastTurn->sideways.w && now.h == lastTurn->sideways.h) {
        const SDL_Rect& upright = lastTurn->upright;
        const bool returns = (wasLarge || SDL_RectEquals(&now, &lastTurn->sideways)) && isOnMonitor(upright);
        return returns ? upright : resized(now, upright.w, upright.h);
    }
    const Size size = fitted({double(now.h), double(now.w)}, now);
    return resized(now, int(size.w), int(size.h));
}

// Moves and resizes the window. Returns false if the desktop refuses the new size, as it does with tiled windows.
bool moveWindow(SDL_Rect from, SDL_Rect to) {
    // How long to wait for the desktop to resize the window, and how often to look, in milliseconds.
    constexpr int LONGEST_WAIT = 400, STEP = 20;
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
    constexpr uint64_t SETTLES = 200;  // milliseconds until a window that leaves full screen has its former size
    if (isFitted) return;
    if (SDL_GetWindowFlags(shown) & KEEPS_SIZE) {
        wasLarge = true;
        return;
    }
    if (SDL_GetTicks64() - lastChanged < SETTLES) return;
    const SDL_Rect now = windowRect();
    if (now.w == refused.x && now.h == refused.y) return;
    if (windowTurned ? now.w < now.h : lastTurn && now.w > now.h) {
        if (!moveWindow(now, otherDirection(now))) {
            refused = {now.w, now.h};
            return;
        }
        if (windowTurned) lastTurn = Turned{now, windowRect()};
    } else if (!isOnMonitor(now)) {  // some desktops return a window from full screen to a place that is gone
        const SDL_Rect next = resized(now, now.w, now.h);
        SDL_SetWindowPosition(shown, next.x, next.y);
    }
    if (!windowTurned) lastTurn.reset();
    isFitted = true;
}

void turnWithScene() {
    if (windowTurned != sceneLiesOnSide()) {
        // Without a window, the hidden image is created again, because its size can't change.
        if (!onDesktop) return void(Screen::open(false, director().frameSize));
        windowTurned = !windowTurned;
        if (isWide) return;
        proportions = 1 / proportions;
        isFitted = wasLarge = false;
        refused = {};
    }
    turnWindow();
}

// Tells the input method where the text field is, so that it shows its suggestions beside the field.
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

// Shows the frame. Some desktops show a covered window only once a second, and SDL_RenderPresent waits for that, which
// would slow down the fights. So vertical synchronisation is switched off until the window has the focus again.
void present() {
    constexpr uint64_t LONGEST_WAIT = 100;  // a frame that takes longer than this is slow, in milliseconds
    // The number of slow frames after which vertical synchronisation is switched off. A single one may have other
    // reasons.
    constexpr int SLOW_FRAMES = 2;
    static int slow = 0;
    const uint64_t start = SDL_GetTicks64();
    SDL_RenderPresent(drawn);
    slow = SDL_GetTicks64() - start > LONGEST_WAIT ? slow + 1 : 0;
    if (onDesktop && slow == SLOW_FRAMES) SDL_RenderSetVSync(drawn, 0);
}

// Handles the mouse wheel: scrolls the list or zooms the map under the pointer.
void wheelTurned(Vec2 at, double lines) {
    constexpr int WHEEL = 1000;  // the id of the simulated finger that finds the list or map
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

// True while a key with a character is held together with Ctrl. SDL also reports Cyrillic, Greek and some other
// characters of such keys as typed text.
bool isShortcut = false;

// True for the key with the letter V. On a keyboard without Latin letters, that is the key at V's usual place.
bool isV(const SDL_Keysym& key) {
    constexpr SDL_Keycode LAST_ASCII = 0x7f;
    return key.sym > LAST_ASCII ? key.scancode == SDL_SCANCODE_V : key.sym == SDLK_v;
}

void keyPressed(const SDL_Keysym& key) {
    isShortcut = key.mod & KMOD_CTRL && !(key.sym & SDLK_SCANCODE_MASK);
    auto field = TextField::current();
    if (key.sym == SDLK_F11) {
        const bool full = SDL_GetWindowFlags(shown) & SDL_WINDOW_FULLSCREEN_DESKTOP;
        lastChanged = SDL_GetTicks64();
        SDL_SetWindowFullscreen(shown, full ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
        isFitted = false;
        return;
    }
    if (key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK) {
        if (field) field->blur();
        else director().back();
    } else if (field && (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER)) {
        // If there is a button called "submit" beside the field, Enter presses it and the player can continue typing.
        if (auto submit = std::dynamic_pointer_cast<Button>(field->parent()->find("submit")))
            trapped([&] { submit->press(); });
        else field->blur();
    } else if (field && key.sym == SDLK_BACKSPACE) {
        field->backspace();
    } else if (field && isShortcut && isV(key)) {
        char* pasted = SDL_GetClipboardText();
        field->type(pasted);
        SDL_free(pasted);
    }
}

std::set<int> fingersDown;  // the ids of the touches that SDL has reported as begun, but not as ended
bool mouseDown = false;     // true while the player holds the left mouse button; its touch has the id 0

void cancelFingers() {
    for (int finger : std::exchange(fingersDown, {})) director().touchCancelled(finger);
}

// Ends the player's touches. X11 may report their real end only to the window that has the focus now.
void focusLost() {
    cancelFingers();
    if (!std::exchange(mouseDown, false)) return;
    director().touchCancelled(0);
    releaseMouse(shown);
}

void windowChanged(uint8_t change) {
    Director& d = director();
    if (change == SDL_WINDOWEVENT_FOCUS_LOST) focusLost();
    if (change == SDL_WINDOWEVENT_SIZE_CHANGED) fitFrame();
    if (change == SDL_WINDOWEVENT_SIZE_CHANGED || change == SDL_WINDOWEVENT_MOVED || change == SDL_WINDOWEVENT_RESTORED)
        lastChanged = SDL_GetTicks64();
    if (change == SDL_WINDOWEVENT_FOCUS_GAINED && onDesktop) SDL_RenderSetVSync(drawn, 1);
    if (change == SDL_WINDOWEVENT_MINIMIZED && d.onHide) trapped(d.onHide);
    if (change == SDL_WINDOWEVENT_RESTORED && d.onShow) trapped(d.onShow);
}

void handle(const SDL_Event& event) {
    Director& d = director();
    switch (event.type) {
        // SDL also reports touches as mouse events, which are ignored here.
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.which == SDL_TOUCH_MOUSEID) break;
            // X11 never reports the end of a touch during which a mouse button was pressed. The finger would count as
            // down for ever, and the game would ignore all others.
            cancelFingers();
            if (event.button.button != SDL_BUTTON_LEFT) break;
            mouseDown = true;
            d.touchBegan(0, designPoint(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            // Movements without a pressed button are ignored. They would disturb a tour, whose touches have the mouse's
            // id.
            if (event.motion.which != SDL_TOUCH_MOUSEID && event.motion.state & SDL_BUTTON_LMASK)
                d.touchMoved(0, designPoint(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT &&
                std::exchange(mouseDown, false))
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
        case SDL_KEYUP:
            isShortcut = false;
            break;
        case SDL_TEXTINPUT:
            if (auto field = TextField::current(); field && !isShortcut) field->type(event.text.text);
            break;
        case SDL_TEXTEDITING:
            if (auto field = TextField::current()) field->composing = event.edit.text;
            break;
        case SDL_TEXTEDITING_EXT:  // an unfinished text of the input method that is too long for SDL_TEXTEDITING
            if (auto field = TextField::current()) field->composing = event.editExt.text;
            SDL_free(event.editExt.text);
            break;
        case SDL_AUDIODEVICEREMOVED:
            if (event.adevice.which) reopenAudio();  // 0 means a sound device that the game doesn't use
            break;
        case SDL_WINDOWEVENT:
            windowChanged(event.window.event);
            break;
    }
}
}  // namespace

bool Screen::open(bool window, Size pixels, const std::string& title, bool scaled) {
    close();
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // The game doesn't need SDL's shaders, and a driver may use 40 MB more with them.
    SDL_SetHint(SDL_HINT_RENDER_OPENGL_SHADERS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    // Keeps long texts of the input method in one piece. SDL would otherwise cut them up.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // The game may stay open for days, so the desktop may turn the screen off and lock it.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    // The click that brings the player back to the window also presses the button under it.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    // The game's name in lists of the desktop, such as that of sounds.
    if (window) SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    if (!window) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    const uint32_t kind = window ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : 0;
    onDesktop = window;
    windowTurned = sceneLiesOnSide();
    isFitted = true;
    lastTurn.reset();
    isWide = pixels.w > pixels.h;
    pixels = asTurned(pixels);
    proportions = pixels.w / pixels.h;
    // Without a desktop SDL would draw into an invisible image. That is only allowed if SDL_VIDEODRIVER asks for it.
    bool started = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (started && window && !SDL_getenv("SDL_VIDEODRIVER")) {
        std::string_view driver = SDL_GetCurrentVideoDriver();
        if (driver == "offscreen" || driver == "dummy") started = SDL_SetError("there is no desktop") == 0;
    }
    if (started) {
        if (window) {
            endWithDesktop();
            const double scale = scaled ? desktopScale() : 1;
            pixels = fitted({pixels.w * scale, pixels.h * scale});
        }
        shown = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, int(pixels.w),
                                 int(pixels.h), kind | SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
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
    if (window) {  // hidden until now, so that it never appears without a background
        giveBlackBackground(shown);
        keepMonitors(shown);
        SDL_ShowWindow(shown);
    }
    SDL_StopTextInput();  // text input starts when a text field is tapped
    painter.emplace();
    fitFrame();
    // Closes the screen when the program ends. Registered here, so that it runs before the graphics driver and the
    // textures are destroyed.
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
    static int frames = 0;  // how many frames the present scene has had
    // A scene is recognised by its first child, because the start of the game uses one scene for several screens.
    const NodePtr scene = director().scene(),
                  back = scene && !scene->children().empty() ? scene->children().front() : scene;
    const bool goesOn = lastBack.lock() == back || frames < SCENE_IS_FILLED;
    frames = goesOn ? std::min(frames + 1, SCENE_IS_FILLED + 1) : 0;
    lastBack = back;
    if (frames < SCENE_IS_FILLED) return false;  // the previous picture stays visible
    const bool isNew = frames == SCENE_IS_FILLED;
    // While a window is turned, it shows a part of the old picture. So the pictures of the new scene are drawn first,
    // which shortens that time.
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
