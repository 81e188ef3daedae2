/*
 * Leads a connection round a loop of steps: s1 waits, s2 dials through sub s3, s4 judges the
 * result, s5 lasts as long as the connection, and s6 returns to s1. The TCP callbacks leave state_
 * alone and send messages, which the tabs of connecting() and connected() turn into outputs.
 * Incoming bytes gather in buffer_, while received_ tells the reading tabs that something new has
 * come.
 */
#include "ui/tabMachine/tabSocket.h"

#include "engine/dev/log.h"
#include "ui/tabMachine/tabs.h"

namespace {
constexpr size_t mostUnread = 1 << 20;
// The step or sub that lasts as long as each state, for proxies to wait on.
const std::map<tabSocket::STATE, std::string> stepOf{
    {tabSocket::STATE::DISCONNECTED, "s1"}, {tabSocket::STATE::CONNECTING, "s3"}, {tabSocket::STATE::CONNECTED, "s5"}};
}  // namespace

tabSocket::tabSocket()
    : context({
          .steps = {{"s1",
                     {.run = [this] { state_ = STATE::DISCONNECTED, tcp_->close(); },
                      .event =
                          [this](const TabMessage& message) {
                              if (message.name != "tabSocket.connect") return false;
                              // Ending s1 lets the flow go on to s2, which dials.
                              stop("s1");
                              return true;
                          }}},
                    {"s2", {[this] { state_ = STATE::CONNECTING, call(connecting(), "s3", {"isSuccess"}); }}},
                    {"s4", {[this] {
                         // A missing result counts as failure, and s1 closes the connection again.
                         if (!v["isSuccess"].truth().value_or(false)) return start("s1");
                         state_ = STATE::CONNECTED;
                         call(connected(), "s5");
                     }}},
                    {"s6", {[this] { start("s1"); }}}},
          .own = {.final = [this] { tcp_->close(); }},
      }) {}

Tab tabSocket::connect(std::string host, int port, float timeout) {
    // Kept unchanged during an attempt, because each redial reads them. They are set before the
    // message, which may lead to dial() at once.
    if (state_ == STATE::DISCONNECTED) host_ = std::move(host), port_ = port, timeout_ = timeout;
    notify({.name = "tabSocket.connect"});
    return tabProxy(stepOf.at(STATE::CONNECTING));
}

Tab tabSocket::connecting() {
    // Counts across all redials of one attempt: with a timeout of 3, a refusal after 1 second
    // leaves 2 for further tries.
    const auto update = [this, passed = 0.f](context& self, float seconds) mutable {
        passed += seconds;
        if (passed < timeout_) return isDialling_ ? void() : dial();
        self.output(false, "tabSocket.connectting.timeout");
        self.stop();
    };
    // "tabSocket.closed" is not taken here. A refusal only clears isDialling_, and the next update
    // dials again.
    const auto heard = [](context& self, const TabMessage& message) {
        if (message.name == "tabSocket.connected") self.output(true);
        else if (message.name == "tabSocket.disconnect") self.output(false, message.name);
        else return false;
        self.stop();
        return true;
    };
    return {.steps = {{"s1", {.run = [this] { dial(); }, .update = update}}}, .own = {.event = heard}, .nickName = "tabConnectting"};
}

Tab tabSocket::connected() {
    // Both reasons end the sub, and the way through s6 to s1 closes the TCP side.
    const auto heard = [](context& self, const TabMessage& message) {
        if (message.name == "tabSocket.closed") self.output(false, "closed");
        else if (message.name == "tabSocket.disconnect") self.output(false, message.name);
        else return false;
        self.stop();
        return true;
    };
    return {.own = {.event = heard}, .nickName = "tabConnectted"};
}

/// Refused, it tries again in the next frame.
void tabSocket::dial() {
    // Set before connecting, so that a failure reported during the call can clear it; set
    // afterwards, it would block the redial. Old bytes are dropped so they cannot mix with those
    // of the new connection.
    isDialling_ = true;
    buffer_.clear();
    const auto ended = [this] { isDialling_ = false, notify({.name = "tabSocket.closed"}); };
    tcp_->connect(host_, port_,
                  {.connected = [this] { notify({.name = "tabSocket.connected"}); },
                   .closed = ended,
                   .failed = ended,
                   .data = [this](std::string_view bytes) { receive(bytes); }},
                  timeout_);
}

void tabSocket::receive(std::string_view bytes) {
    buffer_ += bytes;
    // Counts pieces, not bytes, so a change shows even when the buffer has the same size as
    // before.
    ++received_;
    // Exactly 1,048,576 unread bytes are still accepted; one more ends the connection.
    if (buffer_.size() <= mostUnread) return;
    engine::log(engine::LogLevel::Warning, "net", "Nobody reads what " + host_ + " sends: disconnected.");
    tcp_->close();
    notify({.name = "tabSocket.closed"});
}

void tabSocket::send(std::string_view bytes) {
    if (state_ != STATE::CONNECTED) throw std::runtime_error("socket is not connected");
    tcp_->send(bytes);
}

Tab tabSocket::tabInState(STATE state) {
    const auto wait = [=, this](context& self) {
        // In any other state no sub is called, and the tab ends at once.
        if (state_ == state) self.call(tabProxy(stepOf.at(state)), "s2");
    };
    return {.steps = {{"s1", {wait}}}, .nickName = "tabSocket#tabInState->" + std::to_string(int(state))};
}

std::optional<std::string> tabSocket::decode(const Decoder& decoder) {
    if (buffer_.empty()) return {};
    Decoded decoded = decoder(buffer_);
    // Replaced even when no segment was found, so a decoder must hand back incomplete bytes or
    // they are lost. Splitting at line ends, "ab\ncd" gives "ab" and leaves "cd".
    buffer_ = std::move(decoded.rest);
    return std::move(decoded.segment);
}

/// Reads at once, and whenever something has come.
Tab tabSocket::reading(std::function<void(context&)> read, float interval) {
    const auto look = [=, this, seen = uint64_t{0}](context& self) mutable {
        // Reads only when the count has moved. If 7 pieces came before the start, the first look
        // reads once more and then waits for the 8th.
        if (std::exchange(seen, received_) != received_) read(self);
    };
    return {.steps = {{"s1", {.run = read, .update = look, .updateInterval = interval}}}};
}

Tab tabSocket::tabReadOneSegment(Decoder decoder, float interval) {
    const auto read = [=, this](context& self) {
        const auto segment = decode(decoder);
        if (!segment) return;
        self.output(*segment);
        self.stop();
    };
    return reading(read, interval);
}

Tab tabSocket::tabPullSegments(Decoder decoder, engine::Fn<const std::string&> handler, float interval) {
    const auto read = [=, this](context& self) {
        // One piece may hold several segments, so it reads until none is whole. The handler may
        // stop the tab; what is left then stays in buffer_ for the next reader.
        while (!self.isStopped()) {
            const auto segment = decode(decoder);
            if (!segment) break;
            handler(*segment);
        }
    };
    return reading(read, interval);
}
