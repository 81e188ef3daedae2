#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
struct HttpRequest {
    std::string url, method = "GET", body;
    std::vector<std::pair<std::string, std::string>> headers, form;
    float limit = 30;
};
struct HttpReply {
    int status = 0;
    std::string body, error;
    bool ok() const { return status >= 200 && status <= 207; }
};
/// One reply for every request, in a later step; none once the owner is gone.
void http(HttpRequest request, OwnerId owner, Fn<const HttpReply&> done);
/// Into the player's folder; `done` gets whether it came, and the file.
void download(std::string url, std::string file, OwnerId owner, Fn<bool, const std::string&> done);
bool hasPack(std::string_view pack);

struct TcpEvents {
    Fn<> connected, closed, failed;
    Fn<std::string_view> data;
};
class TcpClient : public Object {
public:
    TcpClient();
    ~TcpClient() override;
    void connect(std::string host, int port, TcpEvents events, float limit = 15);
    void send(std::string_view bytes);
    void close();

private:
    struct State;
    std::shared_ptr<State> state_;
};
}  // namespace engine
