/*
 * Draws progress as a sector that clips a bar picture. The constructor makes shape_ the outline of
 * clip_ and bar_ its content, and setPercent redraws the sector and moves the light along with it.
 * That reads dir_ and radius_, so the constructor sets the direction first and the radius last.
 */
#include "ui/widgets/commonEllipseBar.h"

#include "engine/action/action.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonEllipseBar)

using engine::create;

commonEllipseBar::commonEllipseBar(engine::Body body)
    : baseView(furnished(std::move(body), "commonEllipseBar")),
      clip_(create<engine::ClipNode>()),
      bar_(create<engine::Sprite>()),
      shape_(create<engine::Shapes>()) {
    clip_->setShape(shape_);
    clip_->add(bar_);
    child("Node_clipping").add(clip_);
    setFrameBar();
    set3DRotation();
    setDir(VeskDFIsRA() ? 0 : 1);
    setRadius(base_.size().w / 2);
}

void commonEllipseBar::setRadius(float radius) {
    radius_ = radius;
    setPercent(0);
}

void commonEllipseBar::setDir(int dir) {
    // Only the base and the content turn at once. effect_ and light_ take up the new direction at
    // the next setPercent.
    dir_ = dir;
    const float way = dir == 1 ? 1.f : -1.f;
    base_.setScale({way, 1});
    content_.setScale({way, 1});
}

/// The light rises at the front while the ring is half full.
void commonEllipseBar::setPercent(float percent) {
    const float filled = std::clamp(percent, 0.f, 100.f), way = dir_ == 1 ? 1.f : -1.f, fromHalf = std::abs(filled - 50);
    // At 25 percent fromHalf is 25 and glow 0.3, the sector spans 90 degrees, and the light sits
    // at 25 - radius_. Glow peaks at 0.8 at half and is 0 up to 10 and from 90 on.
    const float glow = std::max(0.f, 40 - fromHalf) / 50;
    shape_->clear();
    shape_->sector({0, 0}, radius_, 0, -3.6f * filled, {});
    effect_.setRotation(way * (180 - 3.6f * filled));
    light_.setPosition({0, 50 - fromHalf - radius_});
    light_.setScale({way * glow, glow});
}

void commonEllipseBar::setFrameAnimation(const std::string& pattern, int first, int last) {
    constexpr float loopSeconds = 1.2f;
    // Two mirrored halves meet at x 0. They are placed by the radius of this moment, so setRadius
    // goes first. Frames 0 to 14 make 15, each shown for 0.08 seconds.
    for (const bool right : {false, true}) {
        auto glow = create<engine::Sprite>();
        glow->setBlend(engine::Blend::Additive);
        glow->setAnchor({right ? 0.f : 1.f, 0});
        glow->setFlip(right, false);
        glow->setScale(2);
        glow->setPosition({0, -radius_});
        glow->run(engine::forever(engine::animate(pattern, first, last, loopSeconds / float(last - first + 1))));
        clip_->add(glow, 1);
    }
}
