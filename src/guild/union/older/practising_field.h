// The union's practising field. In each of six places a hero can practise with a teacher for some hours, and gets
// experience.
#pragma once

void showPractisingField();
// True if the union is large enough for the field, or if the player's heroes still practise there, because they began
// in a larger union.
bool practisingIsOpen();
