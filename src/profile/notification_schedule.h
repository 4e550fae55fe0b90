// Reminders that the device shows while the game is closed or in the background.
#pragma once

// Deletes the pending notification with that id (profile/notification_ids.h). While the player is logged in, it is
// scheduled again for the next time at which there is a reason for it.
void QV_AlarmNotify(int id);
void scheduleAllReminders();  // schedules every reminder when the game goes to the background
