/*
 * Declares the panel of forts and the view for a single fort that its list repeats. The panel owns
 * the countdown and the requests, while the single view receives a finished Fort and asks for
 * nothing itself.
 */
#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "screens/seasonalBattle/atlantisKingdomScroe.h"
#include "ui/touchBaseView.h"

class timerLabel;

/// The three forts with command posts: who holds each, every camp's points there, and when they are awarded again.
class atlantisMarshalView : public touchBaseView {
public:
    atlantisMarshalView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void startMarshalTime();
    void placeHourglass();

    // Must stay declared before countdown_, which is created from this label; members are
    // initialised in the order of their declaration.
    engine::Text& time_ = child<engine::Text>("Text_time");
    timerLabel& countdown_;
};

/// One of them.
class atlantisMarshalViewSingle : public basePanel {
public:
    struct Fort {
        int64_t buildId = 0;
        std::vector<atlantisKingdomScroe::Score> scoreData;
        // Empty while nobody holds the post.
        std::optional<Kingdom> cmdPostOwner;
    };
    explicit atlantisMarshalViewSingle(engine::Body body = "atlantisMarshalViewSingle");
    void initData(const Fort& fort);
    void onTextEvent();

private:
    // Set by initData and used again when the coordinates are tapped.
    Tile point_;
    engine::Text& pointText_ = child<engine::Text>("Text_point");
    engine::Sprite& flag_ = child<engine::Sprite>("Sprite_flag");
    atlantisKingdomScroe& scores_ = widget<atlantisKingdomScroe>("CCS_atlantisKingdomScroe_1");
};
