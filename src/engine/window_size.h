// Functions that talk to an X11 desktop directly, because SDL lacks them. They find out where windows and monitors are,
// give a window its background, report mouse buttons that were released outside, and end the game with its desktop.
#pragma once

#include <SDL.h>

// Returns the window's real size. SDL_GetWindowSize returns the requested size, even if an X11 window manager has
// refused it.
SDL_Point sizeOnDesktop(SDL_Window* window);

// Returns the area of the monitor on which the middle of `place` lies, without the desktop's panels. If no monitor is
// there any more, it is the area of the first one.
SDL_Rect desktopAround(SDL_Window* window, const SDL_Rect& place);

// Returns how much larger the desktop shows its windows, such as 2 if the player has scaled it to 200 %. An X11 desktop
// leaves this to the programs. Wayland enlarges the window by itself, so the result is 1 there.
double desktopScale();

// Makes the window black where nothing has been drawn yet. Without a background, X11 shows the desktop there, or the
// white of the window's frame.
void giveBlackBackground(SDL_Window* window);

// Lets SDL keep the monitors that it has found at the start. It would otherwise forget a monitor that is switched off,
// and without any monitor it crashes when the window is minimised or closed.
void keepMonitors(SDL_Window* window);

// Tells SDL that the left mouse button was released. X11 doesn't report that if another window has taken the focus. SDL
// would then ignore the player's next click.
void releaseMouse(SDL_Window* window);

// Ends the program as soon as the desktop is gone, because the player has logged out. Xlib would call exit(), and in
// full screen SDL would then wait for the desktop without end.
void endWithDesktop();
