#include "host/share.h"

#include <filesystem>
#include <fstream>

#include "host/clock.h"
#include "host/data_folder.h"
#include "host/desktop.h"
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

void cAppDataShareToSceneSession(const std::string& title, const std::string& description,
                                 const std::string& extension) {
    copyText(description);
    const nlohmann::json message{{"title", title}, {"description", description}, {"extension", extension}};
    std::ofstream(dataPath("shares/message.json")) << message.dump(2) << "\n";
}

bool cSaveImageToGallery(const std::string& picture) {
    std::error_code error;
    std::filesystem::rename(picture, dataPath("album/" + std::filesystem::path(picture).filename().string()), error);
    return !error;
}
