// The union's practising field. In each of six places a hero can practise with a teacher for some hours, and gets
// experience.
#pragma once

void showPractisingField();
