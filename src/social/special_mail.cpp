#include "social/special_mail.h"

static constexpr std::array CURRENCIES{MONEY, GOLD, UNION_POINT, EXP, PVP_COIN, MARCH_COIN, STAMINA};

static std::string tag(const std::string& value) {
    std::string kept;
    std::ranges::copy_if(value, std::back_inserter(kept), [](char letter) { return letter != '<' && letter != '>'; });
    return "<" + kept + ">";
}

std::string writeSpecialMail(const SpecialMail& mail) {
    std::string content = "<title>" + tag(mail.title) + "<content>" + tag(mail.text);
    int goods = 0;
    for (const Reward& reward : mail.rewards) {
        if (reward.kind != GOODS) content += tag(wordOf(reward.kind)) + tag(std::to_string(reward.count));
        else
            content += "<g" + std::to_string(++goods) + ">" + tag(std::to_string(reward.id)) +
                       tag(std::to_string(reward.count));
    }
    return content;
}

SpecialMail readSpecialMail(const std::string& content) {
    // Returns the bracketed values behind the first tag with this name in the mail; nothing if a bracket is missing.
    auto values = [&](const std::string& name, int count) {
        std::vector<std::string> found;
        size_t at = content.find("<" + name + ">");
        if (at == content.npos) return found;
        for (at += name.size() + 2; count > 0; --count) {
            const size_t from = content.find('<', at), to = content.find('>', from == content.npos ? from : from + 1);
            if (to == content.npos) return std::vector<std::string>();
            found.push_back(content.substr(from + 1, to - from - 1));
            at = to + 1;
        }
        return found;
    };
    SpecialMail mail;
    for (const RewardKind kind : CURRENCIES)
        if (auto value = values(wordOf(kind), 1); !value.empty())
            mail.rewards.push_back({kind, std::atoll(value[0].c_str())});
    if (auto value = values("title", 1); !value.empty()) mail.title = value[0];
    if (auto value = values("content", 1); !value.empty()) mail.text = value[0];
    for (int n = 1; n <= 6; ++n)
        if (auto value = values("g" + std::to_string(n), 2); !value.empty())
            mail.rewards.push_back({std::atoll(value[0].c_str()), std::atoll(value[1].c_str())});
    return mail;
}
