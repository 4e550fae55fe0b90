// What the screens and tabs of the activities share: they follow the records and the day, and list rewards in rows.
#pragma once

#include "shop/activities/activity_rules.h"
#include "ui/view.h"

struct ClaimRow {
    int number;         // the tag of its button
    std::string title;  // rich text
    std::vector<Reward> rewards;
    GoalState goal;
    std::string button = "领取";
    std::string mark = {};         // a word on its corner
    bool forSale = false;          // its button stays, also while the player can't buy
    std::string waits = "未达成";  // stands there while nothing can be claimed, unless the goal shows a fraction
};

std::string setOff(int64_t number);           // within a row's title
std::string inFestivalCoins(int64_t amount);  // rich text, with their icon

class ActivityView : public View {
protected:
    template <class... Arguments>
    explicit ActivityView(const Arguments&... layoutAndStackName) : View(layoutAndStackName...) {
        follow();
    }

    // Into the table `claims`, taken ones last. Their buttons call that handler.
    void showClaims(const std::string& handler, std::vector<ClaimRow> rows);
    // Into the seven tiles of the layout "QVGui71.days".
    void showDays(const std::string& handler, std::vector<ClaimRow> days);
    // Of the layout "QVGui71.banner".
    void showBanner(const std::string& picture, const std::string& title, const std::string& note);
    void showStatus(const std::string& words) { child<Label>("status")->set(words); }

    // The answers to claims.
    void claimed(const Value& answer);
    void answered(int64_t error, const Value& answer);

private:
    void follow();
    void showClaim(Node& node, int row);

    std::vector<ClaimRow> claims;
    std::string claimHandler;
};

int64_t heroOfReward(const Reward& reward);  // 0 for one that is neither a hero nor his fragments
// As `showRewardCells`; a tap on a hero or on his fragments opens his page.
void showActivityRewards(Node& parent, const std::string& name, const std::vector<Reward>& rewards);
// Lets him stand in the node, in place of the one before.
void showActivityHero(Node& place, int64_t hero, double scale);
