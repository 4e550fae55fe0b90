// An amount of idle gold. Such amounts go far beyond 64 bits, so a `coin` has 27 digits to the base 1000. Screens also
// use it to print other large numbers.
#pragma once

class coin {
public:
    coin() = default;

    // Reads an amount from text. Mode 1 reads the full form "12a,345", which the server sends for balances and rewards.
    // Any other mode reads the form of the tables: a plain number, or a decimal number with one letter ("1.5b"). Text
    // that isn't an amount gives 0.
    static coin create(std::string_view text, int mode = 1);
    static coin create(int64_t number);

    std::string getcoinstring() const;   // short form for labels: 345, 12.3a; cut off, never rounded up
    std::string getcoinstring2() const;  // full form: 12a,345; empty for 0

    int compareCoin(const coin& other) const;  // 1 if this amount is larger than `other`, -1 if it is smaller, else 0
    int compareCoinvalue3(std::string_view value) const { return compareCoin(create(value, 3)); }
    void addCoin(const coin& other);    // the sum never exceeds the largest possible amount
    void minuscoin(const coin& other);  // the difference never falls below 0
    void multiplyValue(double factor);

    bool operator==(const coin&) const = default;

    // The digits, beginning with the units. Digit k counts 1000^k and is written with the k-th letter.
    static constexpr int DIGITS = 27;
    std::array<int64_t, DIGITS> numbers{};
};

// Convert amounts between plain numbers and the form of the tables ("1.234b"). Amounts that grow along a table are
// computed as plain numbers.
double coinNumber(std::string_view value);
std::string coinValue(double number);
