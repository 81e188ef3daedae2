#pragma once
#include "screens/city/construction/buildCreateSingle.h"
#include "ui/touchBaseView.h"

class masteryDetailView;
struct WholeCosts;

/// What the next level of a mastery needs, and the two ways to pay for it. The detail below closes it when the answer comes.
class masteryUpgradePopView : public touchBaseView {
public:
    struct Subject {
        int64_t bid = 0, mid = 0;
        int curLv = 0;
        masteryDetailView* parent = nullptr;
    };
    masteryUpgradePopView();
    ~masteryUpgradePopView() override;
    void initData(const Subject& subject);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void resUpdate();
    void initScroll();
    void scrollSingleCallBack(const BuildNeed& row);
    void leaveTo(int64_t building);
    bool checkUpgradeCond(bool ignoreMasteryQueue) const;
    WholeCosts wholeCosts() const;
    void upgrade();
    void upgradeAtOnce();
    void send(int mode);

    int64_t bid = 0, mid = 0;
    int curLv = 0;
    engine::WeakRef<masteryDetailView> parent;
    Requirement upgradeCond;
};
