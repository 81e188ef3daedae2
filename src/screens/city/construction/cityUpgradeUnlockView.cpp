#include "screens/city/construction/cityUpgradeUnlockView.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/animations.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(cityUpgradeUnlockView)

cityUpgradeUnlockView::cityUpgradeUnlockView() : touchBaseView("cityUpgradeUnlockView"), castleLv_(VeskDGetCastleLv()) {
    single_.setVisible(false);
    child<engine::Text>("Text_unlock").setText(i18n("common_text_4473"));
    button_.setTitle(i18n("common_text_204"));
    button_.onClick([this] { btnClickCallBack(); });
    if (const auto shine = VeskDCreatAnimation("animationCastleUnlock")) child("Node_effect").add(shine);
}

void cityUpgradeUnlockView::open(const engine::Value& record) { initData(Mode(record.value("mode", int{unlockInfo}))); }

void cityUpgradeUnlockView::initData(Mode mode) {
    mode_ = mode;
    isAddToPopManager = mode != unlockInfo;
    const auto entries =
        mode == unlockBlock ? maincityDesRead::getUnlockBlockInfo() : maincityDesRead::getUnlockInfoByLv(castleLv_, mode == unlockSuccess);
    const int nextLv = entries.empty() ? 0 : entries.front().level;
    widget<commonPopBox>("CCS_commonPopBox_bg")
        .setTitleName(mode == unlockInfo      ? maincityDesRead::getOpensAt(nextLv)
                      : mode == unlockSuccess ? i18n("common_text_4471")
                                              : i18n("common_text_4472"));
    if (mode == unlockInfo) {
        button_.setTitle(i18n("common_text_477"));
        onlyWhile([level = castleLv_] { return VeskDGetCastleLv() == level; });
    }
    if (mode == unlockSuccess) VeskDGetCtrl<cityCtrl>().sendPopCastleLv();
    child("Node_unlock").setVisible(mode == unlockBlock);
    if (mode != unlockBlock) {  // the rows have the notice's room: a fifth one shows that there are more
        const float room = child("Node_unlock").size().h;
        stretchAt(list_.box().y + list_.size().h + 1, -room);
        stretchAt(list_.box().y + 1, room);
    }
    userSDKManager::logEvent(mode == unlockInfo ? gSDKDef::TDonEvent::cityUnlock_main_button_click
                                                : gSDKDef::TDonEvent::cityUnlock_view_click);
    showEntries(entries);
}

void cityUpgradeUnlockView::showEntries(const std::vector<Entry>& entries) {
    const float row = single_.size().h + 6, all = row * float(entries.size());
    fitList(list_, all);
    list_.content().removeChildren();
    list_.setBounce(all > list_.size().h);
    list_.setContentSize({list_.size().w, all}, engine::ScrollView::Hold::Start);
    float y = list_.contentSize().h - row / 2;
    for (const Entry& entry : entries) {
        const auto single = createSingle(entry);
        single->setPosition({list_.size().w / 2, y});
        list_.content().add(single);
        y -= row;
    }
}

engine::Ref<engine::Node> cityUpgradeUnlockView::createSingle(const Entry& entry) const {
    const auto single = single_.clone();
    single->setVisible(true);
    const bool closed = mode_ == unlockBlock && entry.level > castleLv_;
    auto &name = engine::part<engine::Text>(*single, "Text_name"), &text = engine::part<engine::Text>(*single, "Text_des");
    name.setText(entry.title);
    text.setText(closed ? maincityDesRead::getOpensAt(entry.level) : entry.describe);
    if (closed) name.setColour(COLOR3::RED), text.setColour(COLOR3::RED);
    engine::part<engine::Image>(*single, "Image_icon").setFrame(entry.icon);
    return single;
}

void cityUpgradeUnlockView::btnClickCallBack() {
    VeskDPlaySound();
    isLeading_ = mode_ == unlockInfo;
    if (isLeading_) mildGuideManager::starToUpgrade(BUILDID::CASTLE);
    closePanel();
}

void cityUpgradeUnlockView::onExitPanel() {
    if (!isLeading_ && !VeskDIsGameGuide() && VeskDGetCastleLv() >= CASTLE_LV3_LIMITED)
        VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::OVERVIEW, true);
}
