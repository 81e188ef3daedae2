#pragma once
#include "screens/items/treasures/treasureMapPage.h"
#include "ui/touchBaseView.h"

class commonScrollIndicatorNumber;

/// The treasure maps and their fragments, one map a page: the player composes one that is complete and asks others for what he lacks. Or
/// he gives a fragment to somebody who asked for it in the chat.
class treasureMapPreView : public touchBaseView {
public:
    enum openViewType { FROM_CHAT = 1, FROM_BAG = 2 };
    /// Who asks, and his wish's number.
    struct OtherData {
        Uid uid = 0;
        std::string nickName;
        int64_t indexID = 0;
    };
    treasureMapPreView();
    /// `itemID`: of the map that shows first; of a wish the fragment.
    void initData(openViewType viewType, ItemId itemID, const OtherData& otherData);
    void initData(openViewType viewType, ItemId itemID) { initData(viewType, itemID, OtherData()); }
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    const collectSalaryRead::TreasureMap& map() const { return collectSalaryRead::getTreasureMapInfo()[size_t(curPage_) - 1]; }
    void draw(treasureMapPage& page);
    void turn(bool toRight);
    void choose(int cell, bool lock);
    void letPress(bool on);
    void press();
    void askToGive();
    void showRewards();

    openViewType viewType_ = FROM_BAG;
    OtherData otherData_;
    int curPage_ = 1;
    std::optional<ItemId> selectedFragmentID_;
    bool isComplete_ = false, canClick_ = true;
    std::vector<std::unique_ptr<treasureMapPage>> pages_;  // the shown one first, then the one that comes next
    commonScrollIndicatorNumber& dots_;
    engine::Text& title_ = child<engine::Text>("Text_Title");
    engine::Text& explain_ = child<engine::Text>("Text_Explain");
    engine::Text& rewards_ = child<engine::Text>("Text_BtnView");
    engine::Button& sure_ = child<engine::Button>("Button_Sure");
    engine::Button& left_ = child<engine::Button>("Button_Left");
    engine::Button& right_ = child<engine::Button>("Button_Right");
};
