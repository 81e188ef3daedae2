#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

/// A bubble over a building that shakes now and then.
class cityBuildTopTip : public baseView {
public:
    explicit cityBuildTopTip(engine::Body body = "cityBuildTopTip");
    void onEnterOther() override { showTopTipEffect(); }
    void showTopTipEffect();
    void hideTopTipEffect();  // and removes it
    void setTipText(std::string_view text) { child<engine::Text>("tipText").setText(text); }
    engine::Button& btnTip = child<engine::Button>("BtnTip");
};

/// A hand that points at a building or at a button of its ring, for five seconds.
class cityBuildTopTipHand : public baseView {
public:
    explicit cityBuildTopTipHand(engine::Body body = "cityBuildTopTipHand") : baseView(std::move(body)) {}
    void initWithIndex(int64_t buildIndex) { index = buildIndex; }
    void onEnterOther() override;
    int64_t index = 0;
};

/// A building's level, with an arrow when it can be raised.
class cityBuildLvTip : public baseView {
public:
    explicit cityBuildLvTip(engine::Body body = "cityBuildLvTip") : baseView(std::move(body)) { setIsCanUpgrade(false); }
    void setLv(int level);
    void setIsCanUpgrade(bool can) { child("spriteBuildUp").setVisible(can); }
};
