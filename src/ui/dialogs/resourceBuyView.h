#pragma once
#include "base/records/ids.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonProgressBar;
class commonTabBtnEX;

/// Tops up a resource with packs from the bag or the shop, or leads to where it is made. Given what is missing, it closes when nothing is.
class resourceBuyView : public touchBaseView {
public:
    struct ResNeed {
        ItemId resid = 0;
        int64_t rescount = 0;
    };

    resourceBuyView();
    void initData(ItemId resid, std::vector<ResNeed> missing = {});
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void choose(ItemId resid);
    void refresh();
    void follow();
    int64_t lacking() const;  // of the chosen one

    ItemId resid_ = 0;
    std::vector<ResNeed> missing_;
    bool wasLacking_ = false;  // of the chosen one, when it was last shown
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    commonTabBtnEX& tabs_ = widget<commonTabBtnEX>("CCS_commonTabBtnEX_res");
    commonProgressBar& need_ = widget<commonProgressBar>("CCS_commonProgressBar_need");
    engine::Text& held_ = child<engine::Text>("Text_held");
    engine::Image& icon_ = child<engine::Image>("Image_icon");
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_list");
    const float highestList_ = list_.size().h;
};
