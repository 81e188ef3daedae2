#include "app/play/endWatch.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <unistd.h>

#include "app/play/copies.h"
#include "app/play/offers.h"
#include "app/play/sight.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"

namespace play {
EndWatch::EndWatch(const std::string& reportFile, std::string trialsFolder) : report_(reportFile), trialsFolder_(std::move(trialsFolder)) {}

bool EndWatch::lookOver() {
    constexpr int longest = 120;  // s
    if (!Pace::lookOver()) return false;
    const auto panels = VeskDPanelManager();
    if (panels.empty()) return true;
    const std::string below = panels.size() > 1 ? std::string(panels[panels.size() - 2]->className()) : "";
    const int trial = open(fmt::format("{}/{}@{}", trialsFolder_, topScreenName(), below).c_str(), O_WRONLY | O_CREAT | O_EXCL, 0644);
    if (trial < 0) return true;
    close(trial);
    const auto status = awaitCopy(longest);
    if (status) {
        if (*status) report_ << fmt::format("flaw\t{}\tbroken {}", topScreenName(), *status) << std::endl;
        return true;
    }
    std::string found = whatOutlivesItsTime();
    for (size_t at = 0; at < found.size();) {
        const size_t end = std::min(found.find('\n', at), found.size());
        report_ << fmt::format("flaw\t{}\t{}", topScreenName(), found.substr(at, end - at)) << std::endl;
        at = end + 1;
    }
    _exit(0);
}
}  // namespace play
