#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// One size of a donation: what it costs and brings. It can be tapped while the member is asked for something of that size.
class allianceScienceBtn : public baseView {
public:
    using Handle = engine::Fn<int64_t, int>;  // the science, and which size
    explicit allianceScienceBtn(engine::Body body = "allianceScienceBtn");
    void initData(const Science& btnData);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void setHandle(Handle handle) { handle_ = std::move(handle); }
    void setDonateType(int type) { donate_.type = type; }
    /// With `showIcon` a button that rests still tells its price.
    void btnStateChange(bool isCanTouch, bool showIcon = false);

protected:
    struct DonateData {
        int64_t res = 0, honor = 0, score = 0, spoint = 0;
        int type = 1;  // gAScienceDonateType
    };
    virtual void updateView();
    /// Fills in all that it tells; without a resource it isn't offered.
    void showDonation(const DonateData& donate, std::optional<ItemId> resource);
    void resUpdate();

    DonateData donate_;

private:
    void updateAdd();
    void addEffect(engine::Node& target, bool isHonor, bool remove);
    void btnClickCallBack();

    Science science_;
    std::optional<ItemId> rid_;
    bool resEnough_ = false;
    Handle handle_;
    engine::Button& button_ = child<engine::Button>("Button_donate");
    engine::Node& caption_ = child("Text_donate");
    engine::Image& icon_ = child<engine::Image>("Sprite_res");
    engine::Text& cost_ = child<engine::Text>("Text_need");
    engine::Text& points_ = child<engine::Text>("Text_point");
    engine::Text& honour_ = child<engine::Text>("Text_honor");
    engine::Text& score_ = child<engine::Text>("Text_score");
    engine::Text& honourMore_ = child<engine::Text>("Text_honorAdd");
    engine::Text& scoreMore_ = child<engine::Text>("Text_scoreAdd");
    engine::Node& honourIcon_ = child("Sprite_honor");
    engine::Node& scoreIcon_ = child("Sprite_score");
};
