#pragma once
#include "base/records/itemStack.h"
#include "ui/basePanel.h"

/// A clown box opens: it gives something, or its clown jumps out.
class clowBoxView : public basePanel {
public:
    clowBoxView();
    void open(const engine::Value& record) override;
    void initData(std::vector<ItemStack> result);
    bool takesBack() override { return btnClickCallBack(), true; }  // what was in it is told first

private:
    void showBox();
    void showClow();
    void burst();
    void jumpOut();
    void showResult();
    void showBubble();
    void btnClickCallBack();
    engine::Node& addSprite(std::string_view frame, float zOrder);

    engine::Node& stage_ = node().add(engine::create<engine::Node>());  // in the middle of the screen
    std::vector<ItemStack> tableResult_;
    bool isShow_ = false;
    engine::Ref<engine::Node> spriteBox_, spriteClow_;
};
