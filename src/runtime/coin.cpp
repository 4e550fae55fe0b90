#include "runtime/coin.h"

#include "engine/fault.h"
#include "runtime/text.h"

static char letterOf(int digit) { return char('`' + digit); }

static std::optional<double> amountIn(std::string_view text) {
    const auto number = numberIn<double>(text);
    return number && std::isfinite(*number) && *number >= 0 ? number : std::nullopt;
}

coin coin::create(int64_t number) {
    coin amount;
    for (int digit = 0; number > 0; ++digit, number /= 1000) amount.numbers[digit] = number % 1000;
    return amount;
}

static coin readFull(std::string_view text) {
    coin amount;
    // Reads the parts of an amount such as "12a,345" from the last to the first. If two parts belong to the same digit,
    // the first part counts.
    while (!text.empty()) {
        size_t comma = text.rfind(',');
        std::string_view group = comma == std::string_view::npos ? text : text.substr(comma + 1);
        text = comma == std::string_view::npos ? "" : text.substr(0, comma);
        if (group.empty()) continue;
        int digit = group.back() - '`';
        if (digit >= 0 && digit < coin::DIGITS) group.remove_suffix(1);
        else digit = 0;
        if (auto number = amountIn(group); number && *number < 1000) amount.numbers[digit] = int64_t(*number);
    }
    return amount;
}

coin coin::create(std::string_view text, int mode) {
    if (mode == 1) return readFull(text);
    int64_t whole = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), whole);
    if (error == std::errc() && end == text.data() + text.size() && whole >= 0) return create(whole);

    int digit = text.empty() ? -1 : text.back() - '`';
    auto number = digit > 0 && digit < DIGITS ? amountIn(text.substr(0, text.size() - 1)) : std::nullopt;
    if (!number || *number >= 1000) {
        reportFault("coin", "临时币格式错误 。。。coinvalue:" + std::string(text));
        return {};
    }
    coin amount;
    // The tables have at most three decimals. Half of a fourth decimal is added, so that 1.001 doesn't become
    // 1.000999….
    int64_t thousandths = int64_t(*number * 1000 + 1e-6);
    amount.numbers[digit] = thousandths / 1000;
    amount.numbers[digit - 1] = thousandths % 1000;
    return amount;
}

static int highestDigit(const coin& amount) {
    int digit = coin::DIGITS - 1;
    while (digit > 0 && amount.numbers[digit] == 0) --digit;
    return digit;
}

std::string coin::getcoinstring() const {
    int digit = highestDigit(*this);
    std::string text = std::to_string(numbers[digit]);
    if (digit == 0) return text;
    return text + "." + std::to_string(numbers[digit - 1] / 100) + letterOf(digit);
}

std::string coin::getcoinstring2() const {
    std::string text;
    for (int digit = DIGITS - 1; digit >= 0; --digit) {
        if (numbers[digit] == 0) continue;
        if (!text.empty()) text += ',';
        text += std::to_string(numbers[digit]);
        if (digit > 0) text += letterOf(digit);
    }
    return text;
}

int coin::compareCoin(const coin& other) const {
    for (int digit = DIGITS - 1; digit >= 0; --digit)
        if (numbers[digit] != other.numbers[digit]) return numbers[digit] > other.numbers[digit] ? 1 : -1;
    return 0;
}

void coin::addCoin(const coin& other) {
    int64_t carry = 0;
    for (int digit = 0; digit < DIGITS; ++digit) {
        int64_t sum = numbers[digit] + other.numbers[digit] + carry;
        numbers[digit] = sum % 1000;
        carry = sum / 1000;
    }
    if (carry) numbers.fill(999);
}

void coin::minuscoin(const coin& other) {
    if (compareCoin(other) <= 0) {
        numbers.fill(0);
        return;
    }
    int64_t borrowed = 0;
    for (int digit = 0; digit < DIGITS; ++digit) {
        int64_t rest = numbers[digit] - other.numbers[digit] - borrowed;
        borrowed = rest < 0;
        numbers[digit] = rest + borrowed * 1000;
    }
}

void coin::multiplyValue(double factor) {
    // Multiplies each digit. The fraction of a product is added to the digit below; fractions of the lowest digit are
    // lost.
    std::array<double, DIGITS> products{};
    for (int digit = 0; digit < DIGITS; ++digit) {
        products[digit] = double(numbers[digit]) * factor;
        if (digit == 0) continue;
        double whole = std::floor(products[digit]);
        products[digit - 1] = std::floor((products[digit] - whole) * 1000 + products[digit - 1]);
        products[digit] = whole;
    }
    double carry = 0;
    for (int digit = 0; digit < DIGITS; ++digit) {
        double sum = products[digit] + carry;
        carry = std::floor(sum / 1000);
        numbers[digit] = int64_t(sum - carry * 1000);
    }
    if (carry > 0) numbers.fill(999);
}

double coinNumber(std::string_view value) {
    coin amount = coin::create(value, 3);
    int digit = highestDigit(amount);
    double number = double(amount.numbers[digit]) + (digit > 0 ? double(amount.numbers[digit - 1]) / 1000 : 0);
    return number * std::pow(1000.0, digit);
}

std::string coinValue(double number) {
    int digit = 0;
    // In the form of the tables, an amount has at most three decimals. So it gets the next letter as soon as it reaches
    // 1000.
    while (number >= 1000 && digit < coin::DIGITS - 1) number /= 1000, ++digit;
    if (digit == 0) return std::to_string(int64_t(number));
    int64_t thousandths = std::min<int64_t>(int64_t(number * 1000 + 1e-6), 999999);
    std::string decimals = std::to_string(1000 + thousandths % 1000).substr(1);
    decimals.erase(decimals.find_last_not_of('0') + 1);
    return std::to_string(thousandths / 1000) + (decimals.empty() ? "" : "." + decimals) + letterOf(digit);
}
