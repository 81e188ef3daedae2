#include "screens/arena/arenaResultView.h"

#include "base/constants/arenaDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/city.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaParts.h"
#include "screens/arena/mailItemDetailView.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(arenaResultView)

using engine::Button;
using engine::part;
using engine::Text;

static const char* const fightEffect = "effect_fight";

static std::string wordsOf(const MESSAGE_SERVER_ARENA_RESULTBACK& result) {
    return !result.bWin      ? i18n("arena_text_29")
           : result.isRankUp ? i18n("arena_text_28", {{"rank", result.rank}})
                             : i18n("arena_text_38_WIB");
}

arenaResultView::arenaResultView() : touchBaseView("arenaResultView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("arena_text_duel"));
    auto& ok = child<Button>("Button_ok");
    ok.setTitle(i18n("common_text_054"));
    ok.onClick([this] {
        VeskDPlaySound();
        close();
    });
    auto& detail = child<Button>("Button_detail");
    detail.setTitle(i18n("common_text_504"));
    detail.onClick([this] { showReport(); });
    waitForResult(true);
}

/// Until it is decided no card shows an award, and there is nothing to report.
void arenaResultView::waitForResult(bool waits) {
    cards_.setEnabled(!waits);
    setUsable(child<Button>("Button_detail"), !waits);
}

void arenaResultView::open(const engine::Value&) {
    ArenaPlayer robot{.uid = -1001, .kid = 1, .iconID = 5, .robotFlag = true};
    initData(VeskDGetCtrl<arenaCtrl>().getBattleInfo(gArenaBattleType::ARENA_LOCAL), robot, gArenaBattleType::ARENA_LOCAL);
    VeskDCloseLoading(&node());
    resultBack({.bWin = true, .isRankUp = true, .rank = 12, .randFlipAward = {{1603, 60}, {1001, 20}, {510104, 1}}});
}

void arenaResultView::initData(const ArenaPlayer& myInfo, const ArenaPlayer& enemyInfo, int battleType) {
    constexpr float effectScale = 1.2f, below = 75;  // between both lords, above their names
    myInfo_ = myInfo;
    enemyInfo_ = enemyInfo;
    battleType_ = battleType;
    VeskDShowLoading(&node());
    const auto swords = VeskDGetFightingEffect();
    swords->name = fightEffect;
    swords->setScale(effectScale);
    swords->setPosition({0, -below});
    child("Node_action").add(swords);
    for (const auto& [place, player] : {std::pair("Node_leftLord", &myInfo_), {"Node_rightLord", &enemyInfo_}}) {
        if (!player->uid) continue;
        part<Text>(child(place), "Text_name").setText(arenaltCtrl::specialCreateName(*player, battleType != gArenaBattleType::ARENA_LOCAL));
        showArenaHead(part(child(place), "Image_head"), *player);
    }
}

void arenaResultView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_RESULTBACK>(this, [this](auto& result) {
        constexpr float strike = 0.7f;  // however fast it is decided, the swords meet
        VeskDCloseLoading(&node());
        decided_ = result;
        node().run(engine::sequence({engine::delay(strike), engine::call([this, result] { resultBack(result); })}));
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_FIGHTERR>(this, [this](auto&) { refused(); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        if (refusal.request == "reqChallengePlayer") refused();
    });
}

void arenaResultView::refused() {
    VeskDCloseLoading(&node());
    closePanel();
}

void arenaResultView::resultBack(const MESSAGE_SERVER_ARENA_RESULTBACK& result) {
    constexpr int sound = 106;
    decided_.reset();
    cards_.setAwards(result.randFlipAward);
    report_ = result.report;
    report_.atkWin = result.bWin;
    engine::Node& action = child("Node_action");
    if (engine::Node* swords = action.find(fightEffect)) swords->remove();
    if (const auto banner = VeskDCreatAnimation(result.bWin ? "animationCommonWarWin" : "animationKingWarLose", false))
        action.add(banner, -1);
    VeskDPlaySound("innerbuildsound", sound);
    if (result.bWin) {
        child("Node_explose").setVisible(true);
        VeskDResetEffectNode(child("Node_explose"));
    }
    const bool hasLord = result.bWin ? enemyInfo_.uid != 0 : myInfo_.uid != 0;
    if (hasLord)
        showArenaHead(part(child(result.bWin ? "Node_rightLord" : "Node_leftLord"), "Image_head"), result.bWin ? enemyInfo_ : myInfo_,
                      true);
    child<Text>("Text_tip").setText(wordsOf(result));
    waitForResult(false);
}

void arenaResultView::showReport() {
    VeskDPlaySound();
    const auto mail = engine::create<mailItemDetailView>();
    mail->show();
    mail->hideRightAndLeftBtn();
    mail->initWithData(arenaltCtrl::reportReMake(report_, battleType_), "key");
    closePanel();
}

void arenaResultView::onExitPanel() {
    if (decided_) tellOutcome(*decided_);
    else if (!cards_.awards().empty()) VeskDPopGainItem(cards_.awards().front().id, cards_.awards().front().count);
}

void arenaResultView::tellOutcome(const MESSAGE_SERVER_ARENA_RESULTBACK& result) {
    VeskDShowMsgTip(wordsOf(result));
    if (result.randFlipAward.empty()) return;
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{{result.randFlipAward.front()}, cityBuildConstDef::itemActType::actBag});
}
