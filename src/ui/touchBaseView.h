#pragma once
#include <map>

#include "ui/basePanel.h"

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
    bool isLeaving() const override { return state_ == State::Leaving; }
    /// For an OK button that only closes.
    void layerClickCallBack(engine::Node* sender, engine::Phase phase) { close(sender, phase); }

protected:
    bool judgeShowPanelPower() const override;
    void onExitOther() override;
    /// Makes the content so much higher there: what stands above moves, what reaches across grows.
    void stretchAt(float y, float more) { stretchAt(*layoutRoot(), y, more); }
    /// A part needs that height. Where the layout gives it more, the pop-up gets lower.
    void fitPart(engine::Node& part, float needed);
    /// The same for a list whose rows are so high.
    void fitList(engine::Node& list, float rows);
    int exitType_ = 0;  // what the notice gets

private:
    enum class State { New, Open, Leaving, Gone, Refused };  // Refused: it closed before it was ever shown
    /// What is hidden beside a list is the pattern of its rows, which stays as it is.
    static void stretchAt(engine::Node& content, float y, float more, const engine::Node* list = nullptr);
    bool contentHolds(engine::Vec2 point) const;
    void fadeBackGround(float from, float to);
    engine::Fn<int> closed_;
    engine::Fn<touchBaseView&> leave_;
    State state_ = State::New;
    std::map<const engine::Node*, float> rooms_;  // the layout's heights of fitted parts
    engine::Ref<engine::Node> shield_;            // a pop-up that leaves takes no more touches
};
