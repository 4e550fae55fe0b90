// Notifications that appear on the player's desktop at a set time.
#pragma once

struct Notification {
    int id = 0;
    std::string title, text;
    double at = 0;      // when the notification appears, by the device's clock
    double repeat = 0;  // seconds between repetitions; 0 for none
};

// Schedules a notification. Replaces one with the same id.
void scheduleNotification(Notification notification);
void cancelNotification(int id);
void cancelNotifications();
const std::map<int, Notification>& scheduledNotifications();

// Sets the name by which servers send notifications to this device. A desktop only stores it as the setting
// "PushAlias".
void cPushBindAlise(const std::string& alias);

// Shows all notifications whose time has come. The game calls it every second. Notifications are also written to
// notifications.log in the data folder.
void showDueNotifications();
