/*
 * Runs each TCP connection on a detached thread of its own and reports to the loop. connect()
 * makes a Line shared by client and thread; the thread dials, then carry() moves bytes both ways
 * until the connection ends. Events go through tell(), so handlers run on the loop and not on the
 * thread. The mutex guards unsent and unread, and an eventfd wakes the thread out of poll() when
 * there is something to send or the line is closed.
 */
#include <fcntl.h>
#include <netdb.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <mutex>
#include <thread>

#include "engine/loop/loop.h"
#include "engine/net/net.h"

namespace engine {
namespace {
constexpr size_t mostUnread = 1 << 20;
}  // namespace

/// One connection. Its thread owns the socket; the events belong to the loop.
struct TcpClient::Line {
    TcpEvents events;
    int wake = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
    std::mutex mutex;
    std::string unsent;
    size_t unread = 0;
    std::atomic<bool> closed = false;

    ~Line() { ::close(wake); }
    void stir() const { eventfd_write(wake, 1); }

    /// In a later step, unless the client closed the line before.
    static void tell(const std::shared_ptr<Line>& line, std::function<void(const TcpEvents&)> event) {
        postToLoop([line, event = std::move(event)] {
            const TcpEvents events = line->events;  // the handler may close the line
            event(events);
        });
    }

    int dial(const std::string& host, int port, std::chrono::steady_clock::time_point until) const;
    bool carry(const std::shared_ptr<Line>& self, int socket);
    short waitFor(int socket, short wanted) const;
};

/// For the socket, or for something to do.
short TcpClient::Line::waitFor(int socket, short wanted) const {
    pollfd polled[] = {{socket, wanted, 0}, {wake, POLLIN, 0}};
    poll(polled, 2, -1);
    eventfd_t count;
    // Reading sets the counter back to zero; otherwise every later poll would return at once.
    if (polled[1].revents) eventfd_read(wake, &count);
    return polled[0].revents;
}

// Gives a connected socket, or -1. The addresses are tried in turn against one common deadline,
// and closing the line stops further tries.
int TcpClient::Line::dial(const std::string& host, int port, std::chrono::steady_clock::time_point until) const {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return -1;
    int connected = -1;
    for (const addrinfo* at = found; at && connected < 0 && !closed; at = at->ai_next) {
        // Non-blocking, so that connect() returns at once and the wait below can be limited.
        const int tried = ::socket(at->ai_family, at->ai_socktype | SOCK_NONBLOCK | SOCK_CLOEXEC, at->ai_protocol);
        if (tried < 0) continue;
        int error = ::connect(tried, at->ai_addr, at->ai_addrlen) == 0 ? 0 : errno;
        if (error == EINPROGRESS) {
            pollfd waiting{tried, POLLOUT, 0};
            const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(until - std::chrono::steady_clock::now()).count();
            socklen_t size = sizeof error;
            // A negative time would make poll() wait for ever, hence the 0. A writable socket only
            // means that the attempt is over; SO_ERROR tells how it went.
            if (poll(&waiting, 1, int(std::max<long>(0, left))) <= 0) error = ETIMEDOUT;
            else getsockopt(tried, SOL_SOCKET, SO_ERROR, &error, &size);
        }
        if (error == 0) connected = tried;
        else ::close(tried);
    }
    freeaddrinfo(found);
    return connected;
}

/// True when the other side ended the connection in good order.
bool TcpClient::Line::carry(const std::shared_ptr<Line>& self, int socket) {
    std::array<char, 16384> buffer;
    while (true) {
        bool sending = false;
        {
            const std::lock_guard lock(mutex);
            // A loop that falls more than 1 MiB behind ends the connection as failed, so received
            // bytes cannot pile up without end.
            if (closed || unread > mostUnread) return false;
            // The socket may take only a part: of 100 bytes it accepts 60, the other 40 stay, and
            // POLLOUT is asked for below. MSG_NOSIGNAL turns a broken connection into an error
            // instead of a signal that would end the process.
            const ssize_t sent = unsent.empty() ? 0 : ::send(socket, unsent.data(), unsent.size(), MSG_NOSIGNAL);
            if (sent < 0 && errno != EAGAIN) return false;
            if (sent > 0) unsent.erase(0, size_t(sent));
            sending = !unsent.empty();
        }
        // After a mere wake-up or room to send, the top of the loop looks at closed and unsent
        // again. Hang-ups and errors go on to recv(), which reports them.
        if (!(waitFor(socket, short(POLLIN | (sending ? POLLOUT : 0))) & (POLLIN | POLLHUP | POLLERR))) continue;
        const ssize_t got = ::recv(socket, buffer.data(), buffer.size(), 0);
        if (got == 0) return true;
        if (got < 0 && errno != EAGAIN) return false;
        if (got < 0) continue;
        {
            const std::lock_guard lock(mutex);
            // Counted before the event is posted, so the loop can never subtract first and wrap
            // the count below zero.
            unread += size_t(got);
        }
        tell(self, [self, bytes = std::string(buffer.data(), size_t(got))](const TcpEvents& events) {
            {
                const std::lock_guard lock(self->mutex);
                self->unread -= bytes.size();
            }
            events.data(bytes);
        });
    }
}

TcpClient::~TcpClient() { close(); }

void TcpClient::connect(std::string host, int port, TcpEvents events, float limit) {
    // The old line keeps its own state, so its late events cannot reach the new handlers.
    close();
    line_ = std::make_shared<Line>();
    line_->events = std::move(events);
    const auto until = std::chrono::steady_clock::now() + std::chrono::milliseconds(std::lround(limit * 1000));
    std::thread([line = line_, host = std::move(host), port, until]() mutable {
        const int socket = line->dial(host, port, until);
        if (socket >= 0) Line::tell(line, [](const TcpEvents& events) { events.connected(); });
        const bool ended = socket >= 0 && line->carry(line, socket);
        if (socket >= 0) ::close(socket);
        // One last event for each line: closed after an orderly end, failed for all else, a failed
        // dial included.
        Line::tell(line, [ended](const TcpEvents& events) { (ended ? events.closed : events.failed)(); });
        postToLoop([line = std::move(line)] {});  // the loop lets go of it last, and with it of the handlers
    }).detach();
}

void TcpClient::send(std::string_view bytes) {
    if (!line_) return;
    const std::lock_guard lock(line_->mutex);
    // Bytes sent too early gather here until carry() makes its first pass.
    line_->unsent += bytes;
    line_->stir();
}

void TcpClient::close() {
    if (!line_) return;
    {
        const std::lock_guard lock(line_->mutex);
        line_->closed = true;
        line_->stir();
    }
    // Events already posted look up the handlers when they run; they find empty ones, and calling
    // an empty Fn does nothing.
    line_->events = {};
    line_ = nullptr;
}
}  // namespace engine
