// Tests damaged answers of the server: the client must apply them completely or not at all.
#include <random>

#include "host/log.h"
#include "server/server.h"
#include "tests/game_test.h"

namespace {
class Damage {
public:
    // Damages a random part of the value: removes, swaps or duplicates entries, or replaces one by a wrong value.
    void apply(Value& value) {
        if (value.is_array() && !value.empty() && roll(4) > 0) {
            size_t i = roll(value.size()), j = roll(value.size());
            switch (roll(7)) {
                case 0:
                    value.erase(i);
                    return;
                case 1:
                    value.erase(value.begin() + long(i), value.end());
                    return;
                case 2:
                    value.insert(value.begin() + long(i), value[j]);
                    return;
                case 3:
                    std::swap(value[i], value[j]);
                    return;
                default:
                    return apply(value[i]);
            }
        }
        static const std::vector<Value> others{0,
                                               -1,
                                               1,
                                               INT64_MAX,
                                               INT64_MIN,
                                               UINT64_MAX,
                                               1e300,
                                               .5,
                                               "\xff\xfe",
                                               "x",
                                               Value::array({}),
                                               true,
                                               nullptr,
                                               Value::object(),
                                               Value{{"a", 1}}};
        value = others[roll(others.size())];
    }

private:
    size_t roll(size_t below) { return std::uniform_int_distribution<size_t>(0, below - 1)(random); }
    std::mt19937 random{7};
};

std::string printed(const Value& value) { return value.dump(-1, ' ', false, Value::error_handler_t::replace); }
}  // namespace

TEST_F(GameTest, DamagedAnswersLeaveNoHalfWrittenRecord) {
    enterGame();
    std::vector<Value> answers;
    for (Records* records : game.server->player(g_client.GetPlayerId())->units) {
        answers.push_back(records->init());
        answers.push_back(records->answer("JustUpdateData", 0, Value::object(), 1001));
    }
    logDebug = true;
    bool refused = false;
    logSink = [&](const std::string& line) { refused |= line.find("can't be read") != std::string::npos; };
    Damage damage;
    int refusals = 0;
    for (int n = 0; n < 10000; ++n) {
        Value entry = answers[size_t(n) % answers.size()];
        damage.apply(entry);
        if (n % 3 == 0) damage.apply(entry);
        NetAbstract* unit = g_client.player->GetSystem(integer(at(entry, 1)));
        Value before = unit ? unit->stored() : Value();
        refused = false;
        DISPATCH_NET(0, {cGetMessageCode("P_C_HandlePlayerInfoEventResp"), entry});
        refusals += refused;
        ASSERT_TRUE(!refused || !unit || unit->stored() == before) << printed(entry);
    }
    logSink = nullptr;
    logDebug = false;
    EXPECT_GT(refusals, 1000);
    // The messages of the login are damaged, too.
    for (const char* name :
         {"A_C_ClientLoginResp", "G_C_LoginGateResp", "W_C_PlayerLoginResp", "P_C_RequestPlayerDataResp",
          "P_C_ResetPlayerDataResp", "P_C_HandlePlayerCooldownCache", "P_C_InformNewServerVersion",
          "P_C_GetFriendWeChatInfoResp", "P_C_GetOtherWeChatSimpleInfoResp"})
        for (int n = 0; n < 200; ++n) {
            Value message{cGetMessageCode(name), 0, 1, 2, 3, 1, 1, 1, "127.0.0.1", 9, 5};
            for (int i = 0; i < 3; ++i) damage.apply(message);
            DISPATCH_NET(0, message);
        }
    pass(1);
}
