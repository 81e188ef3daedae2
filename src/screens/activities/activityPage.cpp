#include "screens/activities/activityPage.h"

#include "base/text/i18n.h"
#include "screens/activities/cardParts.h"
#include "state/activities/activityTimeRead.h"
#include "ui/activities/cardMakers.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(activityPage)

namespace {
struct Elsewhere {
    std::string (*rules)();
    void (*go)();
};
std::map<int64_t, Elsewhere>& playedElsewhere() {
    static std::map<int64_t, Elsewhere> all;  // filled before main()
    return all;
}

/// For an id without a card: its row's words and the timetable's clock.
ActivityCard cardFromTimetable(int64_t eid) {
    using namespace clientEventMgr;
    const CardSource source = infoOf(eid, shown().getParamByID(eid).classtype);
    const int state = stateOf(eid);
    return countingCard(source, state, timeLeftOf(eid), showTime(judgeIsOnShow(state))).value_or(cardOf(source, state));
}

/// Many cards only repeat their name or their line there.
std::string descriptionOf(const ActivityCard& card) {
    const std::string own = card.eventDes.value_or("");
    const bool saysMore = own.find_first_not_of(' ') != own.npos && own != card.eventName && own != card.eventLeftTime.timerMsg;
    return saysMore ? own : activityTimeRead::getActivityDesByID(card.eventID);
}
}  // namespace

PlayedElsewhere::PlayedElsewhere(int64_t activity, std::string (*rules)(), void (*go)()) { playedElsewhere()[activity] = {rules, go}; }

activityPage::activityPage() : basePanel("activityPage") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_commonEventView"));
}

void activityPage::open(const engine::Value& record) {
    screen_ = record.value("screen", screen_);
    card_.eventID = record.value("id", int64_t{gActivityCenterUIEnum::HERO_TRIAL});
    refresh();
    showRules();
}

void activityPage::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(
        this, [this](auto&) { VeskDDelayCallOnce(id(), "news", [this] { refresh(); }); });
    VeskdCreateTimer(id(), [this](float) { refresh(); });
}

void activityPage::refresh() {
    const int64_t eid = card_.eventID;
    const clientEventMgr::Card card = clientEventMgr::getEventStateInfo(eid);
    const bool couldHaveCard = clientEventMgr::getEventOriginalInfo(eid) != nullptr;
    const bool isListed = card || (!couldHaveCard && clientEventMgr::stateOf(eid) != gActivityState::CLOSE);
    if (std::exchange(wasListed_, isListed) && !isListed) return closeWithAllOpened();
    card_ = card ? *card : cardFromTimetable(eid);
    showCard();
}

void activityPage::showCard() {
    cardParts::show(node(), card_);
    banner_.setFrame(card_.pageBg);
    banner_.setVisible(!card_.noPage);
    words_.setPosition({0, card_.noPage ? banner_.size().h : 0});
    description_.setText(descriptionOf(card_));
}

void activityPage::showRules() {
    const auto found = playedElsewhere().find(card_.eventID);
    const bool isPlayed = found != playedElsewhere().end();
    child("Text_notHeld").setVisible(!isPlayed);
    for (const char* ofPlay : {"Text_state", "Text_line", "Node_rules"}) child(ofPlay).setVisible(isPlayed);
    if (!isPlayed) return;
    child<engine::Text>("Text_rules").setText(found->second.rules());
    child<engine::Button>("Button_go").onClick([go = found->second.go] {
        VeskDPlaySound();
        go();
    });
}
