#include "screens/remains/anchorBottomView.h"

#include "base/constants/remainsWarDef.h"
#include "base/records/mapChanges.h"
#include "base/records/marchTip.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "screens/remains/anchorMonsterInfo.h"
#include "screens/remains/anchorTeamInfo.h"
#include "screens/remains/anchorUtil.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(anchorBottomView)

using engine::Button;
using engine::Text;

anchorBottomView::anchorBottomView(engine::Body body) : basePanel(std::move(body)) {
    isHideCurrentSceneView = true;
    engine::setTouch(node(), engine::Touch::Off);
    child<Text>("Text_setName").setText(i18n("common_text_713"));
    child<Text>("Text_teamName").setText(i18n("Anchor_btn_05"));
    child<Text>("Text_warName").setText(i18n("Anchor_btn_04"));
    countContested();
    onPress(child<Button>("Button_set"), [] { VeskDOpenPanel("gameSettingView"); });
    onPress(child<Button>("Button_team"), [] {
        if (!anchorUtil::checkSelectWatchMap()) return;
        const auto teams = engine::create<anchorTeamInfo>();
        teams->initViewWar();
        teams->show();
    });
    onPress(child<Button>("Button_war"), [] {
        if (anchorUtil::checkSelectWatchMap()) engine::create<anchorMonsterInfo>()->show();
    });
}

void anchorBottomView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS>(this, [this](auto&) { countContested(); });
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_ATTACK_INFO>(this, [this](auto& report) { showAttack(report.data); });
    VeskDAddMessage<MESSAGE_WORLD_MAP_MENU_TOGGLED, MESSAGE_WORLD_MAP_MARCH_TIP_TOGGLED>(this, [this](auto& card) {
        hasCard_ = card.isOpen;
        fitToScreen();
    });
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BATTLE_END>(this, [this](auto& end) {
        if (const auto last = std::exchange(attack_, nullptr)) last->node().remove();
        if (const auto winner = end.resultInfo["winner"].whole())
            VeskDShowMsgTip(i18n(*winner == RW_CAMP::SOUTH ? "remains_text_southWon" : "remains_text_northWon"));
    });
}

void anchorBottomView::countContested() {
    constexpr Tile wanted[] = {{34, 34}, {5, 5}, {64, 64}};
    const auto isContested = [](Tile cell) {
        return VeskDGetCtrl<remainsWarCtrl>().getBuildingStatus(cell) != gQueueTargetStatusType::free;
    };
    const auto contested = std::ranges::count_if(wanted, isContested);
    child("Sprite_war").setVisible(contested > 0);
    child<Text>("Text_war_num").setText(std::to_string(contested));
}

void anchorBottomView::showAttack(const RemainsAttack& attack) {
    if (attack_) return;  // it hears of the next ones itself
    attack_ = engine::create<remainsWarAttackWidget>();
    node().add(attack_);
    fitToScreen();
    attack_->updateAttackInfo(attack);
}

/// The news stand below the score, where on low screens a chosen march or city has its card.
void anchorBottomView::fitToScreen() {
    if (!attack_) return;
    attack_->node().setPosition({320, node().size().h});
    attack_->node().setVisible(!hasCard_);
}
