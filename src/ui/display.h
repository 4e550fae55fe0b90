// Pictures, colours and texts that many screens share: qualities, stars, amounts, remaining times.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/sprite.h"

struct TextSegment;

// ---- Names of pictures. A number outside the given range returns the first picture of its family, unless noted.
std::string getGui71FlagSpriteFrame(int flag);      // a flag that marks a tab; `flag` is 1 to 3
std::string GetCardQualityFrame(int quality = 0);   // the border of a quality from 1 to 6; a plain border for any other
std::string GetQualityBlankSF(int quality);         // the border of a quality, which must be 1 to 6
std::string getCardTypeFrame(int type);             // the sign of a hero's job; `type` is 1 to 4, "" for any other
std::string getVipLevelIconSpriteFrame(int level);  // the icon of a VIP level from 0 to 15
std::string GetSF(const std::string& picture);      // the picture, or a substitute if it is missing
struct ServerStatus {
    const char *picture, *text;
};
// A server's status: 1 running smoothly, 2 crowded, 3 closed for maintenance.
ServerStatus getServerStatuSpriteFrame(int status);

// ---- Stars and colours
// Shows the member star1 to star6 that has `count` stars; hides all of them if `count` isn't 1 to 6.
void SetStarNode(Node& node, int count);
Colour qualityColour(int quality);            // the colour of names with that quality, 1 to 6
void SetQuaColor(Label& label, int quality);  // colours a name by its quality
// Shows the medal of a ranking's row in its member `medal`. Returns false for places behind the third, which have no
// medal. `first` is the number of the golden medal among the pictures of `sheet`.
bool showMedal(Node& row, int64_t place, const std::string& sheet = "SMCommon09", int first = 21);

// Returns one label with runs of text in several colours.
std::shared_ptr<Label> createSpecialLabelTTF(const std::vector<TextSegment>& runs, double fontSize = 11);

// ---- Texts for numbers and times
// Returns an amount of money as a text. From `shortFrom` on the text is short, such as 123.4万, and never rounded up.
std::string currencyText(int64_t amount, int64_t shortFrom = 1000000);
std::string displayUnit(int64_t number, const std::string& unit = "万");  // an amount in short form, such as "12.3万"
// Progress towards a goal: "3/5". A goal that is exceeded stays "5/5".
std::string goalText(int64_t have, int64_t need);
std::string shortCount(int64_t count);  // the number under an icon: 12.3万, 1234万, 9.8亿, never rounded up
std::string GetStrRemainingTime(int64_t endTime);  // the remaining time, such as "1天01:01:01"
double getDisTwoPoint(Vec2 a, Vec2 b);
// Splits a text into its characters, so that they can appear one by one.
std::vector<std::string> GetFormatArrMessage(const std::string& text);

// ---- Heroes, goods and equipment
// Name, picture and quality of the hero, goods or piece of equipment with this id.
struct ThingLook {
    std::string name, note, picture;
    int quality = 0, star = 0;
};
std::optional<ThingLook> lookOf(int64_t id);
// Shows one line about a reward. `id` is 1 for gold coins, 2 for diamonds, or the id of a hero, goods or piece of
// equipment.
std::shared_ptr<Layout> showCommonRewardTips(const NodePtr& parent, int64_t id, int64_t amount,
                                             const std::string& timeline = "open");

// ---- Closing windows, and hiding nodes by distribution channel
void popToCurrSceneTopLayer();  // closes all windows above the town or the campaign map
void HideNodeWithChannel(int channel, const NodePtr& node);
