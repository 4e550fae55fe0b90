// The popup that asks the player to install a new version of the app. It lists the changes of all major versions since
// the installed one.
#pragma once

// The release notes, with sections in tags: <head>, one for each major version such as <4>, and <end>.
inline std::string BIG_ANNOUNCEMENT;
// Returns the notes for the popup: the head, the sections of the newer major versions, the newest first, and the end.
std::string releaseNotes(const std::string& sections, int64_t currentMajor, int64_t newestMajor);
void GotoDownLoadAnnouncement();

void popUpLoadNewView();
void closepopUpLoadNewView();
void RefreshUpLoadNewView();

void loadNewApp();
