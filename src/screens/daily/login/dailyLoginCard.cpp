#include "screens/daily/login/dailyLoginCard.h"

#include "engine/action/action.h"
#include "state/daily/loginRewardCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(dailyLoginCard)

namespace {
constexpr engine::Colour litCard{255, 255, 255}, dimCard{120, 120, 120};
constexpr const char *cardBack = "frame_daily_card_re.png", *cardFace = "frame_daily_card_ob.png";
}  // namespace

dailyLoginCard::dailyLoginCard(engine::Body body) : baseView(furnished(std::move(body), "dailyLoginCard")) {
    button_.onClick([this] {
        VeskDPlaySound();
        VeskDShowLoading();
        VeskDGetCtrl<loginRewardCtrl>().receiveReward(card_.location);
    });
}

void dailyLoginCard::initData(const LoginCard& card, const std::optional<Claim>& param, bool isInGuide) {
    card_ = card;
    const bool waits = !card.get && VeskDGetCtrl<loginRewardCtrl>().getCanReceive();
    multiple_.setFrame("icon_flip_" + std::to_string(card.cardMultiple) + ".png");
    button_.setEnabled(waits);
    button_.tag = card.location;
    turning_.stopActions();
    turning_.setScale(1);
    if (!card.get) showBack(waits);
    else if (param && param->index == card.location) show3DFlip(*param, isInGuide);
    else showFace(false);
}

void dailyLoginCard::showBack(bool waits) {
    frame_.setFrame(cardBack);
    frame_.setColour(waits ? litCard : dimCard);
    multiple_.setVisible(false);
    settle(waits);
}

void dailyLoginCard::showFace(bool isEmphasised) {
    const bool isTodays = card_.location == VeskDGetCtrl<loginRewardCtrl>().getTodayIndex();
    frame_.setFrame(cardFace);
    frame_.setColour(isTodays || isEmphasised ? litCard : dimCard);
    multiple_.setColour(isTodays ? litCard : dimCard);
    multiple_.setVisible(true);
    settle(false);
}

void dailyLoginCard::settle(bool glows) {
    turning_.run(engine::moveTo(0.5f, {0, 0}));
    if (!glows) glow_.removeChildren();
    else if (glow_.children().empty()) glow_.add(VeskDCreatAnimation("animationDailyCard"));
}

void dailyLoginCard::show3DFlip(const Claim& param, bool isInGuide) {
    using namespace engine;
    constexpr int best = 5;
    constexpr float aboveCard = 9, almost = 0.2f, edge = 0.03f;  // it never leaves the eye: seen from the side it has a rim
    if (auto& ctrl = VeskDGetCtrl<loginRewardCtrl>(); isInGuide && !ctrl.isFinishGuide()) ctrl.finishiGuide();
    const auto reveal = [this] {
        frame_.setFrame(cardFace);
        multiple_.setColour(litCard);
        multiple_.setVisible(true);
        VeskDPlaySound("innerbuildsound", 107);
        turning_.add(create<dailyCardEffect>(), aboveCard).runActEffect(card_.cardMultiple == best);
    };
    const auto pay = [this, param] {
        VeskDSendMessage(MESSAGE_DAILYLOGIN_REWARD{param});
        showFace(true);
    };
    multiple_.setVisible(false);
    turning_.run(sequence({scaleXTo(0.2f, almost), scaleXTo(0.2f, edge), call(reveal), scaleTo(0.25f, 1.12f), delay(0.1f),
                           scaleTo(0.15f, 1), delay(1), call(pay)}));
}

void dailyCardEffect::runActEffect(bool isFive) {
    using namespace engine;
    constexpr float burst = 1.2f, large = 2;
    const std::string stem = isFive ? "dh_kapaior_" : "dh_kapaibl_";
    setScale(0.9f);
    auto& rays = add(create<Sprite>(stem + "01.png"));
    auto& afterglow = add(create<Sprite>(stem + "20.png"));
    VeskDMixtureGLONE(rays);
    VeskDMixtureGLONE(afterglow);
    rays.run(sequence({together({scaleTo(burst, large).ease(Ease::ExpoOut), rotateBy(burst, 60), fadeTo(burst, 0)}), removeSelf()}));
    afterglow.setScale(large);
    afterglow.setOpacity(0);
    afterglow.run(sequence({delay(burst), fadeTo(11.f / 60, 255), fadeTo(13.f / 30, 0), call([this] { remove(); })}));
}
