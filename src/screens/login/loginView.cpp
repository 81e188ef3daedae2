#include "screens/login/loginView.h"

#include "base/calendar.h"
#include "base/constants/gameDefines.h"
#include "base/records/realm.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "ui/login.h"
#include "ui/nodes/refit.h"
#include "ui/phone/userSDKManager.h"
#include "ui/viewClass.h"

REGISTER_VIEW(loginView)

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

loginView::loginView() : ccsView("loginView") {
    fillScreen(node());
    bar_.setPercent(0);
}

void loginView::fitToScreen() { layoutRoot()->setPosition({0, (engine::screenSize().h - layoutRoot()->size().h) / 2}); }

void loginView::open(const engine::Value& record) { kingdomClass_ = record.value("kingdomClass", ""); }

void loginView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LOGIN_PROGRESS>(this, [this](auto& done) { loadWhenTheRightRange(done.stage, done.amount); });
    VeskDAddMessage<MESSAGE_LOGIN_WAIT_FOR_TOUCH>(this, [this](auto&) { waitForTouch(); });
    VeskDAddMessage<MESSAGE_REALM_CATCHES_UP>(this, [this](auto& absence) {
        if (absence.time) state_.setText(i18n("login_text_catchUp", {{"date", VeskDConvertTimeToYear(*absence.time)}}));
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_LOGINFINSH>(this, [this](auto&) { advance(100, 0.1f); });
}

void loginView::onEnterOther() {
    const auto& sheets = commonArrayImagesPath;
    userSDKManager::timeInfo().t_res = {.tbegin = VeskDGetSocketTime()};
    loadImages(std::vector<std::string>(std::begin(sheets), std::end(sheets)), [this] {
        userSDKManager::Interval& loading = userSDKManager::timeInfo().t_res;
        loading.tend = VeskDGetSocketTime();
        loading.taccu += loading.tend - loading.tbegin;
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
