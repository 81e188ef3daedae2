/*
 * Tells how much memory the process holds and which classes gained or lost objects between two
 * moments. The first two snapshot buttons fill before and after and write each to a text file; the
 * third subtracts one from the other and writes the difference. Both snapshots stay until they are
 * taken anew.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <fstream>
#include <map>

#include "engine/object/object.h"
#include "engine/store/files.h"
#include "screens/developer/cheatAction.h"
#include "ui/panels/dialogs.h"

// Buttons of the console that tell what the client holds in memory.

namespace {
const CheatAction memory("showMemory", [](cheatView&, std::string_view) {
    int64_t all = 0, resident = 0;
    // The first two fields are the total and the resident size in pages; the total is read only to
    // reach the second. If the file can't be opened, both stay 0.
    std::ifstream("/proc/self/statm") >> all >> resident;
    // With pages of 4096 bytes, 25600 pages are 102400 KB, shown also as 100 M.
    const double kilobytes = double(resident) * double(sysconf(_SC_PAGESIZE)) / 1024;
    VeskDShowMsgTip(fmt::format("{:.6f}KB, {:.6f}M", kilobytes, kilobytes / 1024));
});

using Living = std::map<std::string, int>;  // how many objects of each class
// Empty until taken, which compare can tell from a snapshot without objects.
std::optional<Living> before, after;

/// Into the player's folder, and says so.
void write(const std::string& name, const std::string& lines) {
    const std::string file = name + ".txt";
    const bool isWritten = engine::writeFile(file, lines);
    VeskDShowMsgTip((isWritten ? "已写入 " : "无法写入 ") + engine::playerFolder() + "/" + file);
}
void take(std::optional<Living>& snapshot, const std::string& name) {
    // Starts from an empty map, so that classes without objects by now don't linger from the last
    // snapshot.
    snapshot.emplace();
    std::string lines;
    for (const auto& [type, count] : engine::countLivingObjects()) {
        (*snapshot)[type] = count;
        lines += fmt::format("{} {}\n", count, type);
    }
    write(name, lines);
}
const CheatAction first("btnMemory1", [](cheatView&, std::string_view) { take(before, "1-Before"); });
const CheatAction second("btnMemory2", [](cheatView&, std::string_view) { take(after, "2-After"); });

const CheatAction compare("btnMemory3", [](cheatView&, std::string_view) {
    if (!before || !after) return VeskDShowMsgTip("请先拍快照1和快照2");  // both snapshots are needed
    Living changes = *after;
    // A class found only in the first snapshot is added here at 0 and turns negative: 3 before and
    // none after gives -3.
    for (const auto& [type, count] : *before) changes[type] -= count;
    std::string lines;
    // Classes whose number is unchanged are left out; the others carry their sign, as in "+2".
    for (const auto& [type, change] : changes)
        if (change) lines += fmt::format("{:+} {}\n", change, type);
    write("Compared", lines);
});
}  // namespace
