// Tests settings, the data folder, the device id, notifications and HTTP requests.
#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <thread>

#include "engine/fault.h"
#include "engine/files.h"
#include "host/clock.h"
#include "host/data_folder.h"
#include "host/device.h"
#include "host/http.h"
#include "host/main_thread.h"
#include "host/notifications.h"
#include "host/process.h"
#include "host/settings.h"
#include "host/updater.h"

namespace {

struct HostTest : testing::Test {
    HostTest() { setDataFolder(folder.string()); }
    ~HostTest() override {
        std::filesystem::remove_all(folder);
        hostClock.release();
        takeFaults();
    }
    std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / newUuid();
};

TEST_F(HostTest, SettingsSurviveARestartAndADamagedFileIsKept) {
    settings().set("isMusicOn", false);
    settings().set("name", "主公");
    settings().flush();
    setDataFolder(folder.string());
    EXPECT_EQ(settings().get("isMusicOn"), false);
    EXPECT_EQ(settings().get("name"), "主公");
    EXPECT_TRUE(settings().get("other").is_null());

    writeFile(dataPath("settings.json"), "{\"isMusicOn\": fal");
    setDataFolder(folder.string());
    EXPECT_TRUE(settings().get("isMusicOn").is_null());
    EXPECT_EQ(takeFaults().size(), 1u);
    EXPECT_TRUE(readFile(dataPath("settings.json.damaged")));
}

TEST_F(HostTest, DataPathsStayInTheFolder) {
    EXPECT_EQ(dataPath("localdata/a"), (folder / "localdata/a").string());
    for (const char* name : {"", "..", "../a", "a/../../b", "/etc/passwd"}) EXPECT_EQ(dataPath(name), "") << name;
}

TEST_F(HostTest, TheDeviceKeepsItsIdentifier) {
    std::string id = device().id;
    EXPECT_EQ(id.size(), 36u);
    setDataFolder((folder / "other").string());
    EXPECT_NE(device().id, id);
    using std::filesystem::perms;
    std::filesystem::permissions(folder / "device", perms::others_read, std::filesystem::perm_options::add);
    setDataFolder(folder.string());
    EXPECT_EQ(device().id, id);
    EXPECT_EQ(std::filesystem::status(folder / "device").permissions() & perms::others_all, perms::none);
}

TEST_F(HostTest, StartedProgramsDontEndWithTheTerminalOfTheGame) {
    const std::string file = dataPath("session");
    EXPECT_TRUE(startProgram({"sh", "-c", "cut -d ' ' -f 6 /proc/self/stat > $0.new; mv $0.new $0", file}));
    for (int tries = 0; tries < 500 && !readFile(file); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    ASSERT_TRUE(readFile(file));
    EXPECT_NE(std::stoi(*readFile(file)), getsid(0));
}

TEST_F(HostTest, NotificationsComeWhenTheyAreDue) {
    hostClock.set(1000);
    scheduleNotification({.id = 1, .title = "体力", .text = "体力已满", .at = 1060});
    scheduleNotification({.id = 2, .title = "每日", .text = "领取", .at = 1060, .repeat = 100});
    scheduleNotification({.id = 3, .text = "取消", .at = 1060});
    cancelNotification(3);
    showDueNotifications();
    EXPECT_FALSE(readFile(dataPath("notifications.log")));
    hostClock.advance(350);
    showDueNotifications();
    EXPECT_EQ(readFile(dataPath("notifications.log")), "1060\t体力\t体力已满\n1060\t每日\t领取\n");
    ASSERT_EQ(scheduledNotifications().size(), 1u);
    EXPECT_EQ(scheduledNotifications().at(2).at, 1360);
    cancelNotifications();
}

struct HttpTest : HostTest {
    HttpTest() {
        server.Get("/text", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_content(std::string(100000, 'x'), "text/plain");
        });
        server.Post("/echo", [](const httplib::Request& request, httplib::Response& answer) {
            answer.set_content(request.body, "text/plain");
        });
        server.Get("/files.json", [this](const httplib::Request&, httplib::Response& answer) {
            answer.set_content(updateList.dump(), "application/json");
        });
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~HttpTest() override {
        server.stop();
        thread.join();
    }
    HttpAnswer send(HttpRequest request) {
        HttpAnswer got;
        request.url = "http://127.0.0.1:" + std::to_string(port) + request.url;
        httpSend(std::move(request), [&](const HttpAnswer& answer) { got = answer; });
        finishBackgroundWork();
        return got;
    }
    httplib::Server server;
    nlohmann::json updateList;
    int port = 0;
    std::thread thread;
};

TEST_F(HttpTest, AnswersArriveOnTheMainThreadWithProgress) {
    size_t last = 0;
    auto answer = send({.url = "/text", .onProgress = [&](size_t done, size_t total) {
                            EXPECT_GE(done, last);
                            EXPECT_EQ(total, 100000u);
                            last = done;
                        }});
    EXPECT_TRUE(answer.ok());
    EXPECT_EQ(last, 100000u);
    EXPECT_EQ(answer.body.size(), 100000u);
    EXPECT_EQ(send({.url = "/echo", .body = "问", .contentType = "text/plain"}).body, "问");

    EXPECT_TRUE(send({.url = "/text", .file = dataPath("got")}).ok());
    EXPECT_EQ(readFile(dataPath("got"))->size(), 100000u);
}

TEST(TrustedAddress, IsEncryptedOrOfThisMachine) {
    for (const char* url : {"https://updates.example/v2/", "https://updates.example:8443",
                            "http://127.0.0.1:4711/files/", "http://localhost/", "http://[::1]:80/"})
        EXPECT_TRUE(trustedAddress(url)) << url;
    for (const char* url :
         {"", "http://updates.example/", "http://127.0.0.1.updates.example/", "http://127.0.0.1:80@updates.example/",
          "http://localhost:1x/", "https://", "ftp://127.0.0.1/", "file:///files.json", "/files/"})
        EXPECT_FALSE(trustedAddress(url)) << url;
}

TEST_F(HttpTest, FailedRequestsReportTheReason) {
    EXPECT_EQ(send({.url = "/missing"}).status, 404);
    EXPECT_EQ(send({.url = "/text", .most = 1000}).error, "answer too long");
    EXPECT_FALSE(send({.url = "/missing", .file = dataPath("none")}).ok());
    EXPECT_FALSE(readFile(dataPath("none")));

    for (const char* url : {"http://127.0.0.1:1/", "http://127.0.0.1:99999999999/"}) {
        HttpAnswer refused;
        httpSend({.url = url}, [&](const HttpAnswer& answer) { refused = answer; });
        finishBackgroundWork();
        EXPECT_EQ(refused.status, 0) << url;
        EXPECT_NE(refused.error, "") << url;
    }
}

TEST_F(HttpTest, AnUpdateMayOnlyContainFilesInItsFolder) {
    for (auto [path, bytes] : {std::pair{"data/new.dat", 5},
                               {"../world.db", -1},
                               {"a/../../settings.json", -1},
                               {"/etc/passwd", -1},
                               {"", -1}}) {
        updateList = {{{"path", path}, {"size", 5}, {"md5", std::string(32, '0')}}};
        int64_t found = 0;
        checkForUpdate("http://127.0.0.1:" + std::to_string(port) + "/", [&](int64_t answer) { found = answer; });
        finishBackgroundWork();
        EXPECT_EQ(found, bytes) << path;
    }
}

TEST_F(HttpTest, AnUpdateOrManyCantFillTheDisk) {
    const auto sizeOf = [&](int files, int64_t size, const std::string& folder) {
        updateList = nlohmann::json::array();
        for (int n = 0; n < files; ++n)
            updateList.push_back({{"path", folder + std::to_string(n)}, {"size", size}, {"md5", std::string(32, '0')}});
        int64_t found = 0;
        checkForUpdate("http://127.0.0.1:" + std::to_string(port) + "/", [&](int64_t answer) { found = answer; });
        finishBackgroundWork();
        return found;
    };
    EXPECT_EQ(sizeOf(2, 30 << 20, ""), 60 << 20);
    EXPECT_EQ(sizeOf(3, 30 << 20, ""), -1);
    EXPECT_EQ(sizeOf(1, INT64_MAX, ""), -1);
    EXPECT_EQ(sizeOf(2000, 1, "data/"), 2000);
    EXPECT_EQ(sizeOf(2000, 1, "a/b/c/d/e/f/g/h/"), -1) << "small files and folders take room, too";

    for (auto [megabytes, stays] : {std::pair{100, true}, {200, false}}) {
        const std::string file = dataPath("updates/a server/files/large");
        std::ofstream(file) << "";
        std::filesystem::resize_file(file, uintmax_t(megabytes) << 20);
        useUpdatesOf("the next server");
        EXPECT_EQ(std::filesystem::exists(file), stays);
    }
    useUpdatesOf(OWN_WORLD);
}

TEST_F(HttpTest, ACancelledRequestReportsNothing) {
    bool called = false;
    httpSend({.url = "http://127.0.0.1:" + std::to_string(port) + "/text"}, [&](const HttpAnswer&) {
        called = true;
    })->cancel();
    finishBackgroundWork();
    EXPECT_FALSE(called);
}

}  // namespace
