#pragma once
#include "engine/render/render.h"
#include "ui/baseView.h"

/// Progress as a ring that lies on the floor. It grows from the top, against the clock; in Arabic the other way round.
class commonEllipseBar : public baseView {
public:
    explicit commonEllipseBar(engine::Body body = "commonEllipseBar");
    void setPercent(float percent);
    void setRadius(float radius);  // empties it
    void setDir(int dir);          // 1, or 0 for mirrored
    void set3DRotation(engine::Vec3 degrees = {73, 0, 0}) { node().setRotation3D(degrees); }
    void setFrameBarBase(std::string_view frame = "frame_xy_jd_02") { base_.setFrame(frame); }
    void setFrameBar(std::string_view frame = "frame_xy_jd_01") { bar_->setFrame(frame); }
    /// Glows along the front, where the ring is filled: frames of a pattern with one number.
    void setFrameAnimation(const std::string& pattern = "dh_xueyuanyjf1_%.2d", int first = 0, int last = 14);
    void setNodeEffectVisible(bool visible) { effect_.setVisible(visible); }

private:
    engine::Sprite& base_ = child<engine::Sprite>("frame_base");
    engine::Node& content_ = child("Node_bar");
    engine::Node& effect_ = child("Node_effect");
    engine::Node& light_ = child("Node_light");
    engine::Ref<engine::ClipNode> clip_;
    engine::Ref<engine::Sprite> bar_;
    engine::Ref<engine::Shapes> shape_;
    float radius_ = 0;
    int dir_ = 1;
};
