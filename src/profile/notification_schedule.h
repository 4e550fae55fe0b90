// Reminders that reach the player's device while he is away.
#pragma once

// Drops the pending notification of an id (profile/notification_ids.h) and, while the player is in the game, sets it to
// the next moment at which its reason holds.
void QV_AlarmNotify(int id);
void scheduleAllReminders();  // when the game goes to the background
