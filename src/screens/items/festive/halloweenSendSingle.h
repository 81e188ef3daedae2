#pragma once
#include "base/records/playerCard.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A player on whom a prank may be played, as a cell of a list with two columns.
class halloweenSendSingle : public baseView {
public:
    static constexpr engine::Size size{320, 230};
    /// What he must be for it; otherwise a red band says so.
    struct Condition {
        int cityLevelLimit = 0;
    };
    using Handler = engine::Fn<halloweenSendSingle&, bool, const PlayerCard&>;  // tapped: whether he is chosen now

    explicit halloweenSendSingle(engine::Body body = "halloweenSendSingle");
    void onMessageListener() override;

    void initData(const PlayerCard& record);
    void setCheck(bool isSelect);
    void setHandle(Handler handle) { handle_ = std::move(handle); }
    void setlimitCon(const Condition& limitCon);
    void lockSingle(bool isLock);  // as many are chosen as may be

private:
    void setCastleLv(int level);
    void showCheck();
    void btnClickCallBack();

    PlayerCard record_;
    Condition limitCon_;
    bool isSelect_ = false, isLock_ = false;
    Handler handle_;
    engine::Node& touch_ = child("Panel_touch");
    engine::Node& band_ = child("Node_lock");
    engine::Text& bandText_ = child<engine::Text>("Text_lock");
    engine::CheckBox& check_ = child<engine::CheckBox>("CheckBox_choose");
    engine::Sprite& castle_ = child<engine::Sprite>("Sprite_castle");
    engine::Text& castleLv_ = child<engine::Text>("Text_castleLv");
};
