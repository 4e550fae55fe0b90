// Starts and ends the scripts of the guide's steps.
#pragma once

#include "quests/guide/guide_state.h"

// Runs a step's script, unless that step is running or the current guide task still waits for its stage.
void startRookieStep(int64_t step);
// The first guard boss has won: the guide shows what helps, and leads on once the heroes would beat him.
void guardBossHasWon();
void checkTeamStrength();  // with each stage
void resumeGuide();        // when the main screen opens
// Points to the banner, once a login if its task can be accepted and hasn't been, and whenever it can be claimed.
void offerGuideTask();
void stopGuide();       // ends the script, with its dialogue and finger
bool guideIsLeading();  // a script is under way

void loadGuideRun();
