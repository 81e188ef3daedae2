#pragma once
#include "ui/touchBaseView.h"

/// Stands in for a screen that this client doesn't have (res/tables/screens.csv): the adviser says that this hall is still closed.
class plainPanel : public touchBaseView {
public:
    explicit plainPanel(std::string screen);
    std::string_view className() const override { return screen_; }

    /// Null when the table doesn't name the screen.
    static engine::Ref<plainPanel> make(std::string_view screen);

private:
    std::string screen_;
};
