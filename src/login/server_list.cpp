#include "login/server_list.h"

#include "engine/director.h"
#include "engine/handlers.h"
#include "engine/layout.h"
#include "engine/widgets.h"
#include "host/chat_service.h"
#include "login/login_scene.h"
#include "net/connection.h"
#include "net/login.h"
#include "runtime/declared.h"
#include "runtime/screen_adapt.h"
#include "runtime/user_default.h"
#include "ui/display.h"

namespace {
constexpr int PAGE = 10;

struct ServerListState {
    int listTag = 0;  // 0 shows the recommended servers, a number from 1 on that page of all
    Ref<Layout> layer;
    Ref<TableView> tabs, rows;
    Ref<ScrollView> recommended;
};
Declared<ServerListState> login02;

int pages() { return ServerInfor.empty() ? 0 : int(ServerInfor.size() - 1) / PAGE + 1; }

// The place in the list of all servers, from 1. One that the list no longer holds reads as the first.
int positionOf(int64_t uuid) {
    auto found = std::ranges::find(ServerInfor, uuid, &ServerEntry::uuid);
    return found == ServerInfor.end() ? 1 : int(found - ServerInfor.begin()) + 1;
}

// ---- What the device remembers: the servers chosen so far, the latest first

std::vector<int64_t> recentServers() {
    std::vector<int64_t> recent;
    for (int64_t n = LuaUserDefault.getIntegerForKey("loginServerNum"); int64_t(recent.size()) < n;)
        recent.push_back(LuaUserDefault.getIntegerForKey("serverID" + std::to_string(recent.size() + 1),
                                                         ServerInfor.empty() ? 0 : ServerInfor[0].uuid));
    return recent;
}

void rememberChoice(const ServerEntry& server) {
    LuaUserDefault.setStringForKey("ServerName", server.name);
    LuaUserDefault.setStringForKey("ServerIp", server.host);
    LuaUserDefault.setStringForKey("ServerPort", server.port);
    auto recent = recentServers();
    std::erase(recent, server.uuid);
    recent.insert(recent.begin(), server.uuid);
    LuaUserDefault.setIntegerForKey("loginServerNum", int64_t(recent.size()));
    for (size_t i = 0; i < recent.size(); ++i) LuaUserDefault.setIntegerForKey("serverID" + std::to_string(i + 1), recent[i]);
}

// ---- Rows

NodePtr serverRow(const ServerEntry& server, NodePtr old = {}) {
    auto row = old ? std::static_pointer_cast<Layout>(old) : loadLayout("Login_02.02");
    row->child("server")->tag = positionOf(server.uuid);
    row->child<Label>("name")->set(std::to_string(server.zone) + "区 " + server.name);
    const ServerStatus status = getServerStatuSpriteFrame(int(server.status));
    row->child<Sprite>("statusIcon")->show(status.picture);
    row->child<Label>("status")->set(status.text);
    const int64_t level = serverRecord(G_DeviceID, server.uuid, "RoleLV");
    row->child("level")->visible = level > 0;
    row->child<Label>("level")->set("Lv." + std::to_string(level));
    return row;
}

void refreshDefaultServerTableView() {
    std::vector<NodePtr> column;
    const auto recent = ServerInfor.empty() ? std::vector<int64_t>{} : recentServers();
    if (!recent.empty()) column.push_back(at(make<Sprite>("SMGUI00_27.png"), {0, 0}));
    for (int64_t uuid : recent) column.push_back(serverRow(ServerInfor[size_t(positionOf(uuid)) - 1]));
    column.push_back(at(make<Sprite>("SMGUI00_28.png"), {0, 0}));
    for (auto& server : ServerInfor1) column.push_back(serverRow(server));

    auto view = login02->recommended.lock();
    double height = 0;
    for (auto& node : column) height += node->size.h + 4;
    height = std::max(height, view->size.h);
    view->setContentSize({view->size.w, height});
    view->content()->removeChildren();
    for (auto& node : column) {
        node->anchor = {.5, 1};
        node->position = {view->size.w / 2, height};
        height -= node->size.h + 4;
        view->content()->add(node);
    }
}

void refreshViews() {
    const int tag = login02->listTag;
    login02->recommended->visible = tag == 0;
    login02->rows->visible = tag != 0;
    login02->rows->reload(false);
    login02->tabs->reload();
    auto first = login02->layer->child<Button>("recommended");
    first->tag = 0;
    first->selected = tag == 0;
    first->enabled = true;
}

void choosePage(Node& tab) {
    login02->listTag = tab.tag;
    refreshViews();
}

void build(Layout& layer) {
    auto tabs = layer.child<TableView>("tabs");
    tabs->count = pages;
    tabs->row = [](int row, NodePtr old) {
        // The newest servers stand on top.
        const int page = pages() - row + 1;
        auto tab = old ? std::static_pointer_cast<Layout>(old) : loadLayout("Login_02.01");
        auto button = tab->child<Button>("page");
        button->tag = page;
        button->selected = page == login02->listTag;
        button->setText("第" + std::to_string((page - 1) * PAGE + 1) + "-" + std::to_string(page * PAGE) + "区");
        return tab;
    };
    auto rows = layer.child<TableView>("rows");
    rows->count = [] {
        const int before = (std::max(login02->listTag, 1) - 1) * PAGE;
        return std::clamp(int(ServerInfor.size()) - before, 0, PAGE);
    };
    rows->row = [](int row, NodePtr old) {
        return serverRow(ServerInfor[size_t((std::max(login02->listTag, 1) - 1) * PAGE + row - 1)], old);
    };
    login02->tabs = tabs;
    login02->rows = rows;
    login02->recommended = layer.child<ScrollView>("servers");
    refreshDefaultServerTableView();
    refreshViews();
}

void chooseServer(Node& row) {
    if (row.tag < 1 || size_t(row.tag) > ServerInfor.size()) return;
    g_client.DisconnectServer();
    rememberChoice(ServerInfor[size_t(row.tag) - 1]);
    if (login_Type == LOGIN_TYPE_WECHAT && cIsWeChatAvilible())
        g_client.SetThirdPartyAuthorizationInfo(LuaUserDefault.getStringForKey("WeChat_nickname"),
                                                LuaUserDefault.getStringForKey("WeChat_headimgurl"),
                                                LuaUserDefault.getIntegerForKey("WeChat_sex"));
    LuaUserDefault.flush();
    DefaultServerInf();
    login02->layer->remove();
}
}  // namespace

void login02Init() {
    auto layer = loadLayout("Login_02");
    layer->blockTouches();
    AdaptGameLayer(*layer);
    director().scene()->add(layer, 10);
    login02->layer = layer;
    layer->after(0.25, [layer = layer.get()] { build(*layer); });
}

void loadServerList() {
    bindHandler("Login02_01", [](Node&) { login02->layer->remove(); });
    bindHandler("Login02_02", choosePage);
    bindHandler("Login0201_01", choosePage);
    bindHandler("Login0202_01", chooseServer);
}
