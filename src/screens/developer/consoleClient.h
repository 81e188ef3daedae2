#pragma once
#include "engine/net/net.h"
#include "engine/time/clock.h"

/// Lets a tool on this machine open any screen of the running client by its name. It lives until the tool hangs up. Whoever listens on that
/// port may be anybody, so he isn't told the console's secret.
class consoleClient : public engine::Object {
public:
    void testPythonSocket(int port = 9999);  // connects

private:
    void onConnected();
    void doClose();
    void onReceiveData(std::string_view text);
    void onClosed(std::string_view how);

    engine::TcpClient socket_;
    engine::TimerId closeScheduler_ = 0;
};
