// The base of all that a member of a union sees, with what he can do from several windows.
#pragma once

#include "guild/union/union_info.h"
#include "guild/union/union_requests.h"
#include "ui/view.h"

// It shows each answer that its holder takes in and what the player's post allows. It closes when he is in no union any
// more.
class UnionWindow : public View {
public:
    UnionWindow(UnionLook look, const std::string& layout, const std::string& stackName = "");

protected:
    // The slot's answers go into the holder, with that toast.
    void takeIn(Slot<Value>& slot, const std::string& toast = "");
    // Shows the refusal where the player's post lacks the right.
    static bool allowed(UnionRight right, const std::string& refusal = "你没权限");
    const OwnUnion& own() const { return holder.selfUnion; }

    // For the screens that list members: they hear the answers of what follows, and of a member's window.
    void hearMemberAnswers();
    void leave();
    void dissolve();
    void review(int place, bool accepted);
    void refuseAll();

    // Each fills the table of its name: `members`, `ranking`, `log`, `applicants`.
    void showMembers();
    void showRanking();
    void showLog();
    void showApplicants();

    const UnionLook look;
    UnionHolder& holder;

private:
    int64_t shownIntake, shownPost;
};

constexpr int UNION_RULES = 9, TOWN_UNION_RULES = 13;  // the numbers of their texts

// Asks for the player's union, and calls `then` if he has one: for openers, which begin with nothing held.
void withOwnUnion(UnionLook look, std::function<void()> then);
