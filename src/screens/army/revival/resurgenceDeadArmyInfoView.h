#pragma once
#include "engine/list/virtualList.h"
#include "screens/army/revival/resurgenceTreeView.h"
#include "state/army/resurrectionCtrl.h"
#include "ui/touchBaseView.h"

/// One kind of soldiers: how many fell, and how many of them wait to be revived.
class resurgenceDeadArmyInfoSingle : public baseView {
public:
    static constexpr engine::Size size{533, 90};
    explicit resurgenceDeadArmyInfoSingle(engine::Body body = "resurgenceDeadArmyInfoSingle");
    void initData(const revivalCtrl::History& army, bool fromSpring);
};

/// The fallen whom the tree or the springs may bring back.
class resurgenceDeadArmyInfoView : public touchBaseView {
public:
    resurgenceDeadArmyInfoView() : resurgenceDeadArmyInfoView(RevivalKind::tree()) {}
    void onMessageListener() override;
    void onExitPanel() override;

protected:
    explicit resurgenceDeadArmyInfoView(const RevivalKind& kind);

private:
    void showFallen();
    const RevivalKind& kind_;
    std::vector<revivalCtrl::History> history_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_army");
};
