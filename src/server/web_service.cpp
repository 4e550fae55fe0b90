#include "server/web_service.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <charconv>
#include <mutex>
#include <thread>

#include "host/log.h"
#include "server/limits.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::ip::tcp;
using boost::system::error_code;

namespace {
using Page = std::shared_ptr<const std::string>;
using Take = std::function<void(const WebService::Form&)>;

// Returns the path of a request: "/a b" for "/a%20b?c".
std::string pathOf(std::string_view target) {
    target = target.substr(0, target.find('?'));
    std::string path;
    for (size_t at = 0; at < target.size(); ++at) {
        int byte = 0;
        const char* end = target.data() + std::min(at + 3, target.size());
        const bool coded = target[at] == '%' && std::from_chars(target.data() + at + 1, end, byte, 16).ptr == end;
        path += coded ? char(byte) : target[at];
        if (coded) at += 2;
    }
    return path;
}

// Returns the parts of a form that a client has sent by HTTP, by name.
WebService::Form partsOf(const std::string& type, const std::string& body) {
    WebService::Form parts;
    const std::string announced = "boundary=";
    const size_t named = type.find(announced);
    if (named == std::string::npos) return parts;
    const std::string border = "--" + type.substr(named + announced.size());
    for (size_t start = body.find(border), end; start != std::string::npos; start = end) {
        start += border.size();
        end = body.find("\r\n" + border, start);
        const size_t blank = body.find("\r\n\r\n", start), name = body.find(" name=\"", start);
        if (end == std::string::npos || blank >= end || name >= blank) break;
        const size_t from = name + 7;
        parts[body.substr(from, body.find('"', from) - from)] = body.substr(blank + 4, end - blank - 4);
        end += 2;
    }
    return parts;
}
}  // namespace

struct WebService::State {
    asio::io_context context{1};
    tcp::acceptor acceptor{context};
    asio::steady_timer pause{context};
    std::thread thread;
    std::string url;
    class Visit;
    using Visits = std::deque<std::weak_ptr<Visit>>;  // the open HTTP requests, the oldest first
    Visits visits, uploads;

    std::mutex guard;  // protects `pages` and `takers`
    std::map<std::string, Page> pages;
    std::map<std::string, Take> takers;

    void accept();
    // Makes room for another HTTP request. If `most` requests are already open, the oldest one is closed.
    static void makeRoom(Visits& visits, size_t most);
};

// One HTTP request and its answer. It occupies no thread while it waits, so that silent clients don't block others.
class WebService::State::Visit : public std::enable_shared_from_this<Visit> {
public:
    Visit(State& service, tcp::socket socket) : service(service), stream(std::move(socket)) {}

    void read() {
        parser.header_limit(WEB_HEADERS);
        parser.body_limit(WEB_BODY);
        stream.expires_after(std::chrono::seconds(WEB_HEADER_SECONDS));
        http::async_read_header(stream, buffer, parser, [self = shared_from_this()](error_code error, size_t) {
            if (error) return;
            if (!self->parser.is_done()) {
                makeRoom(self->service.uploads, WEB_UPLOADS);
                self->service.uploads.push_back(self);
            }
            self->stream.expires_after(std::chrono::seconds(WEB_BODY_SECONDS));
            http::async_read(self->stream, self->buffer, self->parser, [self](error_code error, size_t) {
                if (!error) self->answer();
            });
        });
    }
    void giveWay() { stream.close(); }

private:
    void answer() {
        const auto& request = parser.get();
        const std::string path = pathOf({request.target().data(), request.target().size()});
        Take take;
        {
            std::lock_guard lock(service.guard);
            if (request.method() == http::verb::get && service.pages.contains(path)) page = service.pages[path];
            if (request.method() == http::verb::post && service.takers.contains(path)) take = service.takers[path];
        }
        if (take) take(partsOf(std::string(request[http::field::content_type]), request.body()));
        response.result(page || take ? http::status::ok : http::status::not_found);
        response.set(http::field::content_type, path.ends_with(".html") ? "text/html" : "application/octet-stream");
        if (page) response.body() = {page->data(), page->size()};
        response.keep_alive(false);
        response.prepare_payload();
        stream.expires_after(std::chrono::seconds(WEB_ANSWER_SECONDS));
        http::async_write(stream, response, [self = shared_from_this()](error_code error, size_t) {
            self->stream.socket().shutdown(tcp::socket::shutdown_send, error);
        });
    }

    State& service;
    beast::tcp_stream stream;
    beast::flat_buffer buffer;
    http::request_parser<http::string_body> parser;
    http::response<http::span_body<const char>> response;
    Page page;  // keeps the web page in memory while it is being sent
};

void WebService::State::makeRoom(Visits& visits, size_t most) {
    std::erase_if(visits, [](auto& visit) { return visit.expired(); });
    if (visits.size() < most) return;
    if (auto oldest = visits.front().lock()) oldest->giveWay();
    visits.pop_front();
}

void WebService::State::accept() {
    acceptor.async_accept([this](error_code error, tcp::socket socket) {
        if (!acceptor.is_open()) return;
        makeRoom(visits, error ? 1 : WEB_CONNECTIONS);
        // If all file descriptors are in use, the service waits for a moment, because some will soon be free again.
        if (error) {
            pause.expires_after(std::chrono::milliseconds(100));
            return pause.async_wait([this](error_code) { accept(); });
        }
        auto visit = std::make_shared<Visit>(*this, std::move(socket));
        visits.push_back(visit);
        visit->read();
        accept();
    });
}

WebService::WebService() : state(std::make_unique<State>()) {}

WebService::~WebService() {
    if (!running()) return;
    state->context.stop();
    state->thread.join();
}

bool WebService::start(const std::string& address, int port) {
    try {
        state->acceptor = tcp::acceptor(state->context, {asio::ip::make_address(address), uint16_t(port)});
    } catch (const boost::system::system_error& error) {
        force_print("can't listen on %s:%d: %s", address.c_str(), port, error.what());
        return false;
    }
    state->url = "http://" + address + ":" + std::to_string(state->acceptor.local_endpoint().port());
    state->accept();
    state->thread = std::thread([this] {
        // If a request runs out of memory, only its own connection ends.
        while (!state->context.stopped()) try {
                state->context.run();
            } catch (const std::exception&) {
            }
    });
    return true;
}

std::string WebService::url() const { return state->url; }

void WebService::publish(const std::string& path, std::string body) {
    std::lock_guard lock(state->guard);
    state->pages[path] = std::make_shared<const std::string>(std::move(body));
}

void WebService::withdraw(const std::string& path) {
    std::lock_guard lock(state->guard);
    state->pages.erase(path);
}

void WebService::receive(const std::string& path, std::function<void(const Form&)> take) {
    std::lock_guard lock(state->guard);
    state->takers[path] = std::move(take);
}
