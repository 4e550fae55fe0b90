// The dialog with the sound switches and version, and with a page on which the player reports a problem or suggests
// something.
#pragma once

// `report` opens the page for suggestions.
void ShowBugFeedback(bool report = false);

inline std::string UpLoadUrl;  // where reports go; "" while there is no such place
