#include "app/quickDevelop.h"

#include "app/console.h"
#include "base/constants/gameDefines.h"
#include "base/text/i18n.h"
#include "engine/dev/commands.h"
#include "engine/dev/reload.h"
#include "engine/layout/layout.h"
#include "engine/phone/phone.h"
#include "engine/store/table.h"
#include "engine/time/clock.h"
#include "screens/developer/cheatAction.h"
#include "state/realm/realm.h"
#include "ui/mainScene.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"

namespace {
QuickDevelop begun;

void showAgain() {
    MainScene* const scene = MainScene::running();
    if (!scene || scene->loginView) return;
    const std::string top(VeskDCurrentTopPanelNameFromManager());
    if (top.empty()) {
        const baseView* const shown = scene->currentSceneShowView();
        return scene->showView({.isFromLogin = true,
                                .viewType = !shown                                 ? VIEW_TYPE_NONE
                                            : shown->className() == "mainCityView" ? VIEW_TYPE_CITY
                                                                                   : VIEW_TYPE_MAP});
    }
    VeskDRemoveTopPanelFromManager();
    VeskDOpenPanel(top, top == begun.panel ? begun.record : engine::Value{});
}

void showAgainSoon() { engine::scheduler().later(engine::ownerKey("quickDevelop"), "show", showAgain); }

/// The running code of a changed source is new already. Only the screen that it makes has to be made again.
void follow(const std::string& file) {
    const std::string top(VeskDCurrentTopPanelNameFromManager());
    if (file.starts_with("res/texts/")) reloadTexts();
    if (file.starts_with("res/") || (!top.empty() && file.ends_with("/" + top + ".cpp"))) showAgainSoon();
}

std::vector<std::string> leave() {
    Realm::running().stop();
    std::vector<std::string> arguments = begun.arguments;
    if (const std::string top(VeskDCurrentTopPanelNameFromManager()); !top.empty()) arguments.push_back("--panel=" + top);
    return arguments;
}

const CheatAction openConsole("btnOpenConsole", [](cheatView&, std::string_view) { VeskDOpenConsole(); });
}  // namespace

void quickDevelop_(const QuickDevelop& options) {
    if (engine::build() != engine::Build::Developer || engine::platform() != engine::Platform::Desktop) return;
    begun = options;
    engine::startReloading({.changed = follow, .leave = leave});
    engine::addCommand("reload", "shows the screen on top anew", [](auto) { return callReloadScr4Dev(), "done"; });
    engine::addCommand("scene", "begins again with an empty main scene", [](auto) { return returnToMainScene4Dev(), "done"; });
}

void callReloadScr4Dev(bool refresh) {
    engine::forgetLayouts();
    engine::reloadTables();
    reloadTexts();
    if (refresh) showAgain();
}

void returnToMainScene4Dev() {
    callReloadScr4Dev(false);
    VeskDRemoveAllPanelFromManager();
    MainScene::enter();
    showAgainSoon();
}
