/*
 * Carries out http requests with libcurl on a background thread and brings the replies back to the
 * loop. http() puts request and reply into one parcel, registers the call-back, and either answers
 * from the played services or gives the parcel to the courier. The courier's thread drives its
 * transfers through one multi handle and posts each finished parcel back, where its timer is made
 * ready. The mutex guards just the list of arrivals, so the loop must leave a parcel alone between
 * take() and the call-back.
 */
#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr size_t largestReply = 8 << 20;

/// A request on its way. The loop hands it over and gets it back with the reply.
struct Parcel {
    HttpRequest request;
    HttpReply reply;
    TimerId waiting = 0;
    curl_slist* headers = nullptr;
    bool tooLarge = false;
};

// curl calls this for each piece of a body. Returning less than it offered makes curl abort the
// transfer, and tooLarge then tells finish() why. The sum is checked before appending, so a body
// never grows beyond 8 MiB.
size_t receive(char* bytes, size_t size, size_t count, void* to) {
    auto& parcel = *static_cast<Parcel*>(to);
    parcel.tooLarge = parcel.reply.body.size() + size * count > largestReply;
    if (parcel.tooLarge) return 0;
    parcel.reply.body.append(bytes, size * count);
    return size * count;
}

/// Carries all requests on one thread, side by side.
class Courier {
public:
    // The comma puts the global set-up before the first handle is made. The thread starts in the
    // body, when all members exist.
    Courier() : multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())) {
        std::thread([this] { work(); }).detach();
    }
    void take(std::shared_ptr<Parcel> parcel) {
        {
            const std::lock_guard lock(mutex_);
            arrived_.push_back(std::move(parcel));
        }
        // Cuts short the poll in work(); without it a new request could lie there for up to a
        // second.
        curl_multi_wakeup(multi_);
    }

private:
    void work() {
        while (true) {
            {
                const std::lock_guard lock(mutex_);
                for (auto& parcel : arrived_) begin(std::move(parcel));
                arrived_.clear();
            }
            int running = 0, left = 0;
            curl_multi_perform(multi_, &running);
            // finish() removes the handle, after which the message is no longer valid, so its
            // fields are passed on and not read again.
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left))
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
    }

    void begin(std::shared_ptr<Parcel> parcel) {
        CURL* curl = curl_easy_init();
        const HttpRequest& request = parcel->request;
        curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        // Redirects keep to the same two schemes, so a server cannot send the transfer on to a
        // local file.
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
        // Without this curl may use signals for its timeouts, which does not go with several
        // threads.
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
        // At least 1, because 0 means no limit to curl: 30 seconds give 30000, while 0.0004 would
        // round to 0.
        curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, std::max(1L, std::lround(request.limit * 1000)));
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, parcel.get());
        if (request.method == "HEAD") curl_easy_setopt(curl, CURLOPT_NOBODY, 1L);
        else if (request.method != "GET" || !request.body.empty()) {
            curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
            // curl does not copy these bytes. They stay in place because onTheWay_ holds the
            // parcel until finish(). The size is set apart, so the body may contain zero bytes.
            curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
            // Setting a body makes curl send a POST; any other method has to be named here, even a
            // GET with a body.
            curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method == "POST" ? nullptr : request.method.c_str());
        }
        for (const auto& [name, value] : request.headers)
            parcel->headers = curl_slist_append(parcel->headers, (name + ": " + value).c_str());
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, parcel->headers);
        curl_multi_add_handle(multi_, curl);
        onTheWay_.emplace(curl, std::move(parcel));
    }

    void finish(CURL* curl, CURLcode result) {
        // Taken out of the map but held here, since the headers and the reply are still needed
        // below.
        const auto parcel = std::move(onTheWay_.extract(curl).mapped());
        HttpReply& reply = parcel->reply;
        if (result == CURLE_OK) {
            long status = 0;
            const char* type = nullptr;
            curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
            curl_easy_getinfo(curl, CURLINFO_CONTENT_TYPE, &type);
            reply.status = int(status);
            reply.type = type ? type : "";
        } else {
            // Replaces the whole reply: a half-received body goes, and status 0 makes ok() false.
            reply = {.error = parcel->tooLarge ? "the answer is too large" : curl_easy_strerror(result)};
        }
        // The order matters: the handle leaves the multi handle before it is cleaned up, and the
        // headers go after the handle that uses them.
        curl_multi_remove_handle(multi_, curl);
        curl_easy_cleanup(curl);
        curl_slist_free_all(parcel->headers);
        // The scheduler is woken from the loop, not from this thread.
        postToLoop([parcel] { scheduler().ready(parcel->waiting); });
    }

    CURLM* multi_;
    std::mutex mutex_;
    std::vector<std::shared_ptr<Parcel>> arrived_;
    std::unordered_map<CURL*, std::shared_ptr<Parcel>> onTheWay_;  // the thread's own
};

std::map<std::string, std::string>& playedServices() {
    static auto& all = *new std::map<std::string, std::string>;
    return all;
}
const std::string* playedAnswer(std::string_view url) {
    const auto found = std::ranges::find_if(playedServices(), [=](const auto& each) { return url.starts_with(each.first); });
    return found == playedServices().end() ? nullptr : &found->second;
}

std::string encoded(const std::vector<std::pair<std::string, std::string>>& form) {
    std::string text;
    // The fields a=1 and b=2 give "a=1&b=2".
    for (const auto& [name, value] : form) text += (text.empty() ? "" : "&") + urlEncode(name) + "=" + urlEncode(value);
    return text;
}
/// Queries and names hold what nobody else should read.
std::string forLog(std::string_view url) {
    std::string place(url.substr(0, url.find_first_of("?#")));
    const size_t host = place.find("//"), name = place.find('@');
    return host != std::string::npos && name != std::string::npos ? place.substr(0, host + 2) + place.substr(name + 1) : place;
}
}  // namespace

void http(HttpRequest request, OwnerId owner, Fn<const HttpReply&> done) {
    static Courier& courier = *new Courier;  // its thread runs to the end of the process
    if (!request.form.empty()) {
        // A url that already has a query is continued with &. For other methods the form takes the
        // place of the body.
        if (request.method == "GET") request.url += (request.url.find('?') == std::string::npos ? "?" : "&") + encoded(request.form);
        else request.body = encoded(request.form);
    }
    const auto parcel = std::make_shared<Parcel>();
    parcel->request = std::move(request);
    // The call-back shares the parcel, which keeps the reply alive until it is read. The timer
    // must be known before take(), as finish() uses it on the other side.
    parcel->waiting = scheduler().await(owner, [done = std::move(done), parcel] {
        const HttpReply& reply = parcel->reply;
        const std::string fault = reply.error.empty() ? std::to_string(reply.status) : reply.error;
        if (!reply.ok()) log(LogLevel::Warning, "net", forLog(parcel->request.url) + ": " + fault);
        done(reply);
    });
    if (const std::string* answer = playedAnswer(parcel->request.url)) {
        parcel->reply = {.status = 200, .body = *answer};
        return scheduler().ready(parcel->waiting);
    }
    courier.take(parcel);
}

void playService(std::string address, std::string answer) { playedServices()[std::move(address)] = std::move(answer); }
}  // namespace engine
