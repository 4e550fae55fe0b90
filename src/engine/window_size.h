// The size that a window really has on the desktop.
#pragma once

#include <SDL.h>

// SDL_GetWindowSize gives the size that was asked for, even if an X11 window manager has refused it.
SDL_Point sizeOnDesktop(SDL_Window* window);
