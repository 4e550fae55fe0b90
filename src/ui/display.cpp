/*
 * Turns the game's numbers and ids into what players see: picture names, colours, short texts for
 * amounts and times, and the looks of heroes, goods and equipment. The functions keep no state of
 * their own; those that take an id look it up in `Repository`. Many accept values outside the
 * expected range and fall back to a default picture, the nearest colour or an empty result, so
 * callers need not check first. At the end are two helpers that close windows and hide nodes by
 * channel.
 */
#include "ui/display.h"

#include "engine/director.h"
#include "engine/pictures.h"
#include "host/log.h"
#include "net/channels.h"
#include "net/record.h"
#include "runtime/game_clock.h"
#include "runtime/repository.h"
#include "runtime/text.h"
#include "ui/scene.h"
#include "ui/toast.h"
#include "ui/window_stack.h"

// ---- Names of pictures

std::string getGui71FlagSpriteFrame(int flag) {
    // Flags 1 to 3 give pictures 159 to 161. Any other flag is logged and gets the picture of flag
    // 1.
    const bool known = flag >= 1 && flag <= 3;
    if (!known) dlog("[getGui71FlagSpriteFrame] flag error");
    return numbered("QVUI71_%d.png", known ? 158 + flag : 159);
}

// The 0 before the number is fixed and the range is not checked, so this expects a single digit.
// `GetCardQualityFrame` guards it for qualities outside 1 to 6.
std::string GetQualityBlankSF(int quality) { return numbered("SMCommon06_0%d.png", quality); }

std::string GetCardQualityFrame(int quality) {
    return quality >= 1 && quality <= 6 ? GetQualityBlankSF(quality) : "SMGUI02_41.png";
}

std::string getCardTypeFrame(int type) {
    // The pictures are not in the order of the types: type 3 has number 31 and type 4 has 30.
    constexpr std::array FRAMES{"SMCommon03_32.png", "SMCommon03_33.png", "SMCommon03_31.png", "SMCommon03_30.png"};
    return type >= 1 && type <= 4 ? FRAMES[size_t(type - 1)] : "";
}

std::string getVipLevelIconSpriteFrame(int level) {
    // Levels up to 13 follow a row, so level 13 gives 53, and negative levels count as 0. Level 14
    // has picture 55, and all above it share 61.
    return numbered("QVUI51_%d.png", level <= 13 ? 40 + std::max(level, 0) : level == 14 ? 55 : 61);
}

std::string GetSF(const std::string& picture) { return pictureExists(picture) ? picture : "Arms_001.png"; }

ServerStatus getServerStatuSpriteFrame(int status) {
    constexpr std::array<ServerStatus, 3> STATES{
        {{"SMGUI00_24.png", "流畅"}, {"SMGUI00_23.png", "拥挤"}, {"SMGUI00_25.png", "维护"}}};
    // An unknown status is shown like status 1.
    return STATES[status >= 1 && status <= 3 ? size_t(status - 1) : 0];
}

// ---- Stars and colours

void SetStarNode(Node& node, int count) {
    // Each node stands for a whole rating, so at most one is visible: a count of 3 shows only
    // "star3", and 0 or 7 shows none.
    for (int star = 1; star <= 6; ++star) node.child("star" + std::to_string(star))->visible = star == count;
}

Colour qualityColour(int quality) {
    constexpr std::array<Colour, 6> COLOURS{
        {{255, 255, 255}, {186, 255, 88}, {104, 240, 255}, {242, 95, 255}, {235, 118, 55}, {255, 84, 84}}};
    return COLOURS[size_t(std::clamp(quality, 1, 6) - 1)];
}

void SetQuaColor(Label& label, int quality) { label.colour = qualityColour(quality); }

// `first` is the picture number of the first place; the other two follow it. With first 8, place 2
// gives "_09" and place 3 gives "_10". The result tells whether the place has a medal.
bool showMedal(Node& row, int64_t place, const std::string& sheet, int first) {
    const auto medal = row.child<Sprite>("medal");
    medal->visible = place >= 1 && place <= 3;
    const int64_t number = first + place - 1;
    if (medal->visible) medal->show(sheet + (number < 10 ? "_0" : "_") + std::to_string(number) + ".png");
    return medal->visible;
}

// Builds one label from runs of different colours by wrapping each run in a colour mark and an end
// mark. The text of a run goes in unescaped.
std::shared_ptr<Label> createSpecialLabelTTF(const std::vector<TextSegment>& runs, double fontSize) {
    std::string marked;
    for (const TextSegment& run : runs) {
        char mark[16];
        std::snprintf(mark, sizeof mark, "[#%02x%02x%02x]", run.colour.r, run.colour.g, run.colour.b);
        marked += mark + run.text + "[/]";
    }
    auto label = make<Label>("", fontSize);
    label->rich = true;
    label->align = Align::Left;
    label->set(marked);
    return label;
}

