#pragma once
#include "base/records/ids.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A reward: tile, picture, count. A tap, or a finger that stays, tells what it is; of a dress that finger shows how it looks.
class commonItemAward : public baseView {
public:
    explicit commonItemAward(engine::Body body = "commonItemAward");
    void initData(ItemId id, std::optional<int64_t> count = {});
    engine::Ref<commonItemAward> copy() const;
    void cleanNode();  // as new, for whoever uses it next

    void hideNum() { number_.setVisible(false); }
    void setTextString(std::string_view text);
    void setTextColor(engine::Colour colour) { number_.setColour(colour); }
    void setTextFont(float size);
    void setHandle(engine::Fn<ItemId> tapped) { tapped_ = std::move(tapped); }  // instead of telling what it is
    void setScale(float scale) { node().setScale(scale); }
    void setRealScale(float scale) { setScale(scale); }
    void setBaseScale(float scale);                             // times that one; a pressed cell grows a little and comes back to it
    void setOwnView(engine::Node& view) { tipPlace_ = &view; }  // its tip stands in that screen and goes with it
    void setPresentgiftModel() { setFrameOver("frame_gift"); }
    void setCoolSquare() { setFrameOver("frame_square"); }
    void showCoolSquare() { setCoolSquare(); }
    void showEffect();  // one sparkle
    void setTouchEnabled(bool enabled) { engine::setTouch(node(), enabled ? engine::Touch::Swallow : engine::Touch::Off); }
    void setSwallowTouches(bool swallow) { engine::setTouch(node(), swallow ? engine::Touch::Swallow : engine::Touch::Pass); }

    void onExitOther() override;

private:
    void showTip();
    void closeTip();
    void setFrameOver(std::string_view frame);

    ItemId id_ = 0;
    std::optional<int64_t> count_;
    engine::Fn<ItemId> tapped_;
    bool hasTip_ = false;  // since a tap, for a moment
    engine::WeakRef<engine::Node> tipPlace_;
    float baseScale_ = 1;
    engine::Image& tile_ = child<engine::Image>("Image_bg");
    engine::Image& picture_ = child<engine::Image>("Image_item");
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Ref<engine::Text> figure_ = node().find<engine::Text>("Text_figure");  // what one of it holds: 100K, 8h
    engine::Text& number_ = child<engine::Text>("Text_num");
    engine::TextStyle numberStyle_ = number_.style();
};
