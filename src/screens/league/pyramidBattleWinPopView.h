#pragma once
#include "base/records/itemStack.h"
#include "ui/touchBaseView.h"

/// A war was won: what it brings. After two of the wars the game begins anew, so nothing else closes this pop-up.
class pyramidBattleWinPopView : public touchBaseView {
public:
    enum Style { PyramidBattle = 1, KingWar = 2, LegendLordWar = 3 };
    struct LegendData {
        int64_t occupySecs = 0;  // that he held the place
        int rank = 0;
        std::vector<ItemStack> rewards;
    };

    pyramidBattleWinPopView();
    /// An example in that `style`.
    void open(const engine::Value& record) override;
    void setStyle(int style);
    void initData(const std::vector<ItemStack>& rewards, bool showTip = false);
    void initLegendData(const LegendData& data);

    void close(engine::Node* = nullptr, engine::Phase = engine::Phase::Ended) override {}

private:
    void showRewards(const std::vector<ItemStack>& rewards);
    void btnOKClickCallBack() { doReLogin(false); }
    void endTime(float) { doReLogin(true); }
    void doReLogin(bool isTimeEnd);

    int style_ = PyramidBattle;
    engine::Node& template_ = child("Panel_single");
};
