// The older mail screen.
#pragma once

void gui48Init();
