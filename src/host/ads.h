// The device's ad service.
#pragma once

// Mode 1 prepares an advertisement, 2 shows one. What becomes of it arrives as a text: "100002" watched to the end,
// "100001" there is none. Without a mode it may show one that earns nothing, and tells nobody. The desktop has none to
// show.
void cShowAds(int mode = 0);
inline std::function<void(const std::string& result)> ShowAdsCallback;
inline bool hasAds = false;  // whether there can be any
