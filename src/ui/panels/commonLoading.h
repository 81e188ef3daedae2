#pragma once
#include "ui/baseView.h"

/// The sign that an answer is awaited, over a screen or a part of one. It takes the touches there, but not those of the close button,
/// and ends by itself: when the request is refused, when the connection is lost, and after its time. Then it says that no answer came.
/// Without a time (0) whoever shows it takes it away.
class commonLoading : public ccsView {
public:
    explicit commonLoading(std::optional<engine::Size> size = {});  // default: that of its parent
    void open(const engine::Value& record) override;
    /// `mark` names what is awaited. Not dimmed with `isTransparent`; with `isShadow` a dark plate behind the sign only.
    void showLoading(engine::Node& parent, int mark = 0, bool isTransparent = false, float timeOut = 15, bool isShadow = false);
    /// One with a mark ends only for its own.
    void closeLoading(engine::Node& parent, int mark = 0);

    void fitToScreen() override;
    void onMessageListener() override;
    void onEnterOther() override;

private:
    std::optional<engine::Size> size_;
    int mark_ = 0;
    float timeOut_ = 15;  // s
    engine::Node& shield_;
    engine::Node& ring_ = child("Node_ring");
    engine::Node& plate_ = child("Image_plate");
};
