// The device's service for advertisements. A desktop never has any to show.
#pragma once

// Loads an advertisement (mode 1) or shows it (mode 2). `ShowAdsCallback` gets the result of mode 2: "100002" if the
// player has watched it to the end, "100001" if there was none. Without a mode, the service may show an advertisement
// that earns the player nothing, and reports no result.
void cShowAds(int mode = 0);
inline std::function<void(const std::string& result)> ShowAdsCallback;
constexpr bool hasAds = false;  // true if this build can show advertisements
