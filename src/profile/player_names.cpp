#include "profile/player_names.h"

#include "engine/widgets.h"
#include "profile/player_base.h"
#include "runtime/chance.h"
#include "runtime/plain_text.h"
#include "runtime/repository.h"
#include "ui/toast.h"

std::string randomRecordName() {
    auto any = [] { return Repository.Robotnames[anyOf(1, 221)]; };
    auto given = any();
    return any()->surname + (anyOf(1, 2) == 1 ? given->MenName : given->WomenName);
}

std::string GetRandomName() {
    static const std::array NameStorePart1{"天使", "金刚", "永恒", "无畏", "无敌", "现代", "公爵", "光荣"};
    static const std::array NameStorePart2{"秋云号", "风云号", "阳炎号", "舞风号", "若叶号", "白雪号", "神风号",
                                           "浪速号", "天龙号", "古鹰号", "苍龙号", "天城号", "如月号", "文月号",
                                           "玉波号", "初月号", "凤翔号", "神鹰号", "宁静号"};
    return std::string(NameStorePart1[size_t(anyOf(0, 7))]) + NameStorePart2[size_t(anyOf(0, 18))];
}

void proposeName(TextField& field, const std::string& name) {
    field.text = name;
    field.onOpen = [&field] {
        field.text.clear();
        field.onOpen = nullptr;
    };
}

bool checkNewName(const std::string& name) {
    const std::string why = name.empty()                              ? "主公，您的名称不能为空"
                            : name == GetPlayerBase().GetPlayerName() ? "主公，请修改您的名称"
                                                                      : whyNoName(name, PLAYER_NAME);
    if (!why.empty()) showTip(why);
    return why.empty();
}
