#include "login/server_list.h"

#include "login/login.h"
#include "login/login_scene.h"
#include "net/connection.h"
#include "runtime/declared.h"
#include "runtime/screen_adapt.h"
#include "runtime/user_default.h"
#include "ui/display.h"
#include "ui/view.h"

namespace {
constexpr int PAGE = 10;

struct ServerListData {
    int listTag = 0;  // the open tab: 0 for the recommended servers, otherwise the page of all servers
};
Declared<ServerListData> login02Data;

int pages() { return ServerInfor.empty() ? 0 : int(ServerInfor.size() - 1) / PAGE + 1; }

// Returns a server's place in the list of all servers, from 1. Returns 1 if the server is no longer listed.
int positionOf(int64_t uuid) {
    auto found = std::ranges::find(ServerInfor, uuid, &ServerEntry::uuid);
    return found == ServerInfor.end() ? 1 : int(found - ServerInfor.begin()) + 1;
}

// ---- The servers that were chosen on this device, the latest first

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
    for (size_t i = 0; i < recent.size(); ++i)
        LuaUserDefault.setIntegerForKey("serverID" + std::to_string(i + 1), recent[i]);
}

// ---- Rows of the server list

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

// Builds the tab that opens one page of the server list. The newest servers are at the top.
NodePtr pageTab(int row, NodePtr old) {
    const int page = pages() - row + 1;
    auto tab = old ? std::static_pointer_cast<Layout>(old) : loadLayout("Login_02.01");
    auto button = tab->child<Button>("page");
    button->tag = page;
    button->selected = page == login02Data->listTag;
    button->setText("第" + std::to_string((page - 1) * PAGE + 1) + "-" + std::to_string(page * PAGE) + "区");
    return tab;
}

class ServerListView : public View {
public:
    ServerListView() : View("Login_02") {
        z = 10;
        blockTouches();
        AdaptGameLayer(*this);
        on("Login02_01", &View::close);
        on("Login02_02", [this] { chooseList(0); });
        on("Login0201_01", &ServerListView::chooseList);
        on("Login0202_01", &ServerListView::chooseServer);
        after(0.25, [this] { build(); });
    }

private:
    void build() {
        built = true;
        child<TableView>("tabs")->count = pages;
        child<TableView>("tabs")->row = pageTab;
        refreshDefaultServerTableView();
        showList(login02Data->listTag);
    }

    void refreshDefaultServerTableView() {
        std::vector<NodePtr> column;
        const auto recent = ServerInfor.empty() ? std::vector<int64_t>{} : recentServers();
        if (!recent.empty()) column.push_back(at(make<Sprite>("SMGUI00_27.png"), {0, 0}));
        for (int64_t uuid : recent) column.push_back(serverRow(ServerInfor[size_t(positionOf(uuid)) - 1]));
        column.push_back(at(make<Sprite>("SMGUI00_28.png"), {0, 0}));
        for (auto& server : ServerInfor1) column.push_back(serverRow(server));

        auto view = child<ScrollView>("servers");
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

    void refreshServerTableView() { child<TableView>("tabs")->reload(); }

    void refreshListServerTableView(int page) {
        const int before = (page - 1) * PAGE;
        auto rows = child<TableView>("rows");
        rows->count = [before] { return std::clamp(int(ServerInfor.size()) - before, 0, PAGE); };
        rows->row = [before](int row, NodePtr old) { return serverRow(ServerInfor[size_t(before + row - 1)], old); };
        rows->reload(false);
    }

    void showList(int list) {
        login02Data->listTag = list;
        child<Button>("recommended")->selected = child("servers")->visible = list == 0;
        child("rows")->visible = list != 0;
        if (list != 0) refreshListServerTableView(list);
        refreshServerTableView();
    }

    void chooseList(int list) {
        if (built && list != login02Data->listTag) showList(list);
    }

    void chooseServer(int place) {
        if (place < 1 || size_t(place) > ServerInfor.size()) return;
        g_client.DisconnectServer();
        rememberChoice(ServerInfor[size_t(place) - 1]);
        if (throughWeChat())
            g_client.SetThirdPartyAuthorizationInfo(LuaUserDefault.getStringForKey("WeChat_nickname"),
                                                    LuaUserDefault.getStringForKey("WeChat_headimgurl"),
                                                    LuaUserDefault.getIntegerForKey("WeChat_sex"));
        LuaUserDefault.flush();
        DefaultServerInf();
        close();
    }

    bool built = false;
};
}  // namespace

void login02Init() { openView<ServerListView>(); }
