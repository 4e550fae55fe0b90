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
