// The older screens of the four families of trials: their cards, a family's difficulties, one trial's page.
#pragma once

void gui4104Init();
void gui4106Init(int64_t family);  // one of `FBStartID`
void gui41Init(int64_t id);

bool GetIsShowRedPoint_SLT();  // one of the families can be fought now
