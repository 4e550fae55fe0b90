#include "host/notifications.h"

#include <fstream>

#include "host/clock.h"
#include "host/data_folder.h"
#include "host/desktop.h"
#include "host/process.h"
#include "host/settings.h"

namespace {
std::map<int, Notification> waiting;

void show(const Notification& notification) {
    std::ofstream(dataPath("notifications.log"), std::ios::app)
        << int64_t(notification.at) << '\t' << notification.title << '\t' << notification.text << '\n';
    if (onDesktop) startProgram({"notify-send", "--", notification.title, notification.text});
}
}  // namespace

void scheduleNotification(Notification notification) { waiting[notification.id] = std::move(notification); }

void cancelNotification(int id) { waiting.erase(id); }

void cancelNotifications() { waiting.clear(); }

const std::map<int, Notification>& scheduledNotifications() { return waiting; }

void cPushBindAlise(const std::string& alias) { settings().set("PushAlias", alias); }

void showDueNotifications() {
    for (auto it = waiting.begin(); it != waiting.end();) {
        Notification& next = it->second;
        if (next.at > hostClock.now()) {
            ++it;
            continue;
        }
        show(next);
        if (next.repeat > 0) {
            // If several repetitions were missed, only one notification is shown.
            next.at += next.repeat * (std::floor((hostClock.now() - next.at) / next.repeat) + 1);
            ++it;
        } else {
            it = waiting.erase(it);
        }
    }
}
