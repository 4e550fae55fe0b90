#include "engine/window_size.h"

#include <SDL_syswm.h>
#include <X11/extensions/Xrandr.h>

// Returns what X11 knows the window by, or nothing on another kind of desktop.
static std::optional<SDL_SysWMinfo> onX11(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return {};
    return system;
}

SDL_Point sizeOnDesktop(SDL_Window* window) {
    SDL_Point size;
    SDL_GetWindowSize(window, &size.x, &size.y);
    const auto system = onX11(window);
    XWindowAttributes real;
    if (system && XGetWindowAttributes(system->info.x11.display, system->info.x11.window, &real))
        size = {real.width, real.height};
    return size;
}

// Returns the content of a window's property, or an empty text.
static std::string propertyOf(Display* desktop, Window window, const char* name) {
    Atom type;
    int format = 0;
    unsigned long length = 0, left;
    unsigned char* bytes = nullptr;
    XGetWindowProperty(desktop, window, XInternAtom(desktop, name, False), 0, INT_MAX, False, AnyPropertyType, &type,
                       &format, &length, &left, &bytes);
    if (!bytes) return {};
    // Xlib returns numbers of 32 bits as `long`, which has 64.
    std::string content(reinterpret_cast<char*>(bytes), length * (format == 32 ? sizeof(long) : size_t(format) / 8));
    XFree(bytes);
    return content;
}

SDL_Rect desktopAround(SDL_Window* window, const SDL_Rect& place) {
    SDL_Rect area{};
    const auto system = onX11(window);
    if (!system) {
        SDL_GetDisplayUsableBounds(std::max(SDL_GetWindowDisplayIndex(window), 0), &area);
        return area;
    }
    Display* desktop = system->info.x11.display;
    const Window root = DefaultRootWindow(desktop);
    const SDL_Point middle{place.x + place.w / 2, place.y + place.h / 2};
    int count = 0;
    XRRMonitorInfo* monitors = XRRGetMonitors(desktop, root, True, &count);
    for (int i = 0; i < count; ++i) {
        const SDL_Rect monitor{monitors[i].x, monitors[i].y, monitors[i].width, monitors[i].height};
        if (i == 0 || SDL_PointInRect(&middle, &monitor)) area = monitor;
    }
    XRRFreeMonitors(monitors);
    std::array<long, 4> usable;  // the desktop without its panels
    if (const std::string bytes = propertyOf(desktop, root, "_NET_WORKAREA"); bytes.size() >= sizeof usable) {
        std::memcpy(&usable, bytes.data(), sizeof usable);
        const SDL_Rect part{int(usable[0]), int(usable[1]), int(usable[2]), int(usable[3])};
        if (SDL_Rect both; SDL_IntersectRect(&area, &part, &both)) area = both;
    }
    return area;
}

// Returns the scale that the desktop tells GTK programs, or 0. The desktop shares its settings as a property of the
// window that owns the selection _XSETTINGS_S0. Each setting consists of its name, a serial number and its value.
static int32_t scaleForGtk(Display* desktop) {
    constexpr std::string_view NAME = "Gdk/WindowScalingFactor";
    constexpr size_t VALUE = 28;  // where the value begins: after 24 bytes for the name and 4 for the serial number
    std::string settings;
    XGrabServer(desktop);  // so that the window can't close before its property is read
    if (const Window owner = XGetSelectionOwner(desktop, XInternAtom(desktop, "_XSETTINGS_S0", False)))
        settings = propertyOf(desktop, owner, "_XSETTINGS_SETTINGS");
    XUngrabServer(desktop);
    int32_t scale = 0;
    if (const size_t name = settings.find(NAME);
        name != settings.npos && name + VALUE + sizeof scale <= settings.size())
        std::memcpy(&scale, settings.data() + name + VALUE, sizeof scale);
    return scale;
}

double desktopScale() {
    constexpr double UNSCALED = 96;  // the dots per inch of a desktop that isn't scaled
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    Display* desktop = driver == "x11" ? XOpenDisplay(nullptr) : nullptr;
    if (!desktop) return 1;
    // Most desktops set the resource Xft.dpi. XFCE only tells GTK programs its scale, and LXQt only sets a variable.
    double scale = std::max(1, scaleForGtk(desktop));
    if (const char* dots = XGetDefault(desktop, "Xft", "dpi")) scale = std::max(scale, std::atof(dots) / UNSCALED);
    if (const char* variable = SDL_getenv("GDK_SCALE")) scale = std::max(scale, std::atof(variable));
    XCloseDisplay(desktop);
    return scale;
}

void giveBlackBackground(SDL_Window* window) {
    constexpr unsigned long OPAQUE_BLACK = 0xff000000;
    XSetWindowAttributes looks{.background_pixel = OPAQUE_BLACK, .bit_gravity = NorthWestGravity};
    if (const auto system = onX11(window))
        XChangeWindowAttributes(system->info.x11.display, system->info.x11.window, CWBackPixel | CWBitGravity, &looks);
}

void keepMonitors(SDL_Window* window) {
    if (const auto system = onX11(window))
        XRRSelectInput(system->info.x11.display, DefaultRootWindow(system->info.x11.display), 0);
}

void releaseMouse(SDL_Window* window) {
    const auto system = onX11(window);
    if (!system) return;
    XEvent release{.xbutton = {.type = ButtonRelease, .window = system->info.x11.window, .button = Button1}};
    XSendEvent(system->info.x11.display, release.xbutton.window, False, ButtonReleaseMask, &release);
}

void endWithDesktop() {
    XSetIOErrorHandler([](Display*) -> int { std::_Exit(EXIT_FAILURE); });
}
