#include "screens/activities/EventCenterView.h"

#include <ranges>

#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/league.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/activities/cardParts.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(EventCenterView)

namespace {
constexpr float rebuildAfterCountdown = 2;  // s: the realm has its say first, and many that end together cost one rebuild

void showMarks(engine::Node& cell, int64_t eid) {
    const clientEventMgr::Mark mark = clientEventMgr::getActivityInfo(eid);
    engine::part(cell, "Node_new").setVisible(mark.isNew);
    engine::part(cell, "CCS_commonRedPoint_rewards").attach<commonRedPoint>().updateRedPoint(mark.redPoint);
}

/// The cards that stay keep their order. One that comes stands behind the card that it follows by weight.
clientEventMgr::Order keepingPlaces(clientEventMgr::Order shown, const clientEventMgr::Order& byWeight) {
    using Entry = clientEventMgr::OrderEntry;
    std::erase_if(shown, [&](const Entry& entry) { return !std::ranges::count(byWeight, entry.eid, &Entry::eid); });
    auto next = shown.begin();
    for (const Entry& entry : byWeight) {
        const auto place = std::ranges::find(shown, entry.eid, &Entry::eid);
        next = std::next(place != shown.end() ? place : shown.insert(next, entry));
    }
    return shown;
}
}  // namespace

EventCenterView::EventCenterView() : basePanel("EventCenterView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_EventCenterView"));
    pattern_.remove();
    poster_.remove();
    list_.setSource(listOfCards());
    rebuild(false);
}

engine::ListSource EventCenterView::listOfCards() {
    return {.count = [this] { return int(order_.size()); },
            .id = [this](int index) { return uint64_t(cardAt(index).eventID); },
            .kind = [this](int index) { return int(isPoster(index)); },
            .measure = [this](int index) { return (isPoster(index) ? poster_ : pattern_).size(); },
            .make = [this](int poster) { return (poster ? poster_ : pattern_).clone(); },
            .fill = [this](engine::Node& cell, int index) { fill(cell, index); }};
}

void EventCenterView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto& m) { rebuildSoon(m.eventID.has_value()); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH>(this, [this](auto&) { rebuildSoon(true); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP>(this, [this](auto&) { rebuildSoon(true); });  // which opens some of them
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) { rebuildSoon(true); });
    VeskDAddMessage<MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH>(this, [this](auto&) {
        for (engine::Node* cell : list_.cells()) showMarks(*cell, cardAt(cell->tag).eventID);
    });
    VeskdCreateTimer(
        id(), [this](float) { tick(); }, true);
}

/// All are built even for news of one, because some cards stand for other activities.
void EventCenterView::rebuild(bool isFromUpdate) {
    endCountdowns();
    clientEventMgr::Cards cards = clientEventMgr::getEventStateInfo();
    const auto keys = std::views::keys(cards);
    const bool areTheSame = std::ranges::equal(keys, std::views::keys(cards_));
    const auto sorted = clientEventMgr::getSortTblByCeHua({keys.begin(), keys.end()}, isFromUpdate && areTheSame, &order_);
    order_ = isFromUpdate ? keepingPlaces(order_, sorted) : sorted;
    cards_ = std::move(cards);
    keepsOrder_ = true;
    countdownEnds_.clear();
    for (const auto& [eid, card] : cards_)
        if (const auto left = clientEventMgr::getEventTimer(eid)) countdownEnds_[eid] = serverTime() + *left;
    engine::setEmptyNotice(list_, i18n(worldMapDefine::inInCrossWar() ? "map_text_notInWar" : "activity_text_none"));
    list_.refresh();
}

void EventCenterView::rebuildSoon(bool isFromUpdate) {
    keepsOrder_ &= isFromUpdate;
    VeskDDelayCallOnce(id(), "news", [this] { rebuild(keepsOrder_); });
}

void EventCenterView::tick() {
    if (std::exchange(tickedAt_, serverTime()) == serverTime()) return;
    for (engine::Node* cell : list_.cells()) cardParts::showLine(*cell, cardAt(cell->tag));
    endCountdowns();
}

void EventCenterView::endCountdowns() {
    std::erase_if(countdownEnds_, [this, now = serverTime()](const auto& countdown) {
        const auto [eid, ends] = countdown;
        if (ends > now) return false;
        if (const auto& lastFun = cards_.at(eid).eventLeftTime.lastFun) lastFun();
        VeskDIntervalCallOnce(
            id(), "countdown", [this] { rebuild(true); }, rebuildAfterCountdown);
        return true;
    });
}

/// A few have room for their pictures.
bool EventCenterView::isPoster(int index) const { return order_.size() <= 3 && !cardAt(index).noPage; }

void EventCenterView::fill(engine::Node& cell, int index) const {
    const ActivityCard& card = cardAt(index);
    cardParts::show(cell, card);
    if (isPoster(index)) engine::part<engine::Image>(cell, "Image_banner").setFrame(card.pageBg);
    showMarks(cell, card.eventID);
    engine::part<engine::Button>(cell, "Button_card").onClick([eid = card.eventID] {
        VeskDPlaySound();
        clientEventMgr::singleClickEvent(eid, clientEventMgr::Entrance::centre);
    });
}
