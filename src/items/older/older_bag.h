// The older bag screen: goods by kind, each with its use or the way to where it is spent.
#pragma once

void gui20Init();
