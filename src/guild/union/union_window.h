// The base of all windows for members of a union, with the functions that several of them need.
#pragma once

#include "guild/union/union_info.h"
#include "guild/union/union_requests.h"
#include "ui/view.h"

// Redraws itself when new data arrives, and shows only what the player's rank in the union allows. Closes when the
// player has no union any more.
class UnionWindow : public View {
public:
    UnionWindow(UnionLook look, const std::string& layout, const std::string& stackName = "");

protected:
    // Stores the union's data whenever the server's answer reaches this slot, and shows `toast` each time.
    void takeIn(Slot<Value>& slot, const std::string& toast = "");
    // Returns whether the player's rank in the union allows an action. If not, shows the text `refusal`.
    static bool allowed(UnionRight right, const std::string& refusal = "你没权限");
    const OwnUnion& own() const { return holder.selfUnion; }

    // Handles the server's answers about members and applicants. For windows that list members.
    void hearMemberAnswers();
    void leave();
    void dissolve();
    void review(int place, bool accepted);
    void refuseAll();

    // Fill the window's lists of members, unions, log entries and applicants.
    void showMembers();
    void showRanking();
    void showLog();
    void showApplicants();

    const UnionLook look;
    UnionHolder& holder;

private:
    int64_t shownIntake, shownPost;
};

constexpr int UNION_RULES = 9, TOWN_UNION_RULES = 13;  // numbers of the texts that explain unions

// Asks the server for the player's union, and calls `then` if there is one. Used when a script or test opens a union
// screen by its name, since no data was requested before.
void withOwnUnion(UnionLook look, std::function<void()> then);
