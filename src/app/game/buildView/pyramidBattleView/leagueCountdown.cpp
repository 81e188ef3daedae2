/*
 * Shows a time on seven digit tiles: three for the hours, two for the minutes and two for the
 * seconds. The constructor places the tiles once, and setTime then only changes their text, the
 * first tile's visibility and the position of the whole clock. digitsOf signals a short time by a
 * blank in the first place, which is what setTime tests.
 */
#include "app/game/buildView/pyramidBattleView/leagueCountdown.h"

#include "app/common/text/format.h"
#include "app/game/viewClass.h"

REGISTER_VIEW(leagueCountdown)

leagueCountdown::leagueCountdown(engine::Body body)
    : baseView(furnished(std::move(body), "leagueCountdown")), middle_(node().position().x) {
    constexpr float digitWidth = 35, gaps[places] = {56, 56, 90, 45, 86, 50, 0};
    // Without the first one, the others stand in the middle.
    float total = (places - 1) * digitWidth;
    // Summed from 1 because the last six tiles are centred: 6 * 35 + 327 = 537. The first tile
    // begins 35 + 56 = 91 further left.
    for (size_t i = 1; i < places; ++i) total += gaps[i];
    float left = (node().size().w - total) / 2 - digitWidth - gaps[0];
    for (size_t i = 0; i < places; ++i) {
        const std::string number = std::to_string(i + 1);
        tiles_[i] = &child("Image_frame_" + number);
        digits_[i] = &child<engine::Text>("Text_digit_" + number);
        for (engine::Node* part : {tiles_[i], static_cast<engine::Node*>(digits_[i])})
            part->setPosition({left + digitWidth / 2, node().size().h / 2});  // a clock reads from left to right everywhere
        left += digitWidth + gaps[i];
    }
    constexpr int64_t threeDays = 259200;
    setTime(threeDays);
}

std::string leagueCountdown::digitsOf(int64_t seconds) {
    constexpr size_t hourDigits = 3;
    // "12:34:56" becomes " 123456", "123:04:05" becomes "1230405", and "1234:05:06" is capped to
    // "9990506". A negative time starts as an empty string and is padded to seven blanks.
    std::string shown = seconds < 0 ? "" : VeskDConvertSecondToStringNoDay(double(seconds));
    const size_t hours = shown.find(':');
    const bool isLong = hours != std::string::npos && hours >= hourDigits;
    if (isLong && hours > hourDigits) shown = "999" + shown.substr(hours);
    std::erase(shown, ':');
    if (!isLong) shown.insert(0, " ");
    shown.resize(places, ' ');
    return shown;
}

void leagueCountdown::setTime(int64_t seconds) {
    const std::string shown = digitsOf(seconds);
    const bool isLong = shown[0] != ' ';
    tiles_[0]->setVisible(isLong);
    digits_[0]->setVisible(isLong);
    for (size_t i = 0; i < places; ++i) digits_[i]->setText(std::string(1, shown[i]));
    // Always set from the position kept at construction, since adding to the current one would
    // push the clock further at each call.
    constexpr float aside = 24;
    node().setPosition({middle_ + (isLong ? aside : 0), node().position().y});
}
