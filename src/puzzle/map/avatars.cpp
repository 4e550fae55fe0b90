// The friends on the map, each beside their furthest level. Several on one level form a stack that a tap spreads.
#include "engine/action.h"
#include "puzzle/map/map_view.h"
#include "puzzle/windows/parts.h"
#include "social/friend_list.h"

namespace puzzle {

static constexpr double FRIEND_DISTANCE = 58, PAST_THE_SAIL = 40, STACKED = 5, SPREAD = 30;

// The friends by their furthest level, those with more stars first. If there are too many, the strongest are shown.
static std::map<int64_t, std::vector<FriendEntry>> friendsByLevel() {
    constexpr size_t ON_A_LEVEL = 5, ON_A_PAGE = 25;
    std::map<int64_t, std::vector<FriendEntry>> stacks;
    std::map<int, size_t> onPage;
    for (const FriendEntry& one : getAllSocials())
        if (one.MaxMapId >= MIN_MAPID && one.MaxMapId <= MAX_MAPID && stacks[one.MaxMapId].size() < ON_A_LEVEL &&
            ++onPage[pageOf(one.MaxMapId)] <= ON_A_PAGE)
            stacks[one.MaxMapId].push_back(one);
    for (auto& [level, stack] : stacks) std::ranges::stable_sort(stack, std::greater(), &FriendEntry::MaxStart);
    return stacks;
}

void MapView::showfriendship() {
    if (friends) friends->remove();
    friends = marks->add(make<Node>());
    for (auto& [level, here] : friendsByLevel()) {
        // Friends at the level after the player's own stand further away, because the sail of the player's raft reaches
        // up there.
        const double distance = FRIEND_DISTANCE + (level == furthest + 1 ? PAST_THE_SAIL : 0);
        const auto stack = friends->add(at(make<Node>(), placeBeside(level, distance)));
        stack->tag = int(level);
        const double step = spreadStacks.contains(stack->tag) ? SPREAD : STACKED;
        for (int place = 0; const FriendEntry& one : here) {
            const auto avatar = stack->add(at(loadLayout("Gui27", "friend"), {0, place * step}), -place);
            avatar->tag = place++;
            avatar->fleeting = here.size() > 1;  // the friends' portraits cover each other on purpose
            avatar->child("button")->tag = int(level);
            showPlayer(*avatar, one.FriendId, one.FriendName, one.FriendFace, one.VipLevel);
            avatar->child<Label>("stars")->set("★" + std::to_string(one.MaxStart));
        }
    }
}

void MapView::overlapanimation(int wayPoint) {
    const bool spread = !spreadStacks.erase(wayPoint);
    if (spread) spreadStacks.insert(wayPoint);
    for (const NodePtr& avatar : friends->childWithTag(wayPoint)->children())
        avatar->run(moveTo(.1, {0, avatar->tag * (spread ? SPREAD : STACKED)}));
}

}  // namespace puzzle
