#include "screens/army/revival/resurgenceDeadArmyInfoView.h"

#include "base/constants/activityDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/guide/guideCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(resurgenceDeadArmyInfoSingle)
REGISTER_VIEW(resurgenceDeadArmyInfoView)

resurgenceDeadArmyInfoSingle::resurgenceDeadArmyInfoSingle(engine::Body body)
    : baseView(furnished(std::move(body), "resurgenceDeadArmyInfoSingle")) {}

void resurgenceDeadArmyInfoSingle::initData(const revivalCtrl::History& army, bool fromSpring) {
    const RevivalKind& kind = fromSpring ? RevivalKind::springs() : RevivalKind::tree();
    widget<commonArmySingle>("CCS_commonArmySingle_node").initData({.id = army.id});
    child<engine::Text>("text_dead").setText(formatnumberthousands(army.dead));
    child<engine::Text>("text_fuhuo").setText(formatnumberthousands(army.wait));
    auto& icon = child<engine::Image>("sprite_fuhuo");
    icon.setFrame(kind.icon);
    icon.setScale(kind.iconScale);
}

resurgenceDeadArmyInfoView::resurgenceDeadArmyInfoView(const RevivalKind& kind) : touchBaseView("resurgenceDeadArmyInfoView"), kind_(kind) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2506"));
    child<engine::Text>("Text_titile2").setText(i18n("recharge_label_003"));
    child<engine::Text>("Text_resurgence").setText(i18n("common_text_2508"));
    child<engine::Text>("Text_dead").setText(i18n("common_text_2507"));
    list_.setSource({.count = [this] { return int(history_.size()); },
                     .measure = [](int) { return resurgenceDeadArmyInfoSingle::size; },
                     .make = makeCell<resurgenceDeadArmyInfoSingle>,
                     .fill =
                         [this](engine::Node& row, int index) {
                             row.attach<resurgenceDeadArmyInfoSingle>().initData(history_[size_t(index)],
                                                                                 &kind_ == &RevivalKind::springs());
                         }});
    showFallen();
}

void resurgenceDeadArmyInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { showFallen(); });
}

void resurgenceDeadArmyInfoView::showFallen() {
    const int64_t fallen = kind_.ctrl().getTotalArmy();
    child<engine::Text>("Text_totalDead").setText(fallen > 0 ? i18n("common_text_2509", {{"total", fallen}}) : i18n("common_text_2504"));
    history_ = kind_.ctrl().getResurrectionHistory();
    fitList(list_, resurgenceDeadArmyInfoSingle::size.h * float(history_.size()));
    list_.refresh();
}

void resurgenceDeadArmyInfoView::onExitPanel() {
    if (kind_.ctrl().getResurrectionState() == gResurrectionActivityState::OPEN)
        VeskDGetCtrl<guideCtrl>().updateGuideModule(kind_.guide, true);
}
