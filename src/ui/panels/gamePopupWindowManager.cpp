#include "ui/panels/gamePopupWindowManager.h"

#include <exception>

#include "engine/dev/log.h"
#include "engine/input/heard.h"
#include "engine/input/touch.h"
#include "engine/time/clock.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/secondTap.h"
#include "ui/scenes.h"

namespace {
struct PopupQueue {
    std::map<int, PopupOpener> entries;
    std::vector<int> keys;  // in the order of queuing; also of those that came without an opener
    bool isOpen = false;
    std::optional<int> openKey;
    bool hasTopEnded = true;  // the same key may wait again
    int lastFreshKey = uiDequeTypeTab::PET;
};
PopupQueue queue;
std::function<bool()> isHeld;

void openNext() {
    if (queue.isOpen || queue.entries.empty() || VeskDIsGameGuide() || VeskDCurrentTopPanelFromManager() ||
        !VeskDCurrentSceneShowView("mainCityView"))
        return;
    if (!engine::input::isPlayerThere()) return;              // its film would play to an empty room
    if (engine::isTouched() || (isHeld && isHeld())) return;  // it doesn't come between a press and its release
    const auto [key, opener] = *queue.entries.begin();
    queue.isOpen = true;
    queue.openKey = key;
    queue.hasTopEnded = false;
    try {
        opener(key / 100);
        if (VeskDCurrentTopPanelFromManager()) passOverHastyTaps();
    } catch (const std::exception& fault) {
        engine::log(engine::LogLevel::Error, "popups", "the pop-up " + std::to_string(key) + " failed: " + fault.what());
        VeskDDeletePopupWindow(key);
    }
}

/// A timer of its own: it goes on when all timers of the screens end. In each step it comes after them, so that nothing slips in between a
/// pop-up that has closed and the one that follows it.
void startTicking() {
    constexpr int afterOthers = 1;
    static engine::TimerId tick = 0;
    if (!engine::scheduler().pending(tick))
        tick = engine::scheduler().every(
            engine::ownerKey("uiDeque"), 1, [](float) { openNext(); }, afterOthers);
}
}  // namespace

void VeskDAddPopupWindow(PopupOpener opener, std::optional<int> key) {
    if (!key) key = ++queue.lastFreshKey;
    if (VeskDCheckOwnTypeWindow(*key)) return;
    queue.keys.push_back(*key);
    engine::log(engine::LogLevel::Debug, "popups", "waits: " + std::to_string(*key));
    if (!opener) return engine::log(engine::LogLevel::Error, "popups", "出错啦 参数传入错误啦");
    queue.entries.emplace(*key, std::move(opener));
    startTicking();
}

/// After all that came with the same answer, which it may wait for.
void VeskDOpenNextPopupWindow() { engine::scheduler().once(engine::ownerKey("uiDeque"), 0, openNext); }

void VeskDHoldPopupWindowsWhile(std::function<bool()> atWork) { isHeld = std::move(atWork); }

bool VeskDCheckIsCanAdd(int key) {
    const int type = key / 100;
    const bool waits = VeskDCheckTypeWindow(type);
    engine::log(engine::LogLevel::Debug, "popups", std::to_string(key) + (waits ? ": one of its type waits" : ": none of its type waits"));
    return type == uiDequeType::POP_0 || !waits;
}
std::optional<int> VeskDCheckOwnTypeWindow(int key) {
    const auto place = std::ranges::find(queue.keys, key);
    return place == queue.keys.end() ? std::nullopt : std::optional(int(place - queue.keys.begin()) + 1);
}
bool VeskDCheckPopupWindow(int key) { return queue.entries.contains(key); }
bool VeskDCheckTypeWindow(int type) {
    return std::ranges::any_of(queue.keys, [&](int key) { return key / 100 == type; });
}
bool VeskDCheckIsWindowOpen() { return queue.isOpen; }
std::optional<int> VeskDGetCurOpenBoxKey() { return queue.openKey; }

void VeskDDeletePopupWindow(int key) {
    std::erase(queue.keys, key);
    if (!queue.entries.erase(key)) return;
    queue.isOpen = false;
    if (queue.openKey == key) queue.hasTopEnded = true;
    engine::log(engine::LogLevel::Debug, "popups", "ended: " + std::to_string(key));
}
void VeskDDeleteTopWindow() {
    if (queue.openKey) VeskDDeletePopupWindow(*queue.openKey);
}
void VeskDLeaveTopWindow() {
    if (!queue.hasTopEnded) VeskDDeleteTopWindow();
}
void VeskDCleanPopupWindowManager() { queue = {.lastFreshKey = queue.lastFreshKey}; }
