// The older bag screen.
#pragma once

void gui20Init();
