#include "screens/army/hospital/hospitalDismissView.h"

#include "base/constants/armyDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(hospitalDismissView)

bool hospitalDismissView::mayDismiss(ItemId id) {
    const bool may = armyLogic::isDismissible(id);
    if (!may) VeskDShowMsgBox(i18n("common_text_2564"), i18n("common_text_204"));
    return may;
}

hospitalDismissView::hospitalDismissView() : touchBaseView("hospitalDismissView") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_326"));
    frame.showCard();
    slider_.setSliderCallBack([this](int64_t count) { choose(count); });
    button_.setTitle(i18n("common_text_326"));
    button_.onClick([this] { ask(); });
}

void hospitalDismissView::open(const engine::Value& record) {
    constexpr ItemId example = 401;
    const ItemId id = record.value("id", example);
    const auto wounded = VeskDGetCtrl<armyCtrl>().getWoundedArmy();
    initData({id, valueIn(wounded, id)});
    setTitle(i18n("common_text_406", {{"name", armyDesRead::getName(id)}}));
}

void hospitalDismissView::initData(const hospitalSingle::Wounded& wounded) {
    wounded_ = wounded;
    slider_.initData({.maxValue = double(wounded.num), .minValue = 0, .curValue = 0, .openEditBox = true});
}

void hospitalDismissView::choose(int64_t count) {
    wounded_.cur = count;
    setUsable(button_, count > 0);
}

void hospitalDismissView::ask() {
    VeskDPlaySound();
    if (!mayDismiss(wounded_.id)) return closePanel();
    VeskDShowMsgBox(i18n("common_text_405"), i18n("common_text_054"), {}, [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
        hospitalDismissView* view = self.get();
        if (answer != MSGBOX_CALLBACK_YES || !view) return;
        if (view->wounded_.cur > 0) VeskDGetCtrl<armyCtrl>().fireArmyReq(view->wounded_.id, view->wounded_.cur, ARMY_OPTYPE::WOUNDED_ARMY);
        view->closePanel();
    });
}
