// Tests the server's unions: what each post may do, what simulated players do in them, and the log.
#include "server/unions.h"

#include "guild/union/union_log.h"
#include "server/answers/mails.h"
#include "social/mail_record.h"
#include "tests/server/server_test.h"

namespace {

class UnionServerTest : public ServerTest {
protected:
    UnionServerTest() { player->base->playerName = "团长"; }

    template <class... Arguments>
    int64_t act(const std::string& operation, Arguments... arguments) {
        return ask(SYS_BASIC, operation, arguments...);
    }
    template <class... Arguments>
    int64_t otherActs(const std::string& operation, Arguments... arguments) {
        return askAs(server->standIn(), SYS_BASIC, operation, arguments...);
    }
    const BasicRecord& otherBasic() { return server->standIn().basic.read(); }
    KeptUnion own() { return *findUnion(*server, basic().unionID); }

    void found() {
        basic().Gold = 400;
        ASSERT_EQ(act("createUnion", "ABC/b", 2), 0);
    }
    void foundWithAMember() {
        found();
        ASSERT_EQ(otherActs("joinUnion", basic().unionID), 0);
        act("unionInfo", 0, 1, 10);
        ASSERT_EQ(act("unionReviewed", 1, true), 0);
    }
};

TEST_F(UnionServerTest, AWorldBeginsWithThirtyUnionsOfThreeHundredPlayers) {
    std::set<int64_t> members;
    for (const KeptUnion& one : allUnions(*server)) {
        EXPECT_LE(int64_t(one.members.size()), unionCapacity(one.level));
        for (const KeptMember& member : one.members) members.insert(member.id);
    }
    EXPECT_EQ(members.size(), 300u);
    EXPECT_EQ(unionOf(*server, *server->population.profile(findUnion(*server, 1002)->leader().id)).name, "虎啸山庄");
    act("moreUnionInfo", 21, 30);
    EXPECT_EQ(extra["unionData"]["4"].size(), 10u);
    act("moreUnionInfo", 31, 40);
    EXPECT_TRUE(extra["unionData"]["4"].empty());
}

TEST_F(UnionServerTest, UnionsThatTakeThePlayerAreListedFirst) {
    basic().RoleLV = 4;
    act("unionInfo", 0, 1, 10);
    ASSERT_EQ(extra["unionData"]["4"].size(), 10u);
    for (const Value& row : extra["unionData"]["4"]) EXPECT_LE(findUnion(*server, integer(at(row, 1)))->limitLevel, 4);
}

TEST_F(UnionServerTest, FoundingTakesAFreeNameAndThreeHundredDiamonds) {
    basic().Gold = 299;
    EXPECT_NE(act("createUnion", "新军", 1), 0);
    basic().Gold = 400;
    EXPECT_EQ(act("createUnion", "凌烟阁", 1), UNION_NAME_TAKEN);
    EXPECT_EQ(act("createUnion", "", 1), UNION_BAD_TEXT);
    EXPECT_NE(act("createUnion", "新军", 7), 0);
    found();
    EXPECT_EQ(basic().Gold, 100);
    EXPECT_EQ(basic().unionPost, UNION_LEADER);
    EXPECT_TRUE(decodeUnionLog(own().log.at(0)).ends_with("成功创建了ＡＢＣ／b军团"));
    EXPECT_EQ(act("deleteUnion"), 0);
    EXPECT_EQ(basic().unionID, 0);
}

// The union's leader may do all of these operations. So if another member is refused, it can only be due to that
// member's lower rank.
TEST_F(UnionServerTest, APostAllowsNoMoreThanItsRights) {
    foundWithAMember();
    constexpr int64_t THIRD = FIRST_SIMULATED_ID;
    KeptUnion full = own();
    full.level = 2, full.supplies = 500;
    full.members.push_back({.id = THIRD});
    full.applications.push_back({THIRD + 1, serverNow()});
    const struct {
        const char* operation;
        Value arguments;
        UnionPost lowest;
    } TRIES[]{{"unionReviewed", {1, false}, UNION_DEPUTY},    {"deleteUnionReqs", Value::array(), UNION_DEPUTY},
              {"unionLimitType", {1, 0}, UNION_DEPUTY},       {"deleteUnionMember", {3}, UNION_DEPUTY},
              {"changePost", {true, 3}, UNION_LEADER},        {"notice", {"你好"}, UNION_LEADER},
              {"unionName", {"别名"}, UNION_LEADER},          {"unionLogo", {3}, UNION_LEADER},
              {"setAutoMode", {"111"}, UNION_LEADER},         {"offerUnionRed", {1}, UNION_LEADER},
              {"leaderReward", Value::array(), UNION_LEADER}, {"unionLucky", {1}, UNION_MEMBER}};
    for (const auto& [operation, arguments, lowest] : TRIES)
        for (UnionPost post : {UNION_LEADER, UNION_DEPUTY, UNION_MEMBER}) {
            ServerPlayer& asker = post == UNION_LEADER ? *player : server->standIn();
            full.members[1].post = post == UNION_MEMBER ? UNION_MEMBER : UNION_DEPUTY;
            storeUnion(*server, full);
            asker.events.remove(COOL_UNION_LUCKY);
            askAs(asker, SYS_BASIC, "unionInfo", 0, 1, 10);
            EXPECT_EQ(server->actFor(asker, SYS_BASIC, operation, arguments).code, post <= lowest ? 0 : UNION_NO_RIGHT)
                << operation << " by post " << post;
        }

    // A removed member still has the union's lists of members and applicants, but can't do anything with them any more.
    ASSERT_EQ(otherActs("deleteUnionMember", 2, true), 0);
    for (const auto& one : TRIES)
        EXPECT_EQ(server->actFor(server->standIn(), SYS_BASIC, one.operation, one.arguments).code, UNION_OUTSIDER)
            << one.operation;
}

TEST_F(UnionServerTest, TheLeaderCanLeaveOnlyAfterHandingOverThePost) {
    foundWithAMember();
    ASSERT_EQ(act("changePost", true, 2), 0);
    otherActs("unionInfo", 0, 1, 10);
    EXPECT_EQ(otherActs("deleteUnionMember", 1), UNION_MEMBER_CHANGED);
    EXPECT_EQ(otherActs("deleteUnion"), UNION_NO_RIGHT);
    EXPECT_EQ(act("deleteUnionMember", 1, true), UNION_LEADER_STAYS);
    EXPECT_EQ(act("deleteUnion"), UNION_LEADER_STAYS);
    ASSERT_EQ(act("changePost", true, 2), 0);
    EXPECT_EQ(otherBasic().unionPost, UNION_LEADER);
    EXPECT_EQ(act("deleteUnionMember", 2, true), 0);
    EXPECT_EQ(basic().unionID, 0);
}

TEST_F(UnionServerTest, APlaceMeansTheMemberOfTheListThatWasSent) {
    foundWithAMember();
    hostClock.advance(60);
    act("unionInfo", 0, 1, 10);
    ASSERT_EQ(act("unionReviewed", 1, true), 0);
    ASSERT_EQ(otherActs("deleteUnionMember", 2, true), 0);
    EXPECT_EQ(act("deleteUnionMember", 2, false, own().members[1].id), UNION_MEMBER_CHANGED)
        << "the leader meant another member";
    EXPECT_EQ(act("deleteUnionMember", 2), 0);
    EXPECT_EQ(own().members.size(), 2u) << "the third has moved up, and stays";
}

TEST_F(UnionServerTest, OldApplicationsDoNotKeepOutNewOnes) {
    found();
    for (int n = 0; n < 60; ++n) {
        ServerPlayer& guest = server->create({.account = n, .player = 20000100 + n, .device = "guest"});
        EXPECT_NE(askAs(guest, SYS_BASIC, "joinUnion", basic().unionID), 0) << "a player without a name can't apply";
        guest.base->playerName = "过客" + std::to_string(n);
        EXPECT_EQ(askAs(guest, SYS_BASIC, "joinUnion", basic().unionID), 0);
    }
    ASSERT_EQ(otherActs("joinUnion", basic().unionID), 0);
    EXPECT_EQ(extra[1], UNION_APPLIED);
    EXPECT_EQ(own().applications.size(), 50u);
    EXPECT_TRUE(own().hasApplied(server->standIn().id));
}

// The number of unions is limited, because every change writes all of them to the world again.
TEST_F(UnionServerTest, NewUnionsReplaceOnlyAbandonedSmallOnes) {
    found();
    server->standIn().basic->Gold = 300;
    ASSERT_EQ(otherActs("createUnion", "远行", 1), 0);
    KeptUnion grown = *findUnion(*server, otherBasic().unionID);
    grown.level = 2;
    storeUnion(*server, grown);
    auto guestFounds = [&, guests = 0]() mutable {
        ++guests;
        ServerPlayer& guest = server->create({.account = guests, .player = 20000100 + guests, .device = "guest"});
        guest.basic->Gold = 300, guest.base->playerName = "过客";
        return askAs(guest, SYS_BASIC, "createUnion", "过客" + std::to_string(guests), 1);
    };
    int64_t refusal = 0;
    for (int n = 0; n < 200 && refusal == 0; ++n) refusal = guestFounds();
    EXPECT_EQ(refusal, UNION_TOO_LATE);
    hostClock.advance(8 * 86400);
    act("unionInfo", 0, 1, 10);
    EXPECT_EQ(guestFounds(), 0) << "the union of a guest who has been away for a week gives way";
    EXPECT_EQ(basic().unionPost, UNION_LEADER);
    EXPECT_EQ(otherBasic().unionPost, UNION_LEADER) << "a week is too short for a union of level 2";
    hostClock.advance(7 * 86400);
    EXPECT_EQ(guestFounds(), 0);
    EXPECT_EQ(otherBasic().unionPost, UNION_LEADER) << "the unions of level 1 give way first";
}

// A player who joins and leaves all day may not leave pending tasks behind. They would all fall due at the next login,
// and every other player would wait.
TEST_F(UnionServerTest, JoiningAndLeavingAllDayLeavesNoPendingTasks) {
    found();
    for (bool admitted : {true, false, true, false, true}) {
        ASSERT_EQ(otherActs("joinUnion", basic().unionID), 0);
        act("unionInfo", 0, 1, 10);
        ASSERT_EQ(admitted ? act("unionReviewed", 1, true) : act("deleteUnionReqs"), 0);
        if (admitted) ASSERT_EQ(otherActs("deleteUnionMember", 2, true), 0);
    }
    ServerPlayer& guest = server->standIn();
    EXPECT_EQ(guest.notes["later"].size(), 1u);
    EXPECT_EQ(guest.mails.all().size(), 1u);
}

TEST_F(UnionServerTest, AFullUnionRefusesApplications) {
    found();
    KeptUnion crowded = own();
    while (!crowded.full()) crowded.members.emplace_back().id = 20000100 + std::ssize(crowded.members);
    storeUnion(*server, crowded);
    EXPECT_EQ(otherActs("joinUnion", basic().unionID), UNION_FULL);
}

TEST_F(UnionServerTest, SimulatedLeadersAnswerAndTheirMembersDonate) {
    act("joinUnion", 1007);
    EXPECT_EQ(extra.size(), 1u) << "this union is closed";
    act("joinUnion", 1005);
    EXPECT_EQ(extra[1], UNION_APPLIED);
    hostClock.advance(30);
    act("unionInfo", 0, 1, 10);
    ASSERT_EQ(basic().unionID, 1005);
    const KeptUnion before = own();
    hostClock.advance(86400);
    act("unionInfo", 0, 1, 10);
    EXPECT_GE(own().experience - before.experience, 100);
    EXPECT_GT(own().log.size(), before.log.size());
}

TEST_F(UnionServerTest, DonationsUnlockRedPacketsAndTheLeadersReward) {
    foundWithAMember();
    basic().Gold = 200, basic().Money = 0;
    EXPECT_NE(act("leaderReward"), 0);
    for (int n = 0; n < 5; ++n) ASSERT_EQ(act("unionExp", 2), 0);
    EXPECT_NE(act("unionExp", 2), 0);
    EXPECT_EQ(basic().Gold, 50);
    EXPECT_EQ(basic().unionPoint, 500);
    EXPECT_EQ(own().level, 2);
    EXPECT_EQ(act("leaderReward"), 0);
    EXPECT_NE(act("leaderReward"), 0);
    EXPECT_EQ(basic().Money, 20000);

    EXPECT_NE(act("offerUnionRed", 3), 0) << "120 of 100 supplies";
    EXPECT_NE(otherActs("offerUnionRed", 2), 0);
    EXPECT_NE(act("getUnionRed", 2), 0);
    ASSERT_EQ(act("offerUnionRed", 2), 0);
    ASSERT_EQ(act("getUnionRed", 2), 0);
    EXPECT_EQ(basic().Money, 20000 + integer(extra["getReward"]));
    EXPECT_NE(act("getUnionRed", 2), 0);
    EXPECT_EQ(own().packetsLeft(2), 1);

    for (const char* step : {"deputy", "leader"}) ASSERT_EQ(act("changePost", true, 2), 0) << step;
    EXPECT_EQ(otherActs("leaderReward"), UNION_USED_UP) << "the union has paid this reward in this week";
}

TEST_F(UnionServerTest, RedPacketsHoldMoreWhereTheyCostMore) {
    found();
    KeptUnion kept = own();
    const struct {
        int64_t level, kind;
        double average;
    } CASES[]{{2, 1, 3}, {2, 2, 500}, {2, 3, 15}, {6, 3, 25}, {10, 1, 8}, {10, 2, 1300}, {10, 3, 35}};
    for (const auto& [level, kind, average] : CASES) {
        constexpr int TAKEN = 1000;
        kept.level = level;
        int64_t sum = 0;
        for (int n = 0; n < TAKEN; ++n) sum += takePacket(*server, kept, kept.members[0], kind);
        EXPECT_NEAR(double(sum) / TAKEN, average, average * .06) << "kind " << kind << " at level " << level;
    }
}

TEST_F(UnionServerTest, MembersWhoComeAndGoLeaveTheOthersTheirRedPackets) {
    foundWithAMember();
    KeptUnion kept = own();
    kept.level = 2, kept.supplies = 500;
    ASSERT_TRUE(handOutPackets(kept, 2, serverNow()));
    for (int64_t simulated : {FIRST_SIMULATED_ID, FIRST_SIMULATED_ID + 1})
        admitMember(*server, kept, simulated, serverNow());
    removeMember(*server, kept, FIRST_SIMULATED_ID, serverNow());
    EXPECT_EQ(kept.packetsLeft(2), 3);
    storeUnion(*server, kept);
    hostClock.advance(3 * 3600);  // simulated members take their red packets within two hours
    EXPECT_EQ(act("getUnionRed", 2), 0);
    EXPECT_EQ(otherActs("getUnionRed", 2), 0);
    EXPECT_EQ(own().packetsLeft(2), 0);
}

TEST_F(UnionServerTest, NewUnionsHandOutRedPacketsByThemselves) {
    foundWithAMember();
    KeptUnion kept = own();
    kept.level = 2, kept.supplies = 320;
    storeUnion(*server, kept);
    hostClock.advance(86400);
    for (int kind = 1; kind <= PACKET_KINDS; ++kind) EXPECT_EQ(otherActs("getUnionRed", kind), 0);
}

TEST_F(UnionServerTest, AutomaticRedPacketsBeginTheNextDayAndTakeSupplies) {
    found();
    KeptUnion kept = own();
    kept.level = 2, kept.supplies = 150;
    storeUnion(*server, kept);
    ASSERT_EQ(act("setAutoMode", "010"), 0);
    EXPECT_EQ(act("getUnionRed", 2), UNION_NO_PACKETS);
    hostClock.advance(86400);
    EXPECT_EQ(act("getUnionRed", 1), UNION_NO_PACKETS);
    EXPECT_EQ(act("getUnionRed", 2), 0);
    EXPECT_EQ(own().supplies, 50);
}

TEST_F(UnionServerTest, AMailTellsMembersOfTheirExpulsion) {
    foundWithAMember();
    sendRewards(server->standIn(), "赛季奖励", "", {{MONEY, 100}});
    ASSERT_EQ(act("deleteUnionMember", 2, false, server->standIn().id), 0);
    std::vector<std::string> titles;
    for (auto& [uid, mail] : server->standIn().mails.all()) titles.push_back(mail.title);
    EXPECT_EQ(titles, (std::vector<std::string>{"special", "离开军团"})) << "replaces the mail about the admission";
}

TEST_F(UnionServerTest, AnApplicantWhoHasJoinedAnotherUnionIsTakenOffTheList) {
    found();
    ASSERT_EQ(otherActs("joinUnion", basic().unionID), 0);
    ASSERT_EQ(otherActs("joinUnion", 1006), 0);
    ASSERT_EQ(otherBasic().unionID, 1006);
    act("unionInfo", 0, 1, 10);
    EXPECT_EQ(act("unionReviewed", 1, true), UNION_TOO_LATE);
    EXPECT_FALSE(own().hasApplied(server->standIn().id));
    EXPECT_EQ(otherBasic().unionID, 1006);
}

TEST_F(UnionServerTest, DiceArePaidOnceAndRolledAgainForFreeFiveTimes) {
    found();
    EXPECT_NE(act("unionLucky", 3), 0);
    ASSERT_EQ(act("unionLucky", 1), 0);
    EXPECT_NE(act("unionLucky", 1), 0);
    for (int n = 0; n < 6; ++n) {
        player->events[COOL_UNION_LUCKY].Flag = {3, 3, 1, 1, 1, 1};
        ASSERT_EQ(act("unionLucky", 2), 0);
        EXPECT_EQ(extra["changeTab"].size(), 4u);
    }
    EXPECT_EQ(basic().Gold, 90);
    player->events[COOL_UNION_LUCKY].Flag = {3, 3, 1, 1, 1, 1};
    ASSERT_EQ(act("unionLucky", 3), 0);
    EXPECT_EQ(basic().unionPoint, 30);
    EXPECT_NE(act("unionLucky", 3), 0);
}

TEST(UnionLog, ListsTheNewestFirstUnderTheirDays) {
    const auto rows =
        handleMessageAndSort(decodeUnionLog("/b1709600700/tA甲B乙C/bbroken/b1712279100/t丙J钻石X30KX100L"), true);
    ASSERT_EQ(rows.size(), 4u);
    EXPECT_EQ(rows[0].text, "04月05日");
    EXPECT_EQ(rows[2].text, "03月05日");
    EXPECT_EQ(rows[3].time + rows[3].text, "09:05恭喜甲成功创建了乙军团");
    using Piece = UnionLogPiece;
    EXPECT_EQ(getMessageSegments(rows[1].text), (std::vector<Piece>{{"丙", Piece::Name},
                                                                    {"捐献了钻石X"},
                                                                    {"30", Piece::Number},
                                                                    {"，获得了X"},
                                                                    {"100", Piece::Number},
                                                                    {"军团币"}}));
}

}  // namespace
