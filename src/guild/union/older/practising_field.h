// The union's practising field. In each of six places a hero can practise with a teacher for some hours, and gets
// experience.
#pragma once

void showPractisingField();
// Returns why the field is still locked, or an empty text. A union that is too small for it opens it only while heroes
// of the player still practise there, because they began in a larger union.
std::string whyPractisingIsShut();
