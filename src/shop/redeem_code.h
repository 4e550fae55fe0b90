// The dialog in which a code word is exchanged for its reward.
#pragma once

class TextField;

// With a `code`, which came from the bag, the paste button fills in that instead of the clipboard's text.
void SMGui0129Init(const std::string& code = "");

// ---- What the older dialog does in the same way
void sendRewardCode(const std::string& code, size_t mostBytes);  // or says what is wrong with it
void pasteRewardCode(TextField& input, const std::string& copied);
const char* rewardCodeRefusal(int64_t error);
