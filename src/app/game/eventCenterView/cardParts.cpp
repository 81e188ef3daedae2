#include "app/game/eventCenterView/cardParts.h"

#include "app/text/colours.h"
#include "app/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"

static void showState(engine::Text& text, std::optional<int> state) {
    text.setText(state ? i18n("activity_text_state_" + std::to_string(*state)) : "");
    text.setColour(state == gActivityState::OPEN ? colours::good : state == gActivityState::CLOSE ? colours::quiet : colours::link);
}

void cardParts::show(engine::Node& parent, const ActivityCard& card) {
    engine::part<engine::Image>(parent, "Image_icon").setFrame(card.flagIcon);
    engine::part<engine::Text>(parent, "Text_name").setText(card.eventName);
    showState(engine::part<engine::Text>(parent, "Text_state"), card.eventState);
    showLine(parent, card);
}

void cardParts::showLine(engine::Node& parent, const ActivityCard& card) {
    const int64_t seconds = clientEventMgr::getEventTimer(card.eventID).value_or(0);
    engine::part<engine::Text>(parent, "Text_line").setText(clientEventMgr::getEventTimeString(card.eventLeftTime, seconds));
}
