// Tests texts: versions, numbers, line breaks, splitting, and the checks of what players type.
#include "runtime/text.h"

#include <gtest/gtest.h>

#include "engine/label.h"
#include "runtime/plain_text.h"
#include "runtime/word_filter.h"

TEST(Text, Versions) {
    constexpr int64_t VERSION = 106002003;
    EXPECT_EQ(getDotNumberString(VERSION), "1.6.2");
    EXPECT_EQ(getTotalDotNumberString(VERSION), "1.6.2.3");
    EXPECT_EQ(getNoDotString(VERSION), "1623");
    EXPECT_EQ(getBigVersionString(VERSION), "1");
    EXPECT_EQ(getNormalVersionNumber("1.2.3"), "123");
}

TEST(Text, Commas) {
    EXPECT_EQ(getCommaNumberString(0), "0");
    EXPECT_EQ(getCommaNumberString(999), "999");
    EXPECT_EQ(getCommaNumberString(1000), "1,000");
    EXPECT_EQ(getCommaNumberString(-123456), "-123,456");
    EXPECT_EQ(getCommaNumberString(1234567), "1,234,567");
}

TEST(Text, LinesBreakBetweenCharactersOfAnyLength) {
    int count = 0;
    EXPECT_EQ(getAdaptStringWithLineWidth("abcd", 1, &count), "ab\ncd\n");
    EXPECT_EQ(count, 4);
    EXPECT_EQ(getAdaptStringWithLineWidth("主公é😀好", 2), "主公\né😀\n好");
    EXPECT_EQ(getAdaptStringWithLineWidth("100%s\n5%", 9), "100%s\n5%");
    EXPECT_EQ(countStr("a主é😀"), (CharacterCount{4, 1, 3}));
    EXPECT_EQ(tab2Str(str2tab("主公ab好"), 31, 9), "主公ab\n好");
    EXPECT_EQ(tab2Str(str2tab("主公ab好")), "主公ab好");
    EXPECT_EQ(getTextLines("50%\n主公"), 2);
    EXPECT_EQ(str2tab("a主\xff\xe4"), (std::vector<std::string>{"a", "主", "\xff", "\xe4"}));
}

TEST(Text, Splitting) {
    EXPECT_EQ(Split("a,,b", ","), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(split("a,,b", ","), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(getNumPart("攻击+120"), "+120");
    EXPECT_EQ(getNumPart("攻击"), "攻击");
    EXPECT_EQ(GetPayInfoTable(R"({"id":"7,8","url":"http://a:1","n":3})"),
              (std::map<std::string, std::string>{{"id", "7,8"}, {"url", "http://a:1"}, {"n", "3"}}));
    EXPECT_TRUE(GetPayInfoTable("{\"id").empty());
    EXPECT_TRUE(safeCheck("多谢主公!"));
    EXPECT_FALSE(safeCheck("a=b"));
}

TEST(Text, ColouredSegmentsFlowIntoLines) {
    Node parent;
    TextPlace place{.fontSize = 10, .lineWidth = 6, .lineSpacing = 14, .start = {5, 100}};
    EXPECT_EQ(CeratAdvancedString({{"主公获得", WHITE}, {"钻石宝箱", WHITE}}, place, &parent), 2);
    std::vector<std::string> words;
    for (auto& label : parent.children()) words.push_back(label->words());
    EXPECT_EQ(words, (std::vector<std::string>{"主公获得", "钻石", "宝箱"}));
    EXPECT_EQ(parent.children()[2]->position, (Vec2{5, 86}));
    EXPECT_EQ(parent.children()[2]->tag, 103);
}

TEST(WordFilter, FindsWordsAnywhere) {
    EXPECT_FALSE(CheckIsBadWords(""));
    EXPECT_FALSE(CheckIsBadWords("常山赵云"));
    EXPECT_TRUE(CheckIsBadWords("a_b"));
    EXPECT_TRUE(CheckIsBadWords("我是官方人员"));
    EXPECT_TRUE(CheckIsBadWords1("低价充值"));
    EXPECT_FALSE(CheckIsBadWords1("求组队"));
    EXPECT_FALSE(CheckIsSpecialStr("主公ABC é"));
    for (const char* text : {"abc😀", "主公😀", "\xff", "a\x80"}) EXPECT_TRUE(CheckIsSpecialStr(text)) << text;
}

TEST(PlainText, ANewNameIsWhatOthersSee) {
    const std::string blanks = "名字不能包含全角或连续的空格", signs = "名字不能包含表情或特殊符号",
                      wide = "名字最多10个汉字或21个字母";
    // A typed name, the fault that is found in it, and what it becomes as a nickname from elsewhere.
    struct Case {
        std::string name, fault, made;
    };
    for (const auto& [name, fault, made] : std::vector<Case>{
             {"赵云·子龙 No.1", "", "赵云·子龙 No.1"},
             {"一二三四五六七八九十a", "", "一二三四五六七八九十a"},
             {"一二三四五六七八九十甲", wide, "一二三四五六七八九十"},
             {std::string(22, 'x'), wide, std::string(21, 'x')},
             {"", "名字不能为空", ""},
             {"我是官方人员", "名字不能包含敏感词", ""},
             {"李　四", blanks, "李 四"},
             {"a  b", blanks, "a b"},
             {" 云长", blanks, "云长"},
             {"小明😀", signs, "小明"},
             {"我❤️你", signs, "我你"},
             {"\u202e李四\xff", signs, "李四"},
             {"\uf9e1\uf9f4\u2f00", signs, ""},  // variants of characters that look like 李林一
             {"\u0301", signs, ""},
             {"\xc0\xaf", signs, "/"},
         }) {
        EXPECT_EQ(whyNoName(name, PLAYER_NAME), fault) << name;
        EXPECT_EQ(madeName(name, PLAYER_NAME), made) << name;
    }
}
