#include "screens/activities/cardParts.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/city/maincityDesRead.h"
#include "ui/activities/activityScreens.h"
#include "ui/playerFacts.h"

/// What is open to higher castles only says so.
static void showState(engine::Text& text, const ActivityCard& card) {
    const int castle = clientEventMgr::castleNeededFor(card.eventID);
    const bool isOutOfReach = VeskDGetCastleLv() < castle;
    const std::optional<int> state = card.eventState;
    text.setText(isOutOfReach ? maincityDesRead::getOpensAt(castle) : state ? i18n("activity_text_state_" + std::to_string(*state)) : "");
    text.setColour(isOutOfReach || state == gActivityState::CLOSE ? colours::quiet
                   : state == gActivityState::OPEN                ? colours::good
                                                                  : colours::link);
}

void cardParts::show(engine::Node& parent, const ActivityCard& card) {
    engine::part<engine::Image>(parent, "Image_icon").setFrame(card.flagIcon);
    engine::part<engine::Text>(parent, "Text_name").setText(card.eventName);
    showState(engine::part<engine::Text>(parent, "Text_state"), card);
    showLine(parent, card);
}

void cardParts::showLine(engine::Node& parent, const ActivityCard& card) {
    const int64_t seconds = clientEventMgr::getEventTimer(card.eventID).value_or(0);
    engine::part<engine::Text>(parent, "Text_line").setText(clientEventMgr::getEventTimeString(card.eventLeftTime, seconds));
}
