// True while a button calls its handler. A message that a screen shows during this time comes from the screen itself,
// not from the server's answer. It nearly always tells why something isn't possible.
#pragma once

inline bool isPressing = false;
