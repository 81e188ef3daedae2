#include "engine/dev/watch.h"

#include <sys/inotify.h>
#include <unistd.h>

#include <cstring>
#include <filesystem>

#include "engine/dev/log.h"
#include "engine/time/clock.h"

namespace engine {
FileWatch::FileWatch(std::string folder, Fn<const Files&> changed)
    : root_(std::move(folder)), changed_(std::move(changed)), events_(inotify_init1(IN_NONBLOCK | IN_CLOEXEC)) {
    watchFolder("");
    scheduler().every(id(), 0.1f, [this](float) { look(); });
}

FileWatch::~FileWatch() {
    scheduler().cancelAll(id());
    close(events_);
}

void FileWatch::watchFolder(const std::string& relative) {
    const std::filesystem::path folder = std::filesystem::path(root_) / relative;
    const int watched = inotify_add_watch(events_, folder.c_str(), IN_CLOSE_WRITE | IN_MOVED_TO | IN_DELETE | IN_CREATE);
    if (watched < 0 && errno != ENOENT)  // it may have gone again
        log(LogLevel::Warning, "watch", "edits in " + folder.native() + " stay unseen: " + std::strerror(errno));
    if (watched < 0) return;
    folders_[watched] = relative;
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (entry.is_directory(none)) watchFolder(relative + entry.path().filename().native() + "/");
}

/// Editors write a file in several steps: it counts once a look finds nothing new.
void FileWatch::look() {
    alignas(inotify_event) char buffer[16384];
    bool quiet = true;
    for (ssize_t size; (size = read(events_, buffer, sizeof buffer)) > 0; quiet = false) {
        for (const char* at = buffer; at < buffer + size;) {
            const auto& event = *reinterpret_cast<const inotify_event*>(at);
            at += sizeof event + event.len;
            if (event.len == 0) continue;
            const std::string path = folders_[event.wd] + event.name;
            if (event.mask & IN_ISDIR) watchFolder(path + "/");
            else if (!(event.mask & IN_CREATE)) waiting_.insert(path);
        }
    }
    if (!quiet || waiting_.empty()) return;
    const auto files = std::exchange(waiting_, {});
    changed_(Files(files.begin(), files.end()));
}
}  // namespace engine
