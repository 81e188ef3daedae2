#pragma once
#include "engine/net/net.h"

/// For developers: what the client logs from now on also goes to a server that collects it, a line each.
class TestLink {
public:
    ~TestLink();
    void connectToLogServer(const std::string& address, int port);

private:
    engine::Ref<engine::TcpClient> server_;
};
