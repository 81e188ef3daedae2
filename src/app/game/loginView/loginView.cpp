#include "app/game/loginView/loginView.h"

#include "app/common/helpers/login.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/text/i18n.h"
#include "app/constdef/gameDefines.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"

namespace {
struct Stage {
    int id;
    float from, to;
};
constexpr Stage stages[] = {
    {gLoginRangeTbl::gameUpdate, 0, 8},   {gLoginRangeTbl::obbUpdate, 8, 12},      {gLoginRangeTbl::obbValidate, 12, 16},
    {gLoginRangeTbl::loadImages, 16, 50}, {gLoginRangeTbl::connectServer, 50, 96},
};
}  // namespace

loginView::loginView(std::string kingdomClass) : ccsView("loginView"), kingdomClass_(std::move(kingdomClass)) {
    node().setSize(engine::screenSize());
    layoutRoot()->setPosition({0, (engine::screenSize().h - layoutRoot()->size().h) / 2});
    bar_.setPercent(0);
}

void loginView::onEnterOther() {
    const auto& sheets = commonArrayImagesPath;
    loadImages(std::vector<std::string>(std::begin(sheets), std::end(sheets)), [this] {
        loadWhenTheRightRange(gLoginRangeTbl::loadImages, 100);
        if (userSDKManager::takeNewAccount()) return VeskDStartLoginServer();
        VeskDAskForAccount();
    });
}

void loginView::waitForTouch() {
    state_.setText(i18n("login_text_touch"));
    engine::onTap(node(), [this](engine::Touch&) {
        engine::setTouch(node(), engine::Touch::Off);
        state_.setText(i18n("login_text_loading"));
        VeskDAskForAccount();
    });
}

void loginView::loadWhenTheRightRange(int stage, int amount) {
    for (const Stage& each : stages)
        if (each.id == stage) advance(each.from + (each.to - each.from) * float(std::clamp(amount, 0, 100)) / 100, 0.2f);
}
void loginView::AutoLoadingBar() { advance(96, 0.5f); }

void loginView::advance(float percent, float seconds) {
    if (percent <= percent_) return;
    percent_ = percent;
    bar_.stopActions();
    bar_.run(engine::tween(seconds, bar_.percent(), percent, [this](float shown) {
        bar_.setPercent(shown);
        share_.setText(std::to_string(int(shown)) + "%");
    }));
}

void loginView::leave() {
    advance(100, 0.1f);
    engine::setTouch(node(), engine::Touch::Off);  // what is behind can be played already
    const auto gone = [] { engine::log(engine::LogLevel::Debug, "login", "the game is in sight"); };  // bench/run waits for it
    node().run(engine::sequence({engine::fadeTo(0.2f, 0), engine::call(gone), engine::removeSelf()}));
}
