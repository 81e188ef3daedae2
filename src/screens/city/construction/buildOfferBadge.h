#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class offerCtrl;

/// An offer that makes work cheaper for a while, as a badge with its time: grey when it does not help here. A tap tells more.
class buildOfferBadge : public baseView {
public:
    struct Parts {
        std::string_view button, icon, time;   // children of the node
        std::string_view screen, title, more;  // the pop-up that tells more, its title's key, and the screen behind that
    };
    buildOfferBadge(engine::Node& node, const offerCtrl& offer, const Parts& parts);
    void onEnterOther() override { refresh(); }
    /// Offers don't count for every kind of work. The brave statue's is told in words of its own.
    void setAvailable(bool available, bool isStatue = false);

private:
    void refresh();
    const offerCtrl& offer_;
    bool available_ = true, isStatue_ = false;
    engine::Image& icon_;
    engine::Text& time_;
    engine::Node& plate_ = child("Image_remaining");
};
