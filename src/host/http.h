// HTTP requests. They run on separate threads and report their results on the main thread.
#pragma once

#include "host/main_thread.h"

struct HttpRequest {
    std::string url;   // the address, with http:// or https://
    std::string body;  // the content of the request, which is sent with POST if `contentType` is set
    std::string contentType;
    double seconds = 15;      // the request fails after so many seconds without progress
    size_t most = 64u << 20;  // the most bytes of an answer; longer answers are refused
    // If set, the answer's body is written to this file instead of `HttpAnswer::body`; the file is written completely
    // or not at all.
    std::string file;
    // Set this for downloads that change the game. Then only trusted addresses are allowed, and no redirections.
    bool trusted = false;
    std::function<void(size_t done, size_t total)> onProgress;  // `total` is 0 while the size is unknown
};

// True for https addresses and for servers on this machine, because nobody can change their answers on the way.
bool trustedAddress(const std::string& url);

struct HttpAnswer {
    int status = 0;  // the HTTP status; 0 if there was no answer
    std::string body;
    std::string error;  // the reason if the request failed
    bool ok() const { return status >= 200 && status < 300 && error.empty(); }
};

class HttpCall {
public:
    // Cancels the request. `done` is then never called, and `finishBackgroundWork` doesn't wait for it.
    void cancel();
    std::atomic<bool> cancelled = false;
    // Lets tests wait for the request; used only on the main thread.
    std::unique_ptr<BackgroundWork> work = std::make_unique<BackgroundWork>();
};

// Sends a request. The callbacks run on the main thread. The request continues if the returned handle is dropped.
std::shared_ptr<HttpCall> httpSend(HttpRequest request, std::function<void(const HttpAnswer&)> done);
// Cancels all running requests, because a server may answer very late or never.
void httpCancelAll();
