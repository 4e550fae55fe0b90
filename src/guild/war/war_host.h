// The fight of two armies for a city, and its result.
#pragma once

// Called after the answer to `countryWarReadyGo`. Ends the running fight and opens this one as a scene of its own.
void SMGui100_init(int city);
