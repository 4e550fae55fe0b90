#include "host/http.h"

#include <httplib.h>

#include <cstring>
#include <thread>

#include "engine/files.h"

namespace {
struct Address {
    std::string server, path;
};

std::optional<Address> addressOf(const std::string& url) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) return {};
    size_t path = url.find('/', url.find("//") + 2);
    if (path == std::string::npos) return Address{url, "/"};
    return Address{url.substr(0, path), url.substr(path)};
}
}  // namespace

bool trustedAddress(const std::string& url) {
    const auto address = addressOf(url);
    if (!address || address->server.find_first_of("?#@\\ \t\r\n") != std::string::npos) return false;
    const std::string& server = address->server;
    if (server.starts_with("https://")) return server.size() > std::strlen("https://");
    for (const std::string own : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
        if (!server.starts_with(own)) continue;
        const std::string port = server.substr(own.size());
        return port.empty() ||
               (port[0] == ':' && port.size() > 1 && port.find_first_not_of("0123456789", 1) == std::string::npos);
    }
    return false;
}

namespace {
// Sends a request and waits for the answer. Runs on a separate thread and uses no data of the game.
HttpAnswer fetch(const HttpRequest& request, const std::function<bool(size_t, size_t)>& progress) try {
    HttpAnswer answer;
    auto address = addressOf(request.url);
    if (!address) return {.error = "not a web address"};
    if (request.trusted && !trustedAddress(request.url)) return {.error = "not a trusted address"};

    httplib::Client client(address->server);
    client.set_follow_location(!request.trusted);
    auto seconds = time_t(std::ceil(request.seconds));
    client.set_connection_timeout(seconds);
    client.set_read_timeout(seconds);
    client.set_write_timeout(seconds);

    httplib::Request sent;
    sent.method = request.contentType.empty() ? "GET" : "POST";
    sent.path = address->path;
    if (!request.contentType.empty()) {
        sent.body = request.body;
        sent.set_header("Content-Type", request.contentType);
    }
    sent.content_receiver = [&](const char* data, size_t size, uint64_t, uint64_t total) {
        if (answer.body.size() + size > request.most) {
            answer.error = "answer too long";
            return false;
        }
        answer.body.append(data, size);
        return progress(answer.body.size(), size_t(total));
    };
    auto result = client.send(sent);
    if (result) answer.status = result->status;
    else if (answer.error.empty()) answer.error = httplib::to_string(result.error());
    if (answer.ok() && !request.file.empty()) {
        if (!writeFile(request.file, answer.body)) answer.error = "could not write " + request.file;
        answer.body.clear();
    }
    return answer;
} catch (const std::exception& fault) {
    return {.error = fault.what()};  // the address names a port that is too large for a number
}
}  // namespace

static std::vector<std::weak_ptr<HttpCall>> calls;

void HttpCall::cancel() {
    cancelled = true;
    work.reset();
}

void httpCancelAll() {
    for (auto& one : std::exchange(calls, {}))
        if (auto call = one.lock()) call->cancel();
}

std::shared_ptr<HttpCall> httpSend(HttpRequest request, std::function<void(const HttpAnswer&)> done) {
    auto call = std::make_shared<HttpCall>();
    std::erase_if(calls, [](auto& one) { return one.expired(); });
    calls.push_back(call);
    std::thread([call, request = std::move(request), done = std::move(done)]() mutable {
        auto progress = [&](size_t got, size_t total) {
            if (request.onProgress)
                postToMain([call, got, total, tell = request.onProgress] {
                    if (!call->cancelled) tell(got, total);
                });
            return !call->cancelled;
        };
        HttpAnswer answer = fetch(request, progress);
        // The finished request is passed to the main thread, so that its callbacks are destroyed there, too.
        postToMain([call, answer = std::move(answer), request = std::move(request), done = std::move(done)] {
            call->work.reset();
            if (!call->cancelled && done) done(answer);
        });
    }).detach();
    return call;
}
