// The base of all activity screens and tabs. It updates them when records or the day change, and lists rewards in rows.
#pragma once

#include "shop/activities/activity_rules.h"
#include "ui/view.h"

struct ClaimRow {
    int number;         // tag of the row's button
    std::string title;  // the title of the row, as rich text
    std::vector<Reward> rewards;
    GoalState goal;
    std::string button = "领取";
    std::string mark = {};         // a word in the corner of the row
    bool forSale = false;          // shows the row's button even while the player can't buy the offer
    std::string waits = "未达成";  // the text in a row while nothing can be claimed, unless the goal shows a fraction
};

std::string setOff(int64_t number);           // highlights a number in a row's title
std::string inFestivalCoins(int64_t amount);  // an amount of festival coins as rich text with their icon

class ActivityView : public View {
protected:
    template <class... Arguments>
    explicit ActivityView(const Arguments&... layoutAndStackName) : View(layoutAndStackName...) {
        follow();
    }

    // Lists rewards in the table `claims`; claimed ones come last. Their buttons call `handler`.
    void showClaims(const std::string& handler, std::vector<ClaimRow> rows);
    // Shows seven days in the tiles of the layout "QVGui71.days".
    void showDays(const std::string& handler, std::vector<ClaimRow> days);
    // Fills the layout "QVGui71.banner".
    void showBanner(const std::string& picture, const std::string& title, const std::string& note);
    void showStatus(const std::string& words) { child<Label>("status")->set(words); }

    // Handle the server's answers after the player has claimed a reward.
    void claimed(const Value& answer);
    void answered(int64_t error, const Value& answer);

private:
    void follow();
    void showClaim(Node& node, int row);

    std::vector<ClaimRow> claims;
    std::string claimHandler;
};

// The hero whom a reward contains, whole or as fragments; 0 if it contains none.
int64_t heroOfReward(const Reward& reward);
// Shows rewards as `showRewardCells` does. A tap on a hero or a hero's fragments also opens the hero's page.
void showActivityRewards(Node& parent, const std::string& name, const std::vector<Reward>& rewards);
// Shows the hero's figure in a node, in place of the one before.
void showActivityHero(Node& place, int64_t hero, double scale);
