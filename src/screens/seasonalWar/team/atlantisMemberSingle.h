#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonCastleLvStarLv;

/// A player of the kingdom's war team as a card, or a free place among its managers.
class atlantisMemberSingle : public baseView {
public:
    static constexpr engine::Size size{320, 230};
    /// What a tap opens.
    enum class Tap { Class, Profile };

    explicit atlantisMemberSingle(engine::Body body = "atlantisMemberSingle");
    void setShowOnline(bool isShow) { showsOnline_ = isShow; }  // whether he is here, or since when he is away
    void setTap(Tap tap) { tap_ = tap; }
    void initData(const std::optional<CampPlayer>& player);  // none: a free place

private:
    void showPresence();
    void tapped() const;

    std::optional<CampPlayer> player_;
    bool showsOnline_ = true;
    Tap tap_ = Tap::Class;
    engine::Node &touch_ = child("Panel_touch"), &have_ = child("Node_have");
    engine::Image &pennant_ = child<engine::Image>("Image_flg"), &portrait_ = child<engine::Image>("Image_portrait");
    engine::Text &name_ = child<engine::Text>("Text_name"), &power_ = child<engine::Text>("Text_power"),
                 &online_ = child<engine::Text>("Text_online"), &lastTime_ = child<engine::Text>("Text_lastTime"),
                 &vacancy_ = child<engine::Text>("Text_vacancy");
    commonCastleLvStarLv& castle_ = widget<commonCastleLvStarLv>("CCS_commonCastleLvStarLv_1");
};
