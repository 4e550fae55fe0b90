// The base of the friends screens of the main screen and of the town: four tabs over one list of players. Each screen
// has its own layout and registers its buttons.
#pragma once

#include "social/friend_list.h"
#include "ui/view.h"

class FriendsView : public View {
public:
    void refresh() override;

protected:
    enum Tab { MY_FRIENDS = 1, RECOMMENDED, SEARCH, APPLICATIONS };
    FriendsView(const std::string& layout, const std::string& stackName);

    void showTab(Tab chosen, std::vector<FriendEntry> players = {});
    void act(int row);  // runs the action on the button of a player's row
    void giveToAll();
    void receiveAll();
    void askRecommended();
    void search();
    void answerAll(bool accept);
    virtual void showDetails(const Value& details) = 0;

    void opened() override;

    std::array<const char*, 4> whyEmpty{"好友多了，每日可获得大量体力、金币等资助！快去添加吧！",
                                        "暂时没有可推荐的玩家", "知道朋友的ID，就能在这里找到他",
                                        "目前还没有好友申请！"};

private:
    void showPlayer(Node& node, int row);
    void askDetails(int row);
    void detailsCame(int64_t error, const Value& details);
    static void given(int64_t error, const std::string& success);
    void received(int64_t error, const Value& answer);
    void recommended(int64_t error, const Value& players);
    void showBatchCooldown();
    void found(int64_t code, const Value& player);
    void apply(int64_t id, int row);

    Tab tab = MY_FRIENDS, tabAtAsking = MY_FRIENDS;
    std::vector<FriendEntry> rows;
    bool firstBatch = true;
};
