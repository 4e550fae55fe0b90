#include "app/save_notice.h"

#include "engine/director.h"
#include "engine/label.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/data_folder.h"
#include "host/desktop.h"
#include "runtime/screen_adapt.h"

namespace {
const char* wordsOf(WorldTrouble trouble) {
    switch (trouble) {
        case WorldTrouble::RESTORED:
            return "主公，存档已损坏或丢失，现已从上次的备份恢复。备份之后的进度可能没有保留。";
        case WorldTrouble::BEGUN_ANEW:
            return "主公，存档文件是空的，也没有可用的备份，只能重新开始。";
        case WorldTrouble::DAMAGED:
            return "主公，存档已损坏，也没有可用的备份。文件未作改动，移走该目录即可重来。";
        case WorldTrouble::NEWER:
            return "主公，这份存档来自更新的游戏版本，请更新游戏后再进入。存档未作任何改动。";
        case WorldTrouble::IN_USE:
            return "主公，游戏已在另一个窗口中运行。请回到那个窗口，或将它关闭后再进入。";
        case WorldTrouble::UNWRITABLE:
            return "主公，存档目录无法写入，进度无法保存。请检查该目录的权限和所在的磁盘。";
        case WorldTrouble::DISK_FULL:
            return "主公，磁盘空间已满，新的进度无法保存。清理出空间后即可继续，已有的进度不受影响。";
    }
    return "";
}

std::shared_ptr<Layout> openSaveNotice(const char* words) {
    static std::map<std::string, Ref<Node>> shown;
    shown[words]->remove();
    auto notice = loadLayout("SaveNotice");
    // The notice takes touches before the overlay that waits for the server. That overlay may never close if the server
    // can't save.
    notice->priority = INT_MIN / 2;
    notice->child<Label>("text")->set(words);
    notice->child<Label>("folder")->set("存档目录：" + dataFolder());
    shown[words] = director().overlay()->add(notice);
    return notice;
}

void showToAcknowledge(const char* words) {
    auto notice = openSaveNotice(words);
    notice->child<Button>("ok")->onTap = [notice = notice.get()] { notice->remove(); };
}
}  // namespace

void showSaveNotice(WorldTrouble trouble) {
    // A save that is damaged during play is repaired at the next start.
    showToAcknowledge(trouble == WorldTrouble::DAMAGED ? "主公，存档读写出错。请重新进入游戏，必要时会从备份恢复。"
                                                       : wordsOf(trouble));
}

void tellOfRecoveredDevice() {
    showToAcknowledge("主公，您的身份文件device已损坏或丢失，现已恢复，原有进度不受影响。");
}

void showWhyNoStart(WorldTrouble trouble) {
    computeScreenAdapt();
    auto scene = make<Node>();
    scene->add(loadLayout("Title"));
    sceneNewReplaceAdpat(*scene);
    director().run(scene);
    auto leave = openSaveNotice(wordsOf(trouble))->child<Button>("ok");
    leave->setText("退出");
    leave->onTap = ExitApp;
}
