// How screens draw and word common things: qualities, stars, amounts, remaining times.
#pragma once

#include "engine/label.h"
#include "engine/layout.h"
#include "engine/sprite.h"

struct TextSegment;

// ---- Pictures by name. Each number outside its range gives the first one of its family.
std::string getGui71FlagSpriteFrame(int flag);      // 1 to 3
std::string GetCardQualityFrame(int quality = 0);   // the border of 1 to 6; a plain one for any other
std::string GetQualityBlankSF(int quality);         // the same for those who know that it is 1 to 6
std::string getCardTypeFrame(int type);             // jobs 1 to 4; "" for any other
std::string getVipLevelIconSpriteFrame(int level);  // 0 to 15
std::string GetSF(const std::string& picture);      // the picture, or the stand-in for a missing one
struct ServerStatus {
    const char *picture, *text;
};
ServerStatus getServerStatuSpriteFrame(int status);  // 1 fluent, 2 crowded, 3 closed

// ---- Stars and colours
// Shows `count` stars of the members star1 to star6; none outside 1 to 6.
void SetStarNode(Node& node, int count);
Colour qualityColour(int quality);            // of names, 1 to 6
void SetQuaColor(Label& label, int quality);  // for names on dark ground
// The member `medal` of a ranking's row. False for a place behind the third, which has none. `first` is the number of
// the golden one on its sheet of pictures.
bool showMedal(Node& row, int64_t place, const std::string& sheet = "SMCommon09", int first = 21);

// Runs of several colours as one label.
std::shared_ptr<Label> createSpecialLabelTTF(const std::vector<TextSegment>& runs, double fontSize = 11);

// ---- Numbers and times
// Of a purse: 123.4万 from `shortFrom` on, never rounded up.
std::string currencyText(int64_t amount, int64_t shortFrom = 1000000);
std::string displayUnit(int64_t number, const std::string& unit = "万");  // 12.3万
std::string goalText(int64_t have, int64_t need);                         // "3/5"; a goal that is reached stays "5/5"
std::string shortCount(int64_t count);             // under an icon: 12.3万, 1234万, 9.8亿, never rounded up
std::string GetStrRemainingTime(int64_t endTime);  // "1天01:01:01"
double getDisTwoPoint(Vec2 a, Vec2 b);
// One character an entry, so that texts can appear one by one.
std::vector<std::string> GetFormatArrMessage(const std::string& text);

// ---- Things
// Name, picture and quality of whatever an id names: hero, goods or piece of equipment.
struct ThingLook {
    std::string name, note, picture;
    int quality = 0, star = 0;
};
std::optional<ThingLook> lookOf(int64_t id);
// One line about what the player has gained: 1 gold coins, 2 diamonds, or the id of a thing.
std::shared_ptr<Layout> showCommonRewardTips(const NodePtr& parent, int64_t id, int64_t amount,
                                             const std::string& timeline = "open");

// ---- Ways
void popToCurrSceneTopLayer();  // back to the town or the campaign map
void HideNodeWithChannel(int channel, const NodePtr& node);
