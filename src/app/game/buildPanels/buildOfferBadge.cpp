/*
 * Shows one offer's icon and countdown on a panel and opens the offer's own screen on a tap.
 * initData has to come first, because refresh, which setAvailable also runs, reads the offer
 * through a pointer that starts as null. Only the offer's address is kept, so the offer must
 * outlive the badge.
 */
#include "app/game/buildPanels/buildOfferBadge.h"

#include "app/common/i18n.h"
#include "app/common/nodeSets.h"
#include "app/common/sound.h"
#include "app/constdef/activityDef.h"
#include "app/game/commonUIWidget/timerLabel.h"
#include "app/game/viewClass.h"
#include "engine/newui/newui.h"
#include "state/research/offerCtrls.h"

REGISTER_VIEW(buildOfferBadge)

buildOfferBadge::buildOfferBadge(engine::Body body) : baseView(furnished(std::move(body), "buildOfferBadge")) {}

void buildOfferBadge::initData(const offerCtrl& offer, const Look& look, int64_t bid) {
    offer_ = &offer;
    bid_ = bid;
    icon_.setFrame(look.icon);
    button_.onClick([look] {
        VeskDPlaySound();
        engine::showScreen(look.screen, look.title.empty() ? engine::Value{} : engine::Value{{"title", i18n(look.title)}});
    });
    refresh();
}

void buildOfferBadge::setAvailable(bool available) {
    available_ = available;
    refresh();
}

void buildOfferBadge::refresh() {
    const auto state = offer_->getStateInfo();
    node().setVisible(available_ && state && state->state == gActivityState::OPEN);
    // A visible badge implies that state holds a value, so this return also guards the read of
    // state->remaining below.
    if (!node().visible()) return;
    const bool helps = offer_->isBuffEffect(bid_);
    VeskDSetGray(icon_, !helps);
    time_.setVisible(helps);
    timerLabel& countdown = VeskDCreateTimerLabel(time_);
    countdown.setTimeEndListener([this] { node().setVisible(false); });
    countdown.beginTime(double(state->remaining));
}
