// The battle of two armies for a city, and its result.
#pragma once

// After the answer to `countryWarReadyGo`: ends the running fight and loads this one as a scene of its own.
void SMGui100_init(int city);
