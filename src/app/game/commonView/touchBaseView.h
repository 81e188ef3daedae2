#pragma once
#include "app/game/basePanel.h"

/// Base of all pop-ups: the content opens by growing, closes the same way back, and a touch outside of it closes it.
class touchBaseView : public basePanel {
public:
    explicit touchBaseView(engine::Body body);

    bool enableTouchCloseSelf = false;  // a touch on the content closes it too

    void setBackGround(float opacity = 204);  // black over the whole screen behind it
    void openMsgBoxMode();                    // nothing below gets a touch, not even one that passes through
    /// Notice, once, however it left.
    void setCloseCallBack(engine::Fn<int> closed) { closed_ = std::move(closed); }
    /// Takes over leaving: the pop-up then removes nothing itself.
    void setCloseHandler(engine::Fn<touchBaseView&> leave) { leave_ = std::move(leave); }

    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;
    void closePanel() override;
    void endShow() override;

protected:
    void onExitOther() override;
    int exitType_ = 0;  // what the notice gets

private:
    bool contentHolds(engine::Vec2 point) const;
    engine::Fn<int> closed_;
    engine::Fn<touchBaseView&> leave_;
    bool leaving_ = false;
};
