// Starts and ends the scripts of the guide's steps.
#pragma once

#include "quests/guide/guide_state.h"

// Runs the script of a step, unless the step is already running or its task still waits for a stage.
void startRookieStep(int64_t step);
// Called when the first guard boss has beaten the player. The guide shows how to become stronger, and goes on once the
// heroes would beat the boss.
void guardBossHasWon();
void checkTeamStrength();  // called after each stage: checks whether the heroes would now beat the guard boss
void resumeGuide();        // continues the guide when the main screen opens
// Lets the guide's finger point to the banner: once per login if the guide task can be accepted, and always if its
// reward can be claimed.
void offerGuideTask();
void stopGuide();       // ends the running script and removes its dialogue and finger
bool guideIsLeading();  // true while a script runs

void loadGuideRun();
