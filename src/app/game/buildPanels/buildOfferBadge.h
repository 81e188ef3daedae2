#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

class offerCtrl;

/// An offer that makes work cheaper for a while: grey when it does not help here. A tap tells more.
class buildOfferBadge : public baseView {
public:
    struct Look { std::string_view icon, screen; std::string_view title = ""; };  // the screen that tells more, and its title's key
    explicit buildOfferBadge(engine::Body body = "buildOfferBadge");
    void initData(const offerCtrl& offer, const Look& look, int64_t bid = 0);
    /// Offers don't count for every kind of work.
    void setAvailable(bool available);

private:
    void refresh();
    const offerCtrl* offer_ = nullptr;
    int64_t bid_ = 0;
    bool available_ = true;
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::Button& button_ = child<engine::Button>("Button_offer");
    engine::Text& time_ = child<engine::Text>("Text_time");
};
