// Shares pictures with the player's friends. On a desktop, pictures are saved in the folder `shares` of the data
// folder, and the player can send them from there.
#pragma once

// False if the device has no way of sharing.
bool canShareToTimeline();
// Shares a picture. `done` gets 0 if that succeeded. It is called on the main thread, after this function has returned.
void shareToTimeline(const std::string& title, const std::string& text, const std::string& picture,
                     std::function<void(int result)> done);

// Sends a message to one chat. A friend who opens the game through it gets `extension` from `cCheckAppData`. A desktop
// copies the description to the clipboard and writes the whole message to `shares/message.json`.
void cAppDataShareToSceneSession(const std::string& title, const std::string& description,
                                 const std::string& extension);

// Moves a picture to the device's album, which is the folder `album` of the data folder. Returns false if that fails.
bool cSaveImageToGallery(const std::string& picture);

struct Shared {
    std::string title, text, file;
};
const std::vector<Shared>& sharedPictures();  // the pictures that were shared in this run, in their order
