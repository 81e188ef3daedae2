#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
struct HttpRequest {
    std::string url, method = "GET", body;
    std::vector<std::pair<std::string, std::string>> headers, form;  // form fields: the body, in this order; of a GET the query
    float limit = 30;                                                // seconds
};
struct HttpReply {
    int status = 0;
    std::string body, error, type;  // type: as the server calls it, such as "image/png"
    bool ok() const { return status >= 200 && status <= 207; }
};
/// One reply for every request, in a later step; none once the owner is gone.
void http(HttpRequest request, OwnerId owner, Fn<const HttpReply&> done);
/// Whatever is asked below that address gets this text from now on, and nothing leaves the process: a script plays a service.
void playService(std::string address, std::string answer);

/// Into the player's folder; `done` gets whether it came, and the file. Three at a time, the newest first, each file once.
void download(std::string url, std::string file, OwnerId owner, Fn<bool, const std::string&> done);

/// Art is drawn, so its packs are always there, except those that a test takes away.
bool hasPack(std::string_view pack);
void setPackMissing(std::string pack, bool missing = true);
std::vector<std::string> packsMissing();

struct TcpEvents {
    Fn<> connected, closed, failed;  // failed: never connected, or broken off
    Fn<std::string_view> data;
};
/// A connection that nobody waits for: look-up, sending and receiving go on elsewhere, events come in later steps.
class TcpClient : public Object {
public:
    ~TcpClient() override;
    void connect(std::string host, int port, TcpEvents events, float limit = 15);
    void send(std::string_view bytes);  // also before it is connected
    void close();                       // no event comes after it

private:
    struct Line;
    std::shared_ptr<Line> line_;
};
}  // namespace engine
