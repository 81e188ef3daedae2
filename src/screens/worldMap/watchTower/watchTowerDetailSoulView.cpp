#include "screens/worldMap/watchTower/watchTowerDetailSoulView.h"

#include "base/text/i18n.h"
#include "screens/worldMap/watchTower/marchKind.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "screens/worldMap/watchTower/watchTowerSoulView.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/watchTower.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(watchTowerDetailSoulView)

watchTowerDetailSoulView::watchTowerDetailSoulView() {
    setIgnoreButton(false, i18n("common_text_1266"));
    rangeBars(1);
    hide_.onClick([this] {
        ignoreRomanSouls([self = engine::WeakRef(this)] {
            if (auto* view = self.get()) view->setIgnoreButton(false, i18n("common_text_1266"));
        });
    });
}

void watchTowerDetailSoulView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_WATCHSOULTOWER_REMOVEINFO>(this, [this](auto& gone) {
        if (isOf(gone.indexID)) VeskDRemoveAllPrePanelFromManager(this);
    });
    VeskDAddMessage<MESSAGE_SERVER_WATCHSOULTOWER_EDITINFO>(this, [this](auto& changed) {
        if (isOf(changed.indexID)) afterInitData(getFilterDataByWatchTower(changed.data));
    });
}

void watchTowerDetailSoulView::afterInitData(const WatchView& march) {
    keep(march);
    if (!mapCtrl().getWatchTowerQueue().isIgnoreRomanSoul()) setIgnoreButton(true, i18n("common_text_1266"));
    showSender(march, child<engine::Text>("Text_name"), child<engine::Sprite>("Image_head"));
    child<engine::Text>("Text_level").setText(i18n("common_text_1236", {{"num", march.from.lv ? std::to_string(march.from.lv) : "???"}}));
    showPlaces();
    const std::string aim = i18n("common_text_008");
    title_.setTitle(aim);
    if (const MarchKind* kind = MarchKind::of(march)) kind->showAim(child<engine::Text>("Text_aim"), aim);
    arrival_.initData(getStatusRemainTime(march), double(march.statusTotalTime));
    showTotalArmy(march.totalNum);
    showSingleArmy(false);
}

void watchTowerDetailSoulView::open(const engine::Value&) { afterInitData(getFilterDataByWatchTower(exampleAttack())); }
