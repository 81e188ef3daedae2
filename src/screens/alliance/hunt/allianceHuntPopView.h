#pragma once
#include "base/records/playerCard.h"
#include "ui/touchBaseView.h"

/// How a hunt ended: the player beside the rival whose score he had to beat. Its one button leads back to the lobby.
class allianceHuntPopView : public touchBaseView {
public:
    enum Style { win = 1, lost };
    struct Result {
        Style popStyle = win;
        double score = 0;
        int multipleTimes = 1;
        int64_t challengePoint = 0;
        PlayerCard uinfoSelf, uinfoTarget;  // a robot has no card
        bool isTargetRobot = false;
    };
    allianceHuntPopView();
    void init(const Result& record);
    void open(const engine::Value& record) override;  // an example
    /// Neither a touch beside it nor the back key ends the battle.
    void close(engine::Node* = nullptr, engine::Phase = engine::Phase::Ended) override {}
    bool takesBack() override { return true; }
};
