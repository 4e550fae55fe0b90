// Shares pictures with the player's friends. On a desktop the picture lands in the folder `shares` of the data folder,
// for him to pass on.
#pragma once

// False where the device has nothing to share with.
bool canShareToTimeline();
// `done` gets 0 for a success, on the main thread and never before this returns.
void shareToTimeline(const std::string& title, const std::string& text, const std::string& picture,
                     std::function<void(int result)> done);

struct Shared {
    std::string title, text, file;
};
const std::vector<Shared>& sharedPictures();  // of this run, in order
