#pragma once
#include <string>
#include <string_view>

#include "base/records/league.h"
#include "ui/widgets/controls/commonDropDownBox.h"

/// What the screens of the pinnacle season have in common.
namespace pinnacleScreens {
/// Seconds left of the season's state. Without any the label stays as it is.
void showTimeLeft(engine::Text& label);
/// When the season is over: its heroes' way into the hall of honour.
std::string textOfEnd();
/// A link that opens the season's schedule.
void showScheduleLink(engine::Text& label, std::string_view key);

/// The desert reaches up to behind the pyramid, wherever that stands.
void layDesert(engine::Node& screen);

/// The choice among the alliance's legions, above the button that draws for one of them. `chosen` gets the legion's index.
void prepareChooser(commonDropDownBox& box, engine::Fn<int> chosen);
/// Who may act for all legions chooses among those that take part, anybody else has his own. `waits`: it is still to draw; the first
/// such one is chosen.
struct Choice {
    std::vector<commonDropDownBox::Entry> legions;
    int chosen = 0;  // the legion's index; 0: none suggests itself
};
Choice choiceOf(const std::vector<Legion>& legions, bool (*takesPart)(const Legion&), bool (*waits)(const Legion&));
/// The one with that index.
std::optional<Legion> legionAt(const std::vector<Legion>& legions, int index);
}  // namespace pinnacleScreens
