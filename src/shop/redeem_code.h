// The dialog in which players redeem a gift code.
#pragma once

class TextField;

// Opens the dialog. If the code comes from an item in the bag, the paste button inserts `code` instead of the
// clipboard's text.
void SMGui0129Init(const std::string& code = "");

// ---- Functions for gift codes that the town's dialog uses as well
void sendRewardCode(const std::string& code, size_t mostBytes);  // sends the code, or says what is wrong with it
void pasteRewardCode(TextField& input, const std::string& copied);
const char* rewardCodeRefusal(int64_t error);
