#pragma once
#include "engine/text/text.h"
#include "ui/touchBaseView.h"

class timerLabel;

/// The two ways into the earlier league: a card for the regular season and one for the playoffs.
class pyramidSelectView : public touchBaseView {
public:
    pyramidSelectView();
    void onMessageListener() override;

private:
    struct Card {
        engine::Node &node, &button, &eyes, &upperLid, &lowerLid;
    };
    Card cardOf(const char* node, const char* button);
    void refresh();
    void showRegularSeason();
    void showPlayoffs();
    void playOpening();
    void listen(const Card& card, void (*open)());
    void burst(const Card& card);
    void dissolve();

    Card regular_ = cardOf("Node_new", "Button_new"), playoffs_ = cardOf("Node_season", "Button_season");
    engine::Text &regularState_ = child<engine::Text>("Text_newTip"), &playoffsState_ = child<engine::Text>("Text_seasonTip");
    timerLabel &regularTime_, &playoffsTime_;
    uint64_t dissolving_ = 0;
};
