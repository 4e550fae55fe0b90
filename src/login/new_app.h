// The popup that asks for a new version of the program itself, with the notes of the major versions since this one.
#pragma once

// Sections in tags: <head>, one for each major version such as <4>, and <end>.
inline std::string BIG_ANNOUNCEMENT;
// The head, the sections from the newest version down to the one after `current`, and the end.
std::string releaseNotes(const std::string& sections, int64_t currentMajor, int64_t newestMajor);
void GotoDownLoadAnnouncement();

void popUpLoadNewView();
void closepopUpLoadNewView();
void RefreshUpLoadNewView();

void loadNewApp();
