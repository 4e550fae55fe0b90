// Shares pictures with the player's friends. On a desktop the picture lands in the folder `shares` of the data folder,
// for him to pass on.
#pragma once

// False where the device has nothing to share with.
bool canShareToTimeline();
// `done` gets 0 for a success, on the main thread and never before this returns.
void shareToTimeline(const std::string& title, const std::string& text, const std::string& picture,
                     std::function<void(int result)> done);

// A message for one chat. Whoever opens the game through it is given `extension`: see `cCheckAppData`. A desktop puts
// the description on the clipboard, and the whole message into `shares/message.json`.
void cAppDataShareToSceneSession(const std::string& title, const std::string& description,
                                 const std::string& extension);

// Moves a picture into the device's album, the folder `album` of the data folder. False if that fails.
bool cSaveImageToGallery(const std::string& picture);

struct Shared {
    std::string title, text, file;
};
const std::vector<Shared>& sharedPictures();  // of this run, in order
