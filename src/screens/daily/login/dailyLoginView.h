#pragma once
#include "base/records/activities.h"
#include "ui/basePanel.h"

class dailyLoginCard;
class dailyRewardItem;

/// The login cards: one is flipped each day and multiplies the day's reward. Above them the days around today and the next milestone.
class dailyLoginView : public basePanel {
public:
    static constexpr int daysShown = 5;
    dailyLoginView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    void endShow() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // "luckyCard": the first card

    /// The strip of days has today in its middle, but at the ends of the cycle.
    static int firstDayShown(int curDay, int maxDay) { return std::max(1, std::min(curDay - daysShown / 2, maxDay - daysShown + 1)); }

private:
    using Claim = MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS;
    void fitToScreen() override;
    void initData(const std::optional<Claim>& param = {});
    void showDays();
    void showTime();
    void setNextPreview();
    void listGreatRewards() const;
    void awardEffect(int mul);
    dailyLoginCard& card(int location);

    int curDay = 1;
    bool isCanReceive = false, isInGuide = false;
    std::optional<ItemStack> won_;  // until it has risen
    std::vector<dailyRewardItem*> showArray;
    engine::Node& strip_ = child("Node_days");
};
