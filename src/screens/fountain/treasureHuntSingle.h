#pragma once
#include "base/records/activities.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// One of the six places of the wishing fountain: a resource, what a wish for it gives, and what it costs. A tap only tells the fountain.
class treasureHuntSingle : public basePanel {
public:
    struct Record {
        ItemId resid = 0;
        int64_t needGold = 0;
        std::optional<int64_t> needGoldTen;  // none: ten are free
        std::optional<FountainWish> resper;
        bool isLocked = true;
    };
    /// Resource, what one wish gives, the price, and whether ten were wished for.
    using Handler = engine::Fn<ItemId, int64_t, std::optional<int64_t>, bool>;

    explicit treasureHuntSingle(engine::Body body = "treasureHuntSingle");
    void open(const engine::Value& record) override;
    void setHuntHandl(Handler handler) { handlHunt_ = std::move(handler); }
    // What these two set shows with the next initData().
    void setIsTenClick(bool isTenClick);
    void setIsJumpFromEquip(bool isFromEquip) { isFromEquip_ = isFromEquip; }  // the steel that he has shows too
    void initData(const Record& record, bool isFree);
    void setIsFree(bool isFree);

    void setOpacity(float opacity);  // also when it is just fading in
    void fadeIn(float seconds);
    void doAction();  // the icon bobs from now on
    void harvestEffect(bool on) { harvest_.setVisible(on); }
    void showBowen(bool isPlay);  // a ripple

    const Record& record() const { return record_; }

private:
    void btnSingleClick(engine::Touch& touch, engine::Phase phase);
    void showLocked();
    void bob(bool isFirst);
    void pop();
    engine::Text& text(std::string_view name) { return child<engine::Text>(name); }

    Record record_;
    Handler handlHunt_;
    bool isTenClick_ = false, isFromEquip_ = false, isShowTen_, singleIsMoved_ = false, bobs_ = false;
    engine::Ref<engine::Node> effectPop_;
    engine::Node& content_ = child("Panel_op");
    engine::Image& frame_ = child<engine::Image>("frame_xyc_bg");
    engine::Button& button_ = child<engine::Button>("Button_resSingle");
    engine::Sprite& icon_ = child<engine::Sprite>("Sprite_res");
    engine::Text& bonus_ = child<engine::Text>("Text_addCount");
    engine::Node& harvest_ = child("Particle_harvest");
    engine::Button& wish_ = child<engine::Button>("btn_xyc_wish");
    engine::Button& tenFree_ = child<engine::Button>("Button_ten_free");
    engine::Button& tenPaid_ = child<engine::Button>("Button_ten_cost");
};
