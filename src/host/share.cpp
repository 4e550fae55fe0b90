#include "host/share.h"

#include <filesystem>

#include "host/clock.h"
#include "host/data_folder.h"
#include "host/main_thread.h"
#include "host/settings.h"

static std::vector<Shared> shared;
const std::vector<Shared>& sharedPictures() { return shared; }

bool canShareToTimeline() { return settings().get("noSharing") != true; }

void shareToTimeline(const std::string& title, const std::string& text, const std::string& picture,
                     std::function<void(int)> done) {
    const std::string file = dataPath("shares/" + std::to_string(int64_t(hostClock.now())) + ".png");
    std::error_code error;
    std::filesystem::rename(picture, file, error);
    if (!error) shared.push_back({title, text, file});
    postToMain([done = std::move(done), failed = bool(error)] { done(failed ? 1 : 0); });
}
