#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <vector>

/// Answers on loopback, each connection on a thread of its own.
class LocalServer {
public:
    using Answer = std::function<std::string(const std::string& request)>;
    explicit LocalServer(Answer answer) : answer_(std::move(answer)), socket_(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in at{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof at;
        bind(socket_, reinterpret_cast<sockaddr*>(&at), size);
        listen(socket_, 50);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&at), &size);
        port = ntohs(at.sin_port);
        accepting_ = std::thread([this] {
            for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0;)
                serving_.emplace_back(client, std::thread([this, client] { serve(client); }));
        });
    }
    /// Also while a client still holds its line, as after a failed test.
    ~LocalServer() {
        shutdown(socket_, SHUT_RDWR);
        accepting_.join();
        for (auto& [client, thread] : serving_) {
            shutdown(client, SHUT_RDWR);
            thread.join();
            close(client);
        }
        close(socket_);
    }
    std::string url(std::string_view path) const { return "http://127.0.0.1:" + std::to_string(port) + std::string(path); }
    int port = 0;

private:
    void serve(int client) {
        std::string request;
        char buffer[65536];
        size_t read = 0;
        for (ssize_t got; request.find("\r\n\r\n", read) == std::string::npos && (got = recv(client, buffer, sizeof buffer, 0)) > 0;) {
            read = std::max<size_t>(request.size(), 3) - 3;  // the end may come in two pieces
            request.append(buffer, size_t(got));
        }
        const std::string reply = answer_(request);
        send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
        shutdown(client, SHUT_RDWR);
    }
    Answer answer_;
    int socket_;
    std::thread accepting_;
    std::vector<std::pair<int, std::thread>> serving_;  // each client's socket
};

constexpr int patience = 30000;  // frames, which take a minute at least

/// Lets frames pass until it holds. What goes through other threads takes as long as the machine lets them wait: only what never comes
/// ends it.
inline bool frameUntil(const std::function<bool()>& done, const std::function<void()>& frame, int frames = patience) {
    for (; frames > 0 && !done(); --frames) {
        frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return done();
}

/// A whole reply. `claimed`: the length that it announces, if not its own.
inline std::string page(std::string_view body, std::string_view type = "text/plain", std::string_view status = "200 OK",
                        size_t claimed = 0) {
    return "HTTP/1.1 " + std::string(status) + "\r\nContent-Type: " + std::string(type) +
           "\r\nContent-Length: " + std::to_string(claimed ? claimed : body.size()) + "\r\nConnection: close\r\n\r\n" + std::string(body);
}
