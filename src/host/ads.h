// The device's ad service.
#pragma once

// Mode 1 prepares an advertisement, 2 shows one. What becomes of it arrives as a text: "100002" watched to the end,
// "100001" there is none. The desktop has none to show.
void cShowAds(int mode);
inline std::function<void(const std::string& result)> ShowAdsCallback;
