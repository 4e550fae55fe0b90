// The dialog in which a code word is exchanged for its reward.
#pragma once

// With a `code`, which came from `goods`, the paste button fills in that instead of the clipboard's text.
void SMGui0129Init(const std::string& code = "", int64_t goods = 0);
