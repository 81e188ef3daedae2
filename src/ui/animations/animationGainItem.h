#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One gained item, large, with a burst of light; then it shrinks and falls away. Of several at once only the oldest dims the screen.
class animationGainItem : public ccsView {
public:
    struct Picture {
        std::string icon, bg;  // frames; without `bg` the tile stays as it is
        int64_t itemCount = 1;
        std::string figure;  // printed on it
    };
    animationGainItem();
    void open(const engine::Value& record) override;
    void initData(const ItemStack& item, bool isHideBg = false, bool isShowFrameBg = false);
    /// From a picture, elsewhere on the screen; a touch doesn't end it.
    void initDataByIcon(const Picture& data, std::optional<engine::Vec2> pos = {});
    void show();
    void onMessageListener() override;
    void onEnterOther() override;
    void onExitOther() override;

private:
    void fitToScreen() override;
    void fill(const Picture& data);
    void palyAnimation(std::optional<engine::Vec2> pos = {});
    void stopAction();
    static void setMixtureGLONE(const engine::Node& burst);
    void scaleIn(engine::Node& shown);  // and away

    bool isHideBg_ = false, leaving_ = false;
    engine::Node& moving_ = child("Node_animation");
    engine::Node& effect_ = child("Node_Effect");
    engine::Image& picture_ = child<engine::Image>("Image_item");
    engine::Image& tile_ = child<engine::Image>("Image_itemBg");
    engine::Image& frame_ = child<engine::Image>("Image_itemFrm");
    engine::Text &count_ = child<engine::Text>("Text_count"), &figure_ = child<engine::Text>("Text_figure");
};
