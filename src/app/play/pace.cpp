#include "app/play/pace.h"

#include "app/play/sight.h"
#include "app/play/steps.h"
#include "engine/loop/loop.h"
#include "screens/login/loginView.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"

namespace play {
/// By the curtain, or by the login view while it fades: what lies behind them has not been seen yet.
static bool isVeiled() {
    const MainScene* scene = MainScene::running();
    const auto fades = [&](const engine::Ref<engine::Node>& layer) { return !scene->loginView && layer->attached<loginView>(); };
    return VeskDGetCurSwitcherView() || (scene && std::ranges::any_of(scene->children(), fades));
}

Pace::Pace() {
    onlooker() = {.afterStep = [this] { watch(); }, .beforeAction = [this] { settle(); }, .afterAction = [this] { expectChange(); }};
    expectChange();
}

Pace::~Pace() { onlooker() = {}; }

bool Pace::isSet() { return bool(onlooker().beforeAction); }

void Pace::expectChange() { pending_.emplace(); }

void Pace::settle() {
    while (pending_ && !engine::isToldToEnd()) step();
}

void Pace::watch() {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    if (const engine::OwnerId now = top ? top->node().id() : 0; std::exchange(top_, now) != now) {
        if (top) cameOnTop(*top);
        expectChange();
    }
    if (pending_ && isVeiled()) expectChange();
    if (!pending_ || !pending_->hasComeToRest()) return;
    if (lookOver()) pending_.reset();
    else expectChange();
}

void Pace::cameOnTop(const basePanel&) {}

bool Pace::lookOver() {
    const std::string screen = topScreenName();
    engine::step();
    return screen == topScreenName();
}
}  // namespace play
