// The older friends screen, from which friends are also challenged to a friendly fight.
#pragma once

void gui40Init();
