// The dialog with the sound switches and the version. On a second page players can report a problem or make a
// suggestion.
#pragma once

// Opens the dialog; `report` opens it on the page for suggestions.
void ShowBugFeedback(bool report = false);

inline std::string UpLoadUrl;  // address that receives the reports; "" if there is none
