#include "screens/city/buildings/cityBuildLockArea.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/list/scrollView.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "screens/city/construction/cityUpgradeUnlockView.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "ui/nodes/effects.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"

cityBuildLockArea::cityBuildLockArea(int64_t areaid) : baseView("cityBuildLockArea" + std::to_string(areaid)), areaid_(areaid) {
    const bool isByzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
    normal_.setVisible(!isByzantine);
    byzantine_.setVisible(isByzantine);
    lockBoard_.setZ(10);
    lockBoard_.setInherit(false);  // the night leaves it readable
    engine::onTouch(btnAreaLock_, [this](engine::Touch& touch, engine::Phase phase) {
        onBtnAreaLock(touch, phase);
        return true;
    });
    engine::setTouch(btnAreaLock_, engine::Touch::Pass);
}

void cityBuildLockArea::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_MAINCITYVIEW_UNLOCK_AREA_SUCCESS>(this, [this](auto& opened) {
        if (opened.areaid == areaid_) doUnLock();
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_SHOW_LOCKAREA_REQ_LOADING>(this, [this](auto& asked) {
        if (asked.areaid == areaid_) VeskDShowLoading(&btnAreaLock_, {.size = btnAreaLock_.size(), .isTransparent = true});
    });
    updateView();
}

void cityBuildLockArea::updateView() {
    isCanUnLock_ = getIsCanUnLock();
    if (!isCanUnLock_ || node().find("et_particle", true)) return;
    auto& effect = node().add(VeskDCreateEffectNode({{.plist = "et_chengwaikechai_01.plist", .scale = {1.74f, 1.79f}},
                                                     {.plist = "et_chengwaikechai_02.plist", .pos = {-12, -12}}}),
                              88);
    effect.name = "et_particle";
    effect.setPosition(btnAreaLock_.position() + engine::Vec2(btnAreaLock_.size().w, btnAreaLock_.size().h) / 2.f);
}

/// The board shows the level that is missing, else the last one that was asked for.
bool cityBuildLockArea::getIsCanUnLock() {
    const auto* area = cityltCtrl::getOpenGoundInfo(areaid_);
    if (!area) {
        engine::log(engine::LogLevel::Warning, "city", "lock area not found!");
        return false;
    }
    auto* level = lockBoard_.find<engine::Text>("text_lv");
    for (const auto& [bid, lv] : area->preCond) {
        if (level) level->setText(std::to_string(lv));
        if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).lv >= lv) continue;
        tipInfo_ = i18n("common_text_048", {{"buildName", buildDescribeRead::getName(bid)}, {"lv", lv}});
        return false;
    }
    return true;
}

void cityBuildLockArea::onBtnAreaLock(const engine::Touch& touch, engine::Phase phase) {
    if (phase != engine::Phase::Ended || touch.dragged(TOUCH_MOVED_ERROR_VALUE)) return;
    if (getIsCanUnLock()) {
        openLockAreaPanel();
        VeskDSendMessage(MESSAGE_MAINCITY_PLAY_SOUND{"innercontrol", 10, cityBuildConstDef::ActionTag::Tag_Play_Click_Build_Sound});
        return;
    }
    ShowNodeTintOnce();
    if (tipInfo_.empty()) return;
    auto icon = engine::create<engine::Sprite>("BG_undeveloped_surface_01.png");
    icon->setScale(0.4f);
    VeskDShowMsgTip(tipInfo_, icon);
}

void cityBuildLockArea::openLockAreaPanel() {
    VeskDOpenPanel("buildCreateInfoPanel", {{"areaid", areaid_}});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_LOCK_AREA, .areaid = areaid_});
}

void cityBuildLockArea::confirm(int result) {
    if (result == MSGBOX_CALLBACK_YES) VeskDGetCtrl<cityCtrl>().openGroundReq(areaid_);
}

void cityBuildLockArea::hideBoardAndLv(bool hidden) {
    lockBoard_.setVisible(!hidden);
    engine::setTouch(btnAreaLock_, hidden ? engine::Touch::Off : engine::Touch::Pass);
}

std::vector<engine::Node*> cityBuildLockArea::ground() const {
    if (normal_.visible()) return {&normal_};
    std::vector<engine::Node*> pieces;
    for (const auto& piece : byzantine_.children()) pieces.push_back(piece.get());
    return pieces;
}

void cityBuildLockArea::ShowNodeTintOnce() {
    for (engine::Node* piece : ground()) {
        piece->stopActions();
        piece->setColour({100, 100, 100});
        piece->run(engine::tintTo(0.2f, {255, 255, 255}));
    }
}

void cityBuildLockArea::doUnLock() {
    engine::setTouch(btnAreaLock_, engine::Touch::Off);  // it can't be opened twice
    for (engine::Node* piece : ground()) piece->run(engine::sequence({engine::delay(0.8f), engine::fadeTo(1, 0)}));
    node().run(engine::sequence(
        {engine::delay(1.6f), engine::call([areaid = areaid_] {
             VeskDQueuePanel(uiDequeTypeTab::BUILDUNLOCK, "cityUpgradeUnlockView", {{"mode", int{cityUpgradeUnlockView::unlockBlock}}});
             VeskDSendMessage(MESSAGE_MAINCITYVIEW_UNLOCK_AREA{areaid});
         })}));
}
