#include "server/web_service.h"

#include <httplib.h>

#include <mutex>
#include <thread>

struct WebService::State {
    httplib::Server http;
    std::thread thread;
    std::string url;
    std::mutex guard;
    std::map<std::string, std::string> pages;
};

WebService::WebService() : state(std::make_unique<State>()) {
    state->http.set_payload_max_length(4 << 20);
    // That limit holds only for a body that says how long it is.
    state->http.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& answer) {
        const bool measured = request.has_header("Content-Length") && !request.has_header("Transfer-Encoding") &&
                              !request.has_header("Content-Encoding");
        if (request.method == "GET" || measured) return httplib::Server::HandlerResponse::Unhandled;
        answer.status = 411;
        return httplib::Server::HandlerResponse::Handled;
    });
    state->http.new_task_queue = [] { return new httplib::ThreadPool(2); };
    state->http.Get(".*", [this](const httplib::Request& request, httplib::Response& answer) {
        std::lock_guard lock(state->guard);
        auto page = state->pages.find(request.path);
        if (page == state->pages.end()) answer.status = 404;
        else
            answer.set_content(page->second,
                               request.path.ends_with(".html") ? "text/html" : "application/octet-stream");
    });
}

WebService::~WebService() {
    if (!running()) return;
    state->http.stop();
    state->thread.join();
}

bool WebService::start(const std::string& address, int port) {
    int bound = port ? (state->http.bind_to_port(address, port) ? port : -1) : state->http.bind_to_any_port(address);
    if (bound < 0) return false;
    state->url = "http://" + address + ":" + std::to_string(bound);
    state->thread = std::thread([this] { state->http.listen_after_bind(); });
    // Before it runs, a stop would pass it by.
    while (!state->http.is_running()) std::this_thread::yield();
    return true;
}

std::string WebService::url() const { return state->url; }

void WebService::publish(const std::string& path, std::string body) {
    std::lock_guard lock(state->guard);
    state->pages[path] = std::move(body);
}

void WebService::withdraw(const std::string& path) {
    std::lock_guard lock(state->guard);
    state->pages.erase(path);
}

void WebService::receive(const std::string& path, std::function<void(const Form&)> take) {
    state->http.Post(path, [take = std::move(take)](const httplib::Request& request, httplib::Response&) {
        Form parts;
        for (auto& [name, part] : request.files) parts[name] = part.content;
        take(parts);
    });
}
