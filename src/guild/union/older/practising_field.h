// The union's practising field: in six places a hero spars with a teacher for some hours and comes back with
// experience.
#pragma once

void showPractisingField();
