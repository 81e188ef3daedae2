#pragma once
#include <charconv>
#include <cmath>
#include <optional>

#include "ui/basePanel.h"

/// A full screen that only a developer build shows.
class developerPanel : public basePanel {
public:
    explicit developerPanel(engine::Body body);

protected:
    bool judgeShowPanelPower() const override;
};

/// What a tester has typed, when the whole of it is a number.
inline std::optional<double> typedDecimal(std::string_view text) {
    double number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, fault] = std::from_chars(text.data(), end, number);
    return fault == std::errc() && stop == end && std::isfinite(number) ? std::optional(number) : std::nullopt;
}
