// The older screen of daily tasks and achievements.
#pragma once

void gui15Init();
