#pragma once
#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A slot of the workshop's queue. Its origin is its middle.
class materialFactoryScrollSingle : public baseView {
public:
    explicit materialFactoryScrollSingle(engine::Body body = "materialFactoryScrollSingle");
    void setHandle(engine::Fn<> unlock) { unlock_ = std::move(unlock); }
    void initData(const WorkshopSlot& entry, int position, int64_t speedCount);
    void onMessageListener() override;

private:
    void reset();
    void showMaterial(ItemId mid, bool shown);
    void showLabel(std::string_view key);
    void showShade(float percent);
    void showWorking();
    void showTimeLeft();

    int position_ = 0;
    engine::Fn<> unlock_, tap_;
    engine::Button& frame_ = child<engine::Button>("Button_bg");
    engine::Image& ground_ = child<engine::Image>("Sprite_bg");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::RadialBar& shade_ = child<engine::RadialBar>("Image_processBar");
    engine::Node& lock_ = child("btn_cw_lock");
    engine::Text& label_ = child<engine::Text>("Text_time");
    engine::Node& minus_ = child("Sprite_flag");
};

/// Offers to finish the material at work for gold, or says that today's speed-ups are used up.
void offerWorkshopSpeedUp(int64_t speedCount);
