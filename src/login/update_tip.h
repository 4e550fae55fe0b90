// The tip that announces a new version on the login scene, a limited number of times for each version of the tip.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Counts and keeps the tip, fetches its picture, and shows it if the login scene stands.
void VersionCheckCallback(const Value& tip);
// Shows the tip that waits, if there is one.
void checkUpdateAndShowTip(const NodePtr& parent = {});
// A tip was shown in this run, or the login scene has looked for one.
extern bool haveShowUpdateTip;

// Opens the tip's window with the buttons of `warn` 1 to 3. A picture from `path` takes the place of its own.
void showUpdateTips(const NodePtr& parent, int64_t warn, const std::string& text, int64_t look,
                    const std::string& path);
