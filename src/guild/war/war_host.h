// The fight of two armies for a city, and its result.
#pragma once

// Opens the fight for a city as a scene of its own, and ends the fight on the main screen. Called after the server's
// answer to `countryWarReadyGo`.
void SMGui100_init(int city);
