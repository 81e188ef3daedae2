#pragma once
#include <string>

#include "base/records/league.h"
#include "ui/basePanel.h"

class pyramidWarCtrl;

/// A whole screen of the hall of honour: the title, and the hall behind it, which reaches every edge.
class honourScreen : public basePanel {
protected:
    honourScreen(const char* layout, const std::string& title);
    void setTitle(const std::string& title);
    void fitToScreen() override;
};

namespace honour {
pyramidWarCtrl& league();
/// Pinnacle seasons that the hall remembers.
int finishedSeasons();
/// Puts a season's number on its medal. Two digits and the letter stand closer together.
void showSeason(engine::Node& medal, int season);
/// The same on a medal that only shows it.
void showStillSeason(engine::Node& medal, int season);
}  // namespace honour
