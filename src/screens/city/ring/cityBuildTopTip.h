#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A bubble that wobbles over a place in the city. Whoever shows it binds its tap.
class cityBuildTopTip : public baseView {
public:
    explicit cityBuildTopTip(engine::Body body = "cityBuildTopTip") : baseView(std::move(body)) {}
    void open(const engine::Value& record) override;
    void onEnterOther() override { showTopTipEffect(); }
    void showTopTipEffect();
    void hideTopTipEffect();  // and it is gone
    void setTipText(std::string_view text) { text_.setText(text); }

    engine::Button& button = child<engine::Button>("BtnTip");

private:
    engine::Text& text_ = child<engine::Text>("tipText");
};
