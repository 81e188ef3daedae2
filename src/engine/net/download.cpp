/*
 * Queues file downloads and keeps the names of packs marked as missing. download() registers its
 * caller with the scheduler and puts the request at the end of a shared list; startNext() picks
 * from that end and hands the url to http(). The reply reaches finish(), which stores the outcome
 * for those waiting, wakes them and starts another. Nothing here is locked, so the calls must all
 * come from one thread.
 */
#include "engine/dev/log.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr int atOnce = 3;

/// One file and all who wait for it.
struct Download {
    std::string url, file;
    // The timer to wake and the flag its call-back reads; finish() sets the flag before it wakes
    // the timer.
    std::vector<std::pair<TimerId, std::shared_ptr<bool>>> waiting;
    bool running = false;
};
std::vector<std::shared_ptr<Download>> downloads;  // the newest last
std::set<std::string, std::less<>> missingPacks;

/// Names come from outside: they must stay below the player's folder and be plain.
bool isPlainName(std::string_view file) {
    const auto plain = [](unsigned char c) { return (c < 128 && std::isalnum(c)) || c == '_' || c == '-' || c == '.' || c == '/'; };
    // Slashes at both ends let one search cover the edges too: "/a" becomes "//a/", "a/" becomes
    // "/a//", and an empty name "//", all of them refused.
    const std::string slashed = "/" + std::string(file) + "/";
    return std::all_of(file.begin(), file.end(), plain) && slashed.find("//") == std::string::npos &&
           slashed.find("/.") == std::string::npos && file.find("..") == std::string_view::npos;
}

bool isPicture(std::string_view file) {
    for (const auto ending : {".png", ".jpg", ".jpeg"})
        if (file.ends_with(ending)) return true;
    return false;
}

/// A sign-in page instead of a picture does not count. That the size is right, the transfer has made sure of.
bool isComplete(const Download& download, const HttpReply& reply) {
    const std::string& type = reply.type;
    if (reply.body.empty()) return false;
    const bool isImage = type.starts_with("image/");
    // With no hint of a picture in type or name, a 200 with any body but HTML will do. A picture's
    // name with type text/html fails on the next line.
    if (!isImage && !isPicture(download.file)) return reply.status == 200 && !type.starts_with("text/html");
    return reply.status >= 200 && reply.status <= 206 && (isImage || type.empty() || type == "application/octet-stream");
}

void startNext();

void finish(const std::shared_ptr<Download>& download, bool came) {
    // Must go before startNext() counts the running ones, or its place would still seem taken.
    std::erase(downloads, download);
    for (const auto& [waiting, result] : download->waiting) {
        *result = came;
        scheduler().ready(waiting);
    }
    startNext();
}

void startNext() {
    // Starts one download at most, which is enough: it is called once for each request and once
    // for each place that falls free.
    if (std::count_if(downloads.begin(), downloads.end(), [](const auto& download) { return download->running; }) >= atOnce) return;
    const auto next = std::find_if(downloads.rbegin(), downloads.rend(), [](const auto& download) { return !download->running; });
    if (next == downloads.rend()) return;
    const std::shared_ptr<Download> download = *next;
    download->running = true;
    // The file is written only after the reply has passed, so a bad reply leaves an older file as
    // it was; a failed write counts as not come.
    http({.url = download->url}, ownerKey("downloads"),
         [download](const HttpReply& reply) { finish(download, isComplete(*download, reply) && writeFile(download->file, reply.body)); });
}
}  // namespace

void download(std::string url, std::string file, OwnerId owner, Fn<bool, const std::string&> done) {
    const auto came = std::make_shared<bool>(false);
    // Registered before the name is checked, so that a refusal reaches the caller the same way,
    // with false.
    const TimerId waiting = scheduler().await(owner, [came, file, done = std::move(done)] { done(*came, file); });
    if (!isPlainName(file)) {
        log(LogLevel::Warning, "net", "refused to download to " + file);
        scheduler().ready(waiting);
        return;
    }
    auto found =
        std::find_if(downloads.begin(), downloads.end(), [&](const auto& other) { return other->file == file && other->url == url; });
    const auto asked = found == downloads.end() ? std::make_shared<Download>(Download{std::move(url), std::move(file)}) : *found;
    // Asking again moves the entry to the end: if it still waits it is now next in line, if it
    // runs it simply gains a listener.
    if (found != downloads.end()) downloads.erase(found);
    downloads.push_back(asked);
    asked->waiting.push_back({waiting, came});
    startNext();
}

bool hasPack(std::string_view pack) { return !missingPacks.contains(pack); }
void setPackMissing(std::string pack, bool missing) {
    if (missing) missingPacks.insert(std::move(pack));
    else missingPacks.erase(pack);
}
std::vector<std::string> packsMissing() { return {missingPacks.begin(), missingPacks.end()}; }
}  // namespace engine
