// The town's screens of the four families of trials: the overview, the levels of a family, and the page of one trial.
#pragma once

void gui4104Init();
void gui4106Init(int64_t family);  // shows the levels of a family of trials, one of `FBStartID`
void gui41Init(int64_t id);

bool GetIsShowRedPoint_SLT();  // true if a trial can be fought now
