// Tests the notices that the server sends for the rolling line. They are read as data, never run as code.
#include "social/notices.h"

#include <gtest/gtest.h>

#include "social/moving_chat.h"

TEST(Notices, AreReadAsPlainTables) {
    // clang-format off
    const std::pair<const char*, Value> cases[] = {
        {"return {msg={{'主公',1},{\"a\\\"b\",{255,0,0}}},count=3}",
         {{"msg", Value::array({{"主公", 1}, {"a\"b", {255, 0, 0}}})}, {"count", 3}}},
        {" return { NoticeID = 100001; data = { 'x', -2.5, true, }, } ;", {{"NoticeID", 100001}, {"data", {"x", -2.5, true}}}},
        {"return {['a b']=1,[2]=2}", {{"a b", 1}, {"2", 2}}},
        {"return {}", Value::array()},
    };
    // clang-format on
    for (auto& [text, value] : cases) EXPECT_EQ(parseNotice(text), value) << text;
    for (const char* text : {"", "{msg={}}", "return", "return {os.exit()}", "return {msg=f}", "return {1}+{2}",
                             "return {1", "return {'a}", "return {1} x", "return (function() end)()"})
        EXPECT_EQ(parseNotice(text), std::nullopt) << text;
    EXPECT_EQ(parseNotice("return " + std::string(100000, '{')), std::nullopt);
}

TEST(Notices, AreQueuedAsOftenAsTheirCountSays) {
    MovingChatTable->notices.clear();
    notifiedByServer({{"msg", Value::array({{"a", 1}, {"b", 99}})}, {"count", 3}});
    notifiedByServer({{"count", 3}});
    notifiedByServer(5);
    ASSERT_EQ(MovingChatTable->notices.size(), 3u);
    EXPECT_EQ(MovingChatTable->notices[2][1].colour, (Colour{255, 255, 255}));
    MovingChatTable->notices.clear();
}
