#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "state/items/treasures/collectSalaryRead.h"
#include "ui/touchBaseView.h"

class commonGoldNormalBtn;

/// How soon a composed map fades.
std::string fadingText(const collectSalaryRead::TreasureMap& map);

/// The search for the treasure of one composed map: before it begins, its times and price; then the place to dig.
class treasureMapTask : public touchBaseView {
public:
    enum ItemStatus { NOTBIND = 1, BINDTASK = 2 };
    treasureMapTask();
    /// `copy`: which of several; one in use has a place.
    void initData(ItemId itemID, const BagItem& copy);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void showPlace();
    void showTerms();
    void start(bool isWish);
    void gotoPlace();

    ItemId itemID_ = 0;
    ItemStatus status_ = NOTBIND;
    int64_t limitedTime_ = 0;
    commonGoldNormalBtn& wish_;
    engine::Text& position_ = child<engine::Text>("Text_Position");
};
