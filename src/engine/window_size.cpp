#include "engine/window_size.h"

#include <SDL_syswm.h>

SDL_Point sizeOnDesktop(SDL_Window* window) {
    SDL_Point size;
    SDL_GetWindowSize(window, &size.x, &size.y);
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11) return size;
    XWindowAttributes real;
    if (XGetWindowAttributes(system.info.x11.display, system.info.x11.window, &real)) size = {real.width, real.height};
    return size;
}

double desktopScale() {
    constexpr double UNSCALED = 96;  // the dots per inch of a desktop that isn't scaled
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    Display* desktop = driver == "x11" ? XOpenDisplay(nullptr) : nullptr;
    if (!desktop) return 1;
    const char* dots = XGetDefault(desktop, "Xft", "dpi");
    const double scale = dots ? std::atoi(dots) / UNSCALED : 1;
    XCloseDisplay(desktop);
    return std::max(scale, 1.);
}
