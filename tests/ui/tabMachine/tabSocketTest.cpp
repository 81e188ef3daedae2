/*
 * Runs tabSocket against a small server on the same machine. The fixture keeps one socket running
 * as a child of the root and starts each question as another child beside it. Network time is real
 * while flow time advances by frames, so waiting means stepping the stage until an answer has
 * come. The tests cover reading in segments, giving up, and large amounts in both directions.
 */
#include "ui/tabMachine/tabSocket.h"

#include "engine/net/localServer.h"
#include "flow.h"

namespace {
tabSocket::Decoded line(const std::string& bytes) {
    const size_t end = bytes.find('\n');
    // Without a line end there is no segment yet, and all bytes are kept until more arrive. An
    // empty line, by contrast, is a segment that is present but empty.
    if (end == bytes.npos) return {{}, bytes};
    return {bytes.substr(0, end), bytes.substr(end + 1)};
}
}  // namespace

class SocketFlow : public Flow {
protected:
    SocketFlow() {
        begin({.steps = {{"s1", {[](context& c) { c.call(tabOf<tabSocket>(), "socket"); }}}}});
        // The pointer is good only while this flow runs; another begin would replace the socket's
        // context.
        socket = machine.getObject("")->getSub<tabSocket>("socket");
    }
    /// Frames pass faster than a busy machine connects.
    Tab connectTo(const LocalServer& server) { return socket->connect("127.0.0.1", server.port, 1000); }
    /// Calls it beside the socket and gives what it gave.
    std::string run(const Tab& tab) {
        // A missing output still reads as null, so the text is never empty once the tab has ended.
        // That is what the loop waits for.
        std::string given;
        machine.getObject("")->call({.steps = {{"s1", {[=](context& c) {
                                                    c.call(tab, "s2", {"a", "b"});
                                                }}},
                                               {"s3", {[&](context& c) { given = c.v["a"].json() + c.v["b"].json(); }}}}},
                                    "asks");
        frameUntil([&] { return !given.empty(); }, [&] { stage.steps(); });
        return given;
    }
    tabSocket* socket = nullptr;
};

TEST_F(SocketFlow, ConnectsReadsSegmentsAndWaitsAgain) {
    // The reply ends without a line end, so its last piece never becomes a segment.
    LocalServer server([](const std::string& request) { return "first\nsecond\n" + std::to_string(request.size()) + "\nrest"; });
    EXPECT_THROW(socket->send("x"), std::runtime_error);
    EXPECT_EQ(run(connectTo(server)), "truenull");
    EXPECT_EQ(socket->getState(), tabSocket::STATE::CONNECTED);
    socket->send("hello\r\n\r\n");
    // One segment is taken and the rest stays in the buffer for the pull that follows.
    EXPECT_EQ(run(socket->tabReadOneSegment(line)), "\"first\"null");
    std::string lines;
    machine.getObject("")->call(socket->tabPullSegments(line, [&](const std::string& segment) { lines += segment + " "; }), "pull");
    EXPECT_EQ(run(socket->tabInState(tabSocket::STATE::CONNECTED)), "nullnull") << "until the server has closed";
    // The request is 5 letters and 4 line-end characters, hence the 9.
    EXPECT_EQ(lines, "second 9 ");
    EXPECT_EQ(socket->getState(), tabSocket::STATE::DISCONNECTED);

    EXPECT_EQ(run(connectTo(server)), "truenull") << "and again";
    socket->disconnect();
    EXPECT_EQ(socket->getState(), tabSocket::STATE::DISCONNECTED);
}

TEST_F(SocketFlow, GivesUpInTime) {
    const Tab attempt = socket->connect("127.0.0.1", 1, 0.5f);
    // The attempt begins with the call to connect, not when the returned tab is run.
    EXPECT_EQ(socket->getState(), tabSocket::STATE::CONNECTING);
    EXPECT_EQ(run(attempt), "false\"tabSocket.connectting.timeout\"");
    std::string ended;
    machine.getObject("")->call({.steps = {{"s1", {[&](context& c) {
                                                c.call(socket->connect("127.0.0.1", 1), "s2", {"a", "b"});
                                            }}},
                                           {"s3", {[&](context& c) { ended = c.v["b"].json(); }}}}},
                                "asks");
    socket->disconnect();
    // No frame has passed since the disconnect, so it ends the waiting tab directly and with its
    // own reason.
    EXPECT_EQ(ended, "\"tabSocket.disconnect\"");
}

TEST_F(SocketFlow, SendsEverythingInOrderAndBoundsWhatNobodyReads) {
    // Declared before the server, whose handler writes to it, and so destroyed after it.
    std::string request;
    LocalServer server([&](const std::string& heard) { return request = heard, std::string(3 << 20, 'x'); });
    ASSERT_EQ(run(connectTo(server)), "truenull");
    std::string sent;
    for (int i = 0; i < 50; ++i) {  // far more than a socket takes at once
        // The letter changes from piece to piece, so pieces that are swapped or lost show up in
        // the comparison.
        const std::string piece(100000, char('a' + i % 26));
        socket->send(piece);
        sent += piece;
    }
    socket->send("\r\n\r\n");
    EXPECT_EQ(run(socket->tabInState(tabSocket::STATE::CONNECTED)), "nullnull") << "it ends when too much has come";
    // EXPECT_EQ would print both texts of five million bytes on a failure, so only the size is
    // shown.
    EXPECT_TRUE(request == sent + "\r\n\r\n") << request.size();
}
