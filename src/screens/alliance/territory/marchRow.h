#pragma once
#include "engine/widget/widgets.h"
#include "screens/worldMap/marchLists/marchBands.h"
#include "ui/baseView.h"

/// A march in the list of those at an alliance's building: a head, and below it, while the row is unfolded, heroes, artifacts and troops.
/// All of it hangs from the row's upper edge. The list keeps which rows are unfolded.
class marchRow : public baseView {
public:
    /// A tap on the head: the row wants to unfold or fold.
    void setClickCallBack(engine::Fn<> clicked) { clicked_ = std::move(clicked); }

protected:
    struct Look {
        float head = 120;
        float above = 15, below = 15;  // free above and below the bands
        float button = 0;              // the room of the button below them
        MarchBands bands;
        static constexpr float underHead = 30;  // so far the plate of the details reaches up
    };
    static float heightOf(const March* unfolded, const Look& look);

    marchRow(engine::Body body, const char* layout, const char* plate, const char* button);
    /// Null: folded.
    void unfold(const March* march, const Look& look);
    /// With the click sound, unless it is silent.
    void onHeadTapped(engine::Fn<> tapped, bool isSilent = false);

    engine::Fn<> clicked_;
    engine::Panel& head_ = child<engine::Panel>("Panel_touch");
    engine::Panel& details_ = child<engine::Panel>("Panel_member");
    engine::Image& plate_;
    engine::Button& button_;
};
