// The treasure hunt of the gold mine.
#pragma once

// Opens its dialog over the mine, if that is open.
void SMGui22_02();
