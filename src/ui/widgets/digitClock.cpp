#include "ui/widgets/digitClock.h"

#include <numeric>

#include "base/text/format.h"
#include "engine/scene/part.h"

constexpr float width = 35;

DigitClock::DigitClock(engine::Node& row, const Gaps& gaps)
    : row_(row),
      firstTile_(engine::part(row, "frame_countdown_7")),
      middle_(row.position().x),
      aside_((width + gaps[0]) / 2 * row.scale().x) {
    // The last six stand in the middle.
    const float shown = std::reduce(gaps.begin() + 1, gaps.end(), width * (places - 1));
    float left = (row.size().w - shown) / 2 - width - gaps[0];
    for (size_t i = 0; i < places; ++i) {
        digits_[i] = &engine::part<engine::Text>(row, "Text_num_" + std::to_string(i + 1));
        engine::Node& tile = i ? engine::part(row, "frame_countdown_" + std::to_string(i)) : firstTile_;
        for (engine::Node* each : {&tile, static_cast<engine::Node*>(digits_[i])}) each->setPosition({left + width / 2, row.size().h / 2});
        if (i == gaps.size()) break;
        if (gaps[i] > gaps[0]) addColon({left + width + gaps[i] / 2, row.size().h / 2});
        left += width + gaps[i];
    }
}

/// Between hours, minutes and seconds, where the row has its wider gaps.
void DigitClock::addColon(engine::Vec2 place) {
    engine::Text& colon = row_.add(engine::create<engine::Text>());
    colon.setStyle(digits_[0]->style());
    colon.setFit(engine::Fit::Natural, {});
    colon.setText(":");
    colon.setAnchor({0.5f, 0.5f});
    colon.setPosition(place);
}

void DigitClock::show(int64_t seconds) {
    const std::string shown = digitsOf(seconds);
    const bool isLong = shown[0] != ' ';
    firstTile_.setVisible(isLong);
    digits_[0]->setVisible(isLong);
    for (size_t i = 0; i < places; ++i) digits_[i]->setText(shown.substr(i, 1));
    row_.setPosition({middle_ + (isLong ? aside_ : 0), row_.position().y});
}

std::string DigitClock::digitsOf(int64_t seconds) {
    constexpr size_t hourDigits = 3;
    std::string shown = seconds < 0 ? "" : VeskDConvertSecondToStringNoDay(double(seconds));
    const size_t hours = shown.find(':');
    const bool isLong = hours != std::string::npos && hours >= hourDigits;
    if (isLong && hours > hourDigits) shown = "999" + shown.substr(hours);
    std::erase(shown, ':');
    if (!isLong) shown.insert(0, " ");
    shown.resize(places, ' ');
    return shown;
}
