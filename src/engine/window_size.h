// Finds the real size of a window on the desktop.
#pragma once

#include <SDL.h>

// Returns the window's real size. SDL_GetWindowSize returns the requested size, even if an X11 window manager has
// refused it.
SDL_Point sizeOnDesktop(SDL_Window* window);