// ---- Texts for numbers and times

std::string displayUnit(int64_t number, const std::string& unit) {
    // Any unit other than "万" is dropped and the plain number returned.
    if (unit != "万" || number < 10000) return std::to_string(number);
    if (number % 10000 == 0) return std::to_string(number / 10000) + unit;
    char text[32];
    // This rounds, unlike `currencyText`: 19960 becomes "2.0万" here and "1.9万" there.
    std::snprintf(text, sizeof text, "%.1f", double(number) / 10000);
    return text + unit;
}

std::string currencyText(int64_t amount, int64_t shortFrom) {
    if (amount < shortFrom) return std::to_string(amount);
    // Whole-number division cuts off the rest, so the text never shows more than a positive amount
    // really is. A zero after the point stays: 20000 gives "2.0万" if `shortFrom` allows it.
    int64_t tenths = amount / 1000;
    return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + "万";
}

std::string shortCount(int64_t count) {
    if (count < 100000) return std::to_string(count);
    const bool huge = count >= 100000000;
    // Counts in tenths of the unit. 123456 gives 123 and so "12.3万"; 1234567 gives 1234, which is
    // 1000 or more, so the decimal is dropped: "123万".
    const int64_t tenths = count / (huge ? 10000000 : 1000);
    const bool whole = tenths % 10 == 0 || tenths >= 1000;
    return std::to_string(tenths / 10) + (whole ? "" : "." + std::to_string(tenths % 10)) + (huge ? "亿" : "万");
}

// Progress beyond the goal is capped: 150000 of 120000 reads "12万/12万".
std::string goalText(int64_t have, int64_t need) { return shortCount(std::min(have, need)) + "/" + shortCount(need); }

std::string GetStrRemainingTime(int64_t endTime) {
    // A time already past counts as zero days and zero seconds.
    const int64_t left = std::max<int64_t>(endTime - gameTime(), 0);
    return std::to_string(left / ONE_DAY_SEC) + "天" + clockText(left % ONE_DAY_SEC);
}

double getDisTwoPoint(Vec2 a, Vec2 b) { return (a - b).length(); }

std::vector<std::string> GetFormatArrMessage(const std::string& text) { return str2tab(text); }

// ---- Heroes, goods and equipment

std::optional<ThingLook> lookOf(int64_t id) {
    // The first table that knows the id wins. A hero's stars also serve as its quality, and goods
    // have no stars.
    if (auto hero = Repository.Card[id])
        return ThingLook{hero->Name, hero->Note, hero->Picture, hero->Star, hero->Star};
    if (auto goods = Repository.Goods[id]) return ThingLook{goods->Name, goods->Note, goods->Icon, goods->Quality, 0};
    if (auto item = Repository.Item[id])
        return ThingLook{item->Name, item->Note, item->Icon, item->Quality, item->Star};
    return {};
}

std::shared_ptr<Layout> showCommonRewardTips(const NodePtr& parent, int64_t id, int64_t amount,
                                             const std::string& timeline) {
    constexpr std::array<Colour, 6> COLOURS{
        {{255, 255, 255}, {117, 166, 54}, {45, 176, 224}, {214, 110, 236}, {233, 170, 43}, {255, 84, 84}}};
    auto tip = loadLayout("SMGui21.04");
    tip->position = {160, 240};
    int quality = 1;
    // An id that matches nothing below keeps the layout's own text and quality 1.
    std::string text = tip->child<Label>("text")->text;
    // For a hero, `amount` is not a count but the quality that picks the colour.
    if (id == 1) text = "获得金币" + std::to_string(amount) + "个";
    else if (id == 2) text = "获得钻石" + std::to_string(amount) + "个";
    else if (auto hero = Repository.Card[id]) text = "获得武将" + hero->Name, quality = int(amount);
    else if (auto goods = Repository.Goods[id])
        text = "获得" + goods->Name + std::to_string(amount) + "个", quality = goods->Quality;
    else if (auto item = Repository.Item[id]) text = "获得新装备" + item->Name + "已收入背包", quality = item->Quality;
    showOnPlate(tip, text, COLOURS[size_t(std::clamp(quality, 1, 6) - 1)], tip->seconds(timeline), parent);
    tip->play(timeline);
    return tip;
}

// ---- Closing windows, and hiding nodes by distribution channel

void popToCurrSceneTopLayer() {
    // The home scene takes precedence; if neither window exists, nothing is closed.
    if (SceneTable["homeScene"]) mGuiMgr.popToGui("SceneTable.homeScene");
    else if (mGuiMgr.CheckGuiExist("gui21Table.gamelayer")) mGuiMgr.popToGui("gui21Table.gamelayer");
}

void HideNodeWithChannel(int channel, const NodePtr& node) {
    // Only hides: on other channels the node keeps its visibility, and a null node is ignored.
    if (node && GET_CHANNEL_PACKAGE() == channel) node->visible = false;
}
