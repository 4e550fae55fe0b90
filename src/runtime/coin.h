// Amounts of idle gold, far beyond 64 bits: 27 digits to the base 1000. Screens also print other large numbers with it.
#pragma once

class coin {
public:
    coin() = default;

    // Mode 1 reads the full form "12a,345", in which the server sends balances and rewards. Any other mode reads what
    // the tables hold: a plain number, or a decimal number with one letter ("1.5b"). What can't be read is 0.
    static coin create(std::string_view text, int mode = 1);
    static coin create(int64_t number);

    std::string getcoinstring() const;   // short, for labels: 345, 12.3a; cut off, never rounded up
    std::string getcoinstring2() const;  // full: 12a,345; empty for 0

    int compareCoin(const coin& other) const;  // 1 if this is the larger amount, -1 if the smaller, else 0
    int compareCoinvalue3(std::string_view value) const { return compareCoin(create(value, 3)); }
    void addCoin(const coin& other);    // stops at the largest amount
    void minuscoin(const coin& other);  // stops at 0
    void multiplyValue(double factor);

    bool operator==(const coin&) const = default;

    // The digits, units first; digit k weighs 1000^k and is named by the k-th letter.
    static constexpr int DIGITS = 27;
    std::array<int64_t, DIGITS> numbers{};
};

// Growing amounts in the tables are computed as plain numbers and written back in the tables' form ("1.234b").
double coinNumber(std::string_view value);
std::string coinValue(double number);
