// The ways into the activities that the town offers.
#pragma once

void gui36Init();             // monthly sign-in
void gui71Init(int tab = 1);  // hub of activities; tab 4 has the month cards
void gui7120Init();           // hub of daily activities
void gui72Init();             // seven-day sign-in
void gui7202Init();           // a new player's super activity
void gui7210Init();           // a festival's super activity
void gui76Init();             // seven-day goals
