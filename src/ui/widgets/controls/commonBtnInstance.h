#pragma once
#include "base/records/itemStack.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "ui/baseView.h"

/// What any node may be given that the player touches: taps that are no drags, the click sound, a bounce, a long press, the tip of
/// an item.
class commonBtnInstance : public baseView {
public:
    using Handler = engine::Fn<engine::Node&, engine::Phase, ItemId>;
    explicit commonBtnInstance(engine::Body body = engine::Body(engine::create<engine::Node>()));

    void setHandle(Handler tapped);    // in tap mode
    void setLongHandle(Handler held);  // in long-press mode: after 0.4 s, unless there is an item
    /// Held, it tells what the item is.
    void setItemInfo(ItemId itemID, int64_t itemCount = 0);
    void setTouchShowTips(bool on);  // already at the press, in tap mode
    /// The tip stands inside of that, so far from its sides; else anywhere on the screen.
    void setTipParent(engine::Node& parent) { tipParent_ = &parent; }
    void setOffsetX(float edge) { tipEdge_ = edge; }
    void setIgnoreMove();  // a finger that moved taps too
    void setTouchSwitch(bool on) { engine::setTouch(node(), on ? engine::Touch::Swallow : engine::Touch::Off); }
    /// In place of the click. Within `delay` seconds it is heard once.
    void setSoundConfig(std::string_view classify, int64_t index, std::optional<float> delay = {}) {
        sound_ = {std::string(classify), index, delay};
    }
    void openClickActSwitch(std::optional<engine::Action> customAct = {});
    ItemStack getData() const { return item_; }
    void testClick() { released(); }  // what a tap does, without its sound

private:
    void listen();
    void pressed();
    void tapped();
    void released();
    void held();
    void showItemTip();
    bool checkIsSpecialItemShow() const;
    void runCustomAct();
    void playSound() const;

    Handler handle_;
    bool tapHandler_ = false, longTouch_ = false, ignoreMove_ = false, touchShow_ = false, bounces_ = false;
    ItemStack item_;
    struct Sound {
        std::string group;
        int64_t index = 0;
        std::optional<float> delay;
    } sound_;
    engine::WeakRef<engine::Node> tipParent_;
    float tipEdge_ = 0;
    std::optional<engine::Action> customAct_;
    float scale_;
};
