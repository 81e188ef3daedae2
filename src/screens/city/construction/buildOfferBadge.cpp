#include "screens/city/construction/buildOfferBadge.h"

#include "base/constants/activityDef.h"
#include "base/text/i18n.h"
#include "state/research/offerCtrls.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/widgets/timerLabel.h"

buildOfferBadge::buildOfferBadge(engine::Node& node, const offerCtrl& offer, const Parts& parts)
    : baseView(node), offer_(offer), icon_(child<engine::Image>(parts.icon)), time_(child<engine::Text>(parts.time)) {
    child<engine::Button>(parts.button).onClick([this, parts] {
        VeskDPlaySound();
        const auto state = offer_.getStateInfo();
        if (!state) return VeskDShowMsgTip(i18n("common_text_2486"));
        uiManager::show(parts.screen, {{"title", i18n(parts.title)},
                                       {"text", i18n(std::string(parts.title) + "_des")},
                                       {"isStatue", isStatue_},
                                       {"icon", icon_.frame()},
                                       {"remaining", state->remaining},
                                       {"go", parts.more}});
    });
}

void buildOfferBadge::setAvailable(bool available, bool isStatue) {
    available_ = available, isStatue_ = isStatue;
    refresh();
}

void buildOfferBadge::refresh() {
    const auto state = offer_.getStateInfo();
    node().setVisible(available_ && state && state->state == gActivityState::OPEN);
    if (!node().visible()) return;
    const bool helps = offer_.isBuffEffect();
    VeskDSetGray(icon_, !helps);
    plate_.setVisible(helps);
    timerLabel& countdown = VeskDCreateTimerLabel(time_);
    countdown.setTimeEndListener([this] { node().setVisible(false); });
    countdown.beginTime(double(state->remaining));
}
