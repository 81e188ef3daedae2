/*
 * Opens screens and plays an effect at the press of a console button, while the last two only
 * answer with a tip. The console itself matters to two buttons: one closes it before its screen
 * opens, the other draws on it.
 */
#include <fmt/format.h>

#include "screens/alliance/hunt/allianceHuntPopView.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"

// Buttons of the console that open something.

namespace {
/// The screen that the table of buttons names.
const CheatAction openScreen("btnDefaultTest", [](cheatView&, std::string_view panel) {
    // The only button here that uses the second argument, so one handle can serve many screens.
    if (!VeskDOpenPanel(panel)) VeskDShowMsgTip(fmt::format("没有界面 {}", panel));  // there is no such screen
});

const CheatAction warGems("openWarGems", [](cheatView& console, std::string_view) {
    // Closed before the new panel opens; nothing after this line touches the console.
    console.closePanel();
    VeskDOpenPanel("wargemView");
});

const CheatAction lostHunt("btnDownLoadImage", [](cheatView&, std::string_view) {
    const auto result = engine::create<allianceHuntPopView>();
    // The style is set before the popup is shown, so its lost form can be seen with no hunt behind
    // it.
    result->init({.popStyle = allianceHuntPopView::lost});
    result->show();
});

const CheatAction slowEffect("btnSpeedAction", [](cheatView& console, std::string_view) {
    const auto effect = VeskDCreatAnimationEx("node_attacked_effect", {.loop = false, .speed = 0.5f});
    // Without the animation there is nothing to place, and the click passes silently.
    if (!effect) return;
    effect->setPosition({320, 480});
    console.node().add(effect, 10);
});

const CheatAction newController("btnCreateCtrl",
                                [](cheatView&, std::string_view) { VeskDShowMsgTip("这个客户端没有ctrl生成器"); });  // has no generator
const CheatAction newView("btnCreateView", [](cheatView&, std::string_view) { VeskDShowMsgTip("这个客户端没有View生成器"); });
}  // namespace
