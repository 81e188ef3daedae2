#include "app/common/gamePopupWindowManager.h"

#include <exception>

#include "app/common/panelManager.h"
#include "app/common/scenes.h"
#include "engine/dev/log.h"
#include "engine/time/clock.h"

namespace {
struct Entry {
    int key;
    PopupOpener opener;
};

struct Queue {
    std::vector<Entry> entries;  // in the order of queuing
    bool isOpen = false;
    std::optional<int> openKey;
    int lastFreshKey = uiDequeTypeTab::PET;
};
Queue queue;

auto entryOf(int key) { return std::ranges::find(queue.entries, key, &Entry::key); }

void openNext() {
    if (queue.isOpen || queue.entries.empty() || VeskDIsGameGuide() || VeskDCurrentTopPanelFromManager() || !VeskDCurrentSceneShowView("mainCityView")) return;
    const Entry head = *std::ranges::min_element(queue.entries, {}, &Entry::key);
    queue.isOpen = true;
    queue.openKey = head.key;
    try {
        head.opener(head.key / 100);
    } catch (const std::exception& fault) {
        engine::log(engine::LogLevel::Error, "popups", "the pop-up " + std::to_string(head.key) + " failed: " + fault.what());
        VeskDDeletePopupWindow(head.key);
    }
}

/// Of its own: it goes on when all timers of the screens end.
void startTicking() {
    static engine::TimerId tick = 0;
    if (!engine::scheduler().pending(tick)) tick = engine::scheduler().every(engine::ownerKey("uiDeque"), 1, [](float) { openNext(); });
}
}  // namespace

void VeskDAddPopupWindow(PopupOpener opener, std::optional<int> key) {
    if (!opener) return engine::log(engine::LogLevel::Error, "popups", "a pop-up without an opener was not queued");
    if (!key) key = ++queue.lastFreshKey;
    if (entryOf(*key) != queue.entries.end()) return;
    queue.entries.push_back({*key, std::move(opener)});
    startTicking();
}

bool VeskDCheckIsCanAdd(int key) { return key / 100 == uiDequeType::POP_0 || !VeskDCheckTypeWindow(key / 100); }
std::optional<int> VeskDCheckOwnTypeWindow(int key) {
    const auto entry = entryOf(key);
    return entry == queue.entries.end() ? std::nullopt : std::optional(int(entry - queue.entries.begin()) + 1);
}
bool VeskDCheckPopupWindow(int key) { return entryOf(key) != queue.entries.end(); }
bool VeskDCheckTypeWindow(int type) {
    return std::ranges::any_of(queue.entries, [&](const Entry& entry) { return entry.key / 100 == type; });
}
bool VeskDCheckIsWindowOpen() { return queue.isOpen; }
std::optional<int> VeskDGetCurOpenBoxKey() { return queue.openKey; }

void VeskDDeletePopupWindow(int key) {
    const auto entry = entryOf(key);
    if (entry == queue.entries.end()) return;
    queue.entries.erase(entry);
    queue.isOpen = false;
}
void VeskDDeleteTopWindow() {
    if (queue.openKey) VeskDDeletePopupWindow(*queue.openKey);
}
void VeskDCleanPopupWindowManager() { queue = {.lastFreshKey = queue.lastFreshKey}; }
