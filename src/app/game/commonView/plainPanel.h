#pragma once
#include "app/game/commonView/touchBaseView.h"

/// Stands in for a screen that is still to come (res/tables/screens.csv): its title, and that it opens soon.
class plainPanel : public touchBaseView {
public:
    explicit plainPanel(std::string screen);
    std::string_view className() const override { return screen_; }

    /// Null when no screen of that name is to come.
    static engine::Ref<plainPanel> make(std::string_view screen);

private:
    std::string screen_;
};
