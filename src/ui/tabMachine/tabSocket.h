#pragma once
#include "engine/net/net.h"
#include "ui/tabMachine/context.h"

/// A TCP connection for flows. It waits for connect(), tries until it is connected or the time is over, reads until the connection ends,
/// and waits again.
class tabSocket : public context {
public:
    enum class STATE { DISCONNECTED = 1, CONNECTING, CONNECTED };
    tabSocket();
    /// Ignored unless it is disconnected. The tab waits for the end of the attempt and gives true, or false and the reason.
    Tab connect(std::string host, int port, float timeout = 3);
    void disconnect() { notify({.name = "tabSocket.disconnect"}); }
    STATE getState() const { return state_; }
    /// Until it has left that state.
    Tab tabInState(STATE state);
    /// Throws when it is not connected.
    void send(std::string_view bytes);

    /// Finds the first whole segment in what came, if there is one, and gives back all that it did not use.
    struct Decoded {
        std::optional<std::string> segment;
        std::string rest;
    };
    using Decoder = std::function<Decoded(const std::string& bytes)>;
    /// Gives the next segment. It looks every frame, or every `interval` seconds.
    Tab tabReadOneSegment(Decoder decoder, float interval = 0);
    /// Hands on every segment until it is stopped.
    Tab tabPullSegments(Decoder decoder, engine::Fn<const std::string&> handler, float interval = 0);

private:
    void dial();
    void receive(std::string_view bytes);
    Tab connecting();
    Tab connected();
    Tab reading(std::function<void(context&)> read, float interval);
    std::optional<std::string> decode(const Decoder& decoder);

    engine::Ref<engine::TcpClient> tcp_ = engine::create<engine::TcpClient>();
    STATE state_ = STATE::DISCONNECTED;
    std::string host_, buffer_;
    int port_ = 0;
    float timeout_ = 0;
    bool isDialling_ = false;
    uint64_t received_ = 0;  // pieces
};
