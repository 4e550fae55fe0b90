// HTTP requests that run beside the game and report on the main thread.
#pragma once

#include "host/main_thread.h"

struct HttpRequest {
    std::string url;   // http:// or https://
    std::string body;  // sent with POST where `contentType` is set
    std::string contentType;
    double seconds = 15;      // without any progress for so long, the request fails
    size_t most = 64u << 20;  // a longer answer is refused
    std::string file;         // the answer's body goes there instead of into memory; written whole or not at all
    bool trusted = false;     // what comes changes the game: only from a trusted address, which can't send it elsewhere
    std::function<void(size_t done, size_t total)> onProgress;  // total is 0 while unknown
};

// https, or this machine's own server: nobody on the way can change what comes.
bool trustedAddress(const std::string& url);

struct HttpAnswer {
    int status = 0;  // 0 when there was no answer
    std::string body;
    std::string error;  // why there was none
    bool ok() const { return status >= 200 && status < 300 && error.empty(); }
};

class HttpCall {
public:
    // `done` is then never called, and nobody waits for the answer any more.
    void cancel();
    std::atomic<bool> cancelled = false;
    std::unique_ptr<BackgroundWork> work = std::make_unique<BackgroundWork>();  // belongs to the main thread
};

// Both functions are called on the main thread. The call goes on when the handle is dropped.
std::shared_ptr<HttpCall> httpSend(HttpRequest request, std::function<void(const HttpAnswer&)> done);
// Cancels all calls that are under way: a server may take its time, or never answer.
void httpCancelAll();
