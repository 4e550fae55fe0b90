// The server's web side: what the game fetches by HTTP before it logs in or while it plays, such as the version check.
#pragma once

class WebService {
public:
    WebService();
    ~WebService();
    WebService(const WebService&) = delete;

    // Starts the web service. It answers on a thread of its own, because clients wait for the answers between two
    // frames. Port 0 takes a free port.
    bool start(const std::string& address, int port);
    bool running() const { return !url().empty(); }
    std::string url() const;  // the service's address, such as "http://127.0.0.1:4711"; "" while it doesn't run

    // Sets what a GET request of this path returns from now on.
    void publish(const std::string& path, std::string body);
    void withdraw(const std::string& path);

    // Sets a function that receives the forms that are sent to this path, with their parts by name. It runs on the
    // service's thread.
    using Form = std::map<std::string, std::string>;
    void receive(const std::string& path, std::function<void(const Form& parts)> take);

private:
    struct State;
    std::unique_ptr<State> state;
};
