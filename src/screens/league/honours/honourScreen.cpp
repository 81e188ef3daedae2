#include "screens/league/honours/honourScreen.h"

#include "base/constants/pyramidWarDef.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/widgets/commonFramTitle.h"

using engine::part;

honourScreen::honourScreen(const char* layout, const std::string& title) : basePanel(layout) {
    setTitle(title);
    if (engine::Timeline* light = layoutRoot()->timeline()) light->play(true);
}

void honourScreen::setTitle(const std::string& title) { widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramid").setTitle(title); }

void honourScreen::fitToScreen() {
    engine::Node& hall = child("Image_hall");
    hall.setScale(std::max(1.f, engine::screenSize().h / hall.size().h));
}

pyramidWarCtrl& honour::league() { return VeskDGetCtrl<pyramidWarCtrl>(); }

int honour::finishedSeasons() {
    return league().peakSeasonNo() - 1 + (league().pinnacleSeasonState() == gPinnacleSeasonState::NOT_OPEN ? 1 : 0);
}

void honour::showSeason(engine::Node& medal, int season) {
    struct Look {
        float letterX, letterScale, numberX, numberScale;
    };
    constexpr Look oneDigit{-16, 0.9f, 1.2f, 0.34f}, twoDigits{-18, 0.69f, -5.8f, 0.27f};
    const Look look = season < 10 ? oneDigit : twoDigits;
    engine::Node& letter = part(medal, "Sprite_letter");
    letter.setPosition({look.letterX, 0});
    letter.setScale(look.letterScale);
    auto& number = part<engine::Text>(medal, "Text_season");
    number.setText(std::to_string(season));
    number.setPosition({look.numberX, 0});
    number.setScale(look.numberScale);
}

void honour::showStillSeason(engine::Node& medal, int season) {
    showSeason(medal, season);
    part<engine::Button>(medal, "Button_season").setEnabled(false);
    part<engine::Button>(medal, "Button_season").setBright(true);
}
