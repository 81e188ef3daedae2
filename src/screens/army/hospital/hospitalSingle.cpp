#include "screens/army/hospital/hospitalSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/army/hospital/hospitalDismissView.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(hospitalSingle)

hospitalSingle::hospitalSingle(engine::Body body) : baseView(furnished(std::move(body), "hospitalSingle")) {
    slider_.setSliderCallBack([this](int64_t count) {
        if (!isFilling_) changed_(wounded_.id, wounded_.cur = count);
    });
    onPress(child<engine::Button>("Button_head"), [this] { dismiss(); });
}

void hospitalSingle::initData(const Wounded& wounded) {
    const bool isSameBar = wounded.id == wounded_.id && wounded.num == wounded_.num;
    wounded_ = wounded;
    if (isSameBar) return slider_.updateSlier(wounded.cur, {.notBack = true});
    child<engine::Text>("Text_soldier").setText(armyDesRead::getName(wounded.id));
    child<engine::Text>("Text_num").setText(formatnumberthousands(wounded.num));
    worldMapDefine::showOncePainted(child<engine::Image>("Image_head"), armyDesRead::getPortrait(wounded.id), 0.18f);
    child<engine::Image>("Image_lv").setFrame(armyDesRead::getLvImg(wounded.id));
    const int warLevel = armyDesRead::getWarLv(wounded.id);
    child("Sprite_warLv").setVisible(warLevel > 0);
    auto& level = child<engine::Text>("Text_warLv");
    level.setVisible(warLevel > 0);
    level.setText(std::to_string(warLevel));
    isFilling_ = true;
    slider_.initData({.maxValue = double(wounded.num), .minValue = 0, .curValue = double(wounded.cur), .openEditBox = true});
    isFilling_ = false;
}

void hospitalSingle::dismiss() {
    if (!hospitalDismissView::mayDismiss(wounded_.id)) return;
    const auto view = engine::create<hospitalDismissView>();
    view->initData(wounded_);
    view->setTitle(i18n("common_text_406", {{"name", armyDesRead::getName(wounded_.id)}}));
    view->show();
}
