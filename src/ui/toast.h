// Short messages over the screen that go by themselves.
#pragma once

// One line of text. Colours: "cw" white, "cr" red, "cb" black.
void showTip(const std::string& text, const std::string& colour = "cy");
