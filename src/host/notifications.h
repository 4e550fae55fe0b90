// Local notifications: short texts that reach the player's desktop at a set time.
#pragma once

struct Notification {
    int id = 0;
    std::string title, text;
    double at = 0;      // by the device's clock
    double repeat = 0;  // seconds until it comes again; 0 for once
};

// One with the same id is replaced.
void scheduleNotification(Notification notification);
void cancelNotification(int id);
void cancelNotifications();
const std::map<int, Notification>& scheduledNotifications();

// The name under which pushed notifications reach this device. A desktop keeps it as the setting "PushAlias".
void cPushBindAlise(const std::string& alias);

// Shows what is due; the game calls it each second. Each one shown is added to notifications.log in the data folder.
void showDueNotifications();
