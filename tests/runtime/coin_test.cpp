// Tests amounts of idle gold: their text forms and arithmetic.
#include "runtime/coin.h"

#include <gtest/gtest.h>

static coin full(const char* text) { return coin::create(text); }
static coin cell(const char* text) { return coin::create(text, 3); }

TEST(Coin, ReadsAndWritesItsForms) {
    struct Case {
        coin amount;
        const char *shortForm, *fullForm;
    };
    for (const Case& c : std::vector<Case>{{full("10"), "10", "10"},
                                           {full("12a,345"), "12.3a", "12a,345"},
                                           {full("1a,999"), "1.9a", "1a,999"},
                                           {full("5a,7a"), "5.0a", "5a"},
                                           {full("7?,3"), "3", "3"},
                                           {full(""), "0", ""},
                                           {cell("1500"), "1.5a", "1a,500"},
                                           {cell("12345"), "12.3a", "12a,345"},
                                           {cell("1.001b"), "1.0b", "1b,1a"},
                                           {cell("1.2345b"), "1.2b", "1b,234a"},
                                           {cell("2.5z"), "2.5z", "2z,500y"}}) {
        EXPECT_EQ(c.amount.getcoinstring(), c.shortForm);
        EXPECT_EQ(c.amount.getcoinstring2(), c.fullForm);
    }
}

TEST(Coin, CountsAcrossLetters) {
    coin amount = full("999a,999");
    amount.addCoin(coin::create(1));
    EXPECT_EQ(amount, full("1b"));
    EXPECT_EQ(amount.compareCoin(full("999a,999")), 1);
    amount.minuscoin(coin::create(1));
    EXPECT_EQ(amount, full("999a,999"));
    amount.minuscoin(full("1b"));
    EXPECT_EQ(amount, coin());

    coin most = full("999z");
    most.multiplyValue(2);
    EXPECT_EQ(most.numbers[26], 999);

    for (auto [text, factor, product] :
         std::vector<std::tuple<const char*, double, const char*>>{{"12a,345", 1.05, "12a,962"},
                                                                   {"1a,1", .5, "500"},
                                                                   {"12a,345", 1.5, "18a,517"},
                                                                   {"1b,1", 999999, "999c,999b,999a,999"}}) {
        coin value = full(text);
        value.multiplyValue(factor);
        EXPECT_EQ(value.getcoinstring2(), product) << text;
    }
}

TEST(Coin, TableValuesKeepTheirForm) {
    for (const char* text : {"0", "999", "1a", "1.5b", "12.345c", "999.999y"})
        EXPECT_EQ(coinValue(coinNumber(text)), text);
    EXPECT_EQ(coinValue(999999.9), "999.999a");
}
