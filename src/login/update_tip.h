// The tip that announces a new version on the login scene. Each version of the tip is shown a limited number of times.
#pragma once

#include "engine/node.h"
#include "host/value.h"

// Stores the tip of the version check and counts it, downloads its picture, and shows it if the login scene is open.
void VersionCheckCallback(const Value& tip);
// Shows the tip about a new version if one is waiting.
void checkUpdateAndShowTip(const NodePtr& parent = {});
// True if the tip about a new version was shown in this run, or if the login scene has already checked for one.
extern bool haveShowUpdateTip;

// Opens the window of the tip about a new version. `warn` (1 to 3) chooses its buttons. `path` names a picture that
// replaces the usual one.
void showUpdateTips(const NodePtr& parent, int64_t warn, const std::string& text, int64_t look,
                    const std::string& path);
