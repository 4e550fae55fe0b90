#include "engine/window_size.h"

#include <SDL_syswm.h>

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

// Returns the scale that the desktop tells GTK programs, or 0. The desktop shares its settings as a property of the
// window that owns the selection _XSETTINGS_S0. Each setting consists of its name, a serial number and its value.
static int32_t scaleForGtk(Display* desktop) {
    constexpr std::string_view NAME = "Gdk/WindowScalingFactor";
    constexpr size_t VALUE = 28;  // where the value begins: after 24 bytes for the name and 4 for the serial number
    const Atom selection = XInternAtom(desktop, "_XSETTINGS_S0", False),
               property = XInternAtom(desktop, "_XSETTINGS_SETTINGS", False);
    Atom type;
    int format;
    unsigned long length = 0, left;
    unsigned char* bytes = nullptr;
    XGrabServer(desktop);  // so that the window can't close before its property is read
    if (const Window owner = XGetSelectionOwner(desktop, selection))
        XGetWindowProperty(desktop, owner, property, 0, INT_MAX, False, AnyPropertyType, &type, &format, &length, &left,
                           &bytes);
    XUngrabServer(desktop);
    if (!bytes) return 0;
    int32_t scale = 0;
    const std::string_view settings(reinterpret_cast<char*>(bytes), length);
    if (const size_t name = settings.find(NAME); name != settings.npos && name + VALUE + sizeof scale <= length)
        std::memcpy(&scale, bytes + name + VALUE, sizeof scale);
    XFree(bytes);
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

void releaseMouse(SDL_Window* window) {
    const auto system = onX11(window);
    if (!system) return;
    XEvent release{.xbutton = {.type = ButtonRelease, .window = system->info.x11.window, .button = Button1}};
    XSendEvent(system->info.x11.display, release.xbutton.window, False, ButtonReleaseMask, &release);
}

void endWithDesktop() {
    XSetIOErrorHandler([](Display*) -> int { std::_Exit(EXIT_FAILURE); });
}
