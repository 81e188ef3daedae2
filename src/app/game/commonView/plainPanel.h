#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "engine/text/text.h"

/// Stands in for a screen that is still to come (res/tables/screens.csv): its title, and what it was given.
class plainPanel : public touchBaseView {
public:
    explicit plainPanel(std::string screen);
    std::string_view className() const override { return screen_; }
    void open(const engine::Value& record) override;

    /// Null when no screen of that name is to come.
    static engine::Ref<plainPanel> make(std::string_view screen);

private:
    std::string screen_;
    engine::Text& record_ = child<engine::Text>("Text_record");
};
