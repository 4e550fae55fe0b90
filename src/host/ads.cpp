#include "host/ads.h"

#include "host/main_thread.h"

void cShowAds(int mode) {
    if (mode == 2)
        postToMain([] {
            if (ShowAdsCallback) ShowAdsCallback("100001");
        });
}
