/*
 * Hands log lines to a TCP client until the connection closes or fails or the link is destroyed;
 * the log's follower holds its own reference to the client.
 */
#include "base/testLink.h"

#include "engine/dev/log.h"

TestLink::~TestLink() {
    if (server_) engine::followLog(nullptr);
}

void TestLink::connectToLogServer(const std::string& address, int port) {
    server_ = engine::create<engine::TcpClient>();
    const auto end = [] { engine::followLog(nullptr); };
    server_->connect(address, port, {.closed = end, .failed = end});
    engine::followLog([server = server_](const std::string& line) { server->send(line + "\n"); });
}
