// The server must answer every operation of the client. Changes that another operation has caused must be sent under
// the names that the screens wait for.
#include "heroes/card_record.h"
#include "home/hangup_record.h"
#include "profile/army_record.h"
#include "server/request.h"
#include "social/mail_record.h"
#include "tests/server/server_test.h"

namespace {

using OperationsTest = ServerTest;

TEST_F(OperationsTest, TheServerAnswersTheClientsOperationsAndNoOthers) {
    // The first operation that a client may send. Those before it are sent by the server only.
    const int firstAsked = cGetMessageCode("SetPlayerName");
    for (int code = cGetMessageCode("JustUpdateData"); messageName(code) != "nil"; ++code) {
        const bool answered = std::ranges::any_of(
            player->units, [&](const Records* unit) { return answerTo(unit->name.system, code) != nullptr; });
        EXPECT_EQ(answered, code >= firstAsked) << messageName(code);
    }
}

TEST_F(OperationsTest, ChangesByOtherOperationsAreSentUnderTheirUnitsOwnNames) {
    const int64_t mail = 7;
    player->mails.give("type", MAIL_TYPE_SYS, mail);
    player->keep();
    auto told = [&] {
        const Value entries = player->changes();
        player->keep();
        return entries.size() == 1 ? messageName(integer(at(entries[0], 2))) : entries.dump();
    };
    ++player->cards[1001].Level;
    EXPECT_EQ(told(), "cardLvUp");
    ++player->armies[ArmyType_PVP].fightStrenth;
    EXPECT_EQ(told(), "set");
    ++player->armies[ArmyType_Normal].fightStrenth;
    EXPECT_EQ(told(), "updateTop");
    ++player->hangups[100001].level;
    EXPECT_EQ(told(), "update");
    player->mails.remove(mail);
    EXPECT_EQ(told(), "delOneMail2");
}

}  // namespace
