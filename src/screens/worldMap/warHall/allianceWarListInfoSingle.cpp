#include "screens/worldMap/warHall/allianceWarListInfoSingle.h"

#include "base/constants/allianceDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/worldMap/marches/speedUpReCallBuyView.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/marchLists/targetLook.h"
#include "state/player/gametop.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceWarListInfoSingle)

allianceWarListInfoSingle::allianceWarListInfoSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceWarListInfoSingle")) {
    defence_.setText(i18n("common_text_306"));
    child<engine::Text>("Text_speedup").setText(i18n("common_text_018"));
    time_.setVisible(false);
    speedUp_.setVisible(false);
    speedUp_.onClick([this] { speedUp(); });
    VeskDDrawTextUnderLine(pos_);
    child<engine::Button>("Button_jump").onClick([this] {
        VeskDPlaySound();
        if (march_) showMarchPlace(place_, march_->mapId);
    });
}

void allianceWarListInfoSingle::initData(const March& march, int kind, const QueueRoot& queueRoot) {
    resetData();
    march_ = march;
    const bool isDefender = kind == gAWarViewMemberType::DEFENDER;
    army_.setVisible(!isDefender);
    defence_.setVisible(isDefender);
    if (!isDefender) showArmy();
    const auto captain = isDefender ? queueRoot.getWorkingCaptainQueue(march) : std::nullopt;
    showMarchEnd(captain ? captain->from : isDefender ? march.to : march.from, march.mapId, isDefender, name_, icon_);

    const MapEnd& end = isDefender ? march.to : march.from;
    place_ = {end.x, end.y};
    pos_.setText(coordinatesText(place_));
}

void allianceWarListInfoSingle::showArmy() {
    const bool canSpeedUp = march_->uid == gametop::getPlayerID() && !worldMapDefine::isInWarForbidSpeed(*march_, true);
    speedUp_.setVisible(canSpeedUp);
    time_.setVisible(!canSpeedUp);
    countdown_ = &child<engine::Text>(canSpeedUp ? "Text_time_self" : "Text_time");
    child<engine::Text>("Text_armyCount").setText(formatnumberthousands(kingdomMapUtil::getArmyCount(march_->army)));
    child<engine::Text>("Text_heroCount").setText(std::to_string(march_->heroInfo.size()));
    timer_ = VeskdCreateTimer(id(), [this](float) { showTime(); });
    showTime();
}

void allianceWarListInfoSingle::showTime() {
    const int64_t left = queueTimeUtil::getRemainTime(*march_);
    countdown_->setText(left > 0 ? VeskDConvertSecondToString(double(left)) : i18n("common_text_298"));
}

void allianceWarListInfoSingle::resetData() {
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    march_.reset();
}

void allianceWarListInfoSingle::speedUp() {
    VeskDPlaySound();
    if (!march_) return;
    if (queueTimeUtil::getRemainTime(*march_) <= 0) return VeskDShowMsgTip(i18n("Battlefield_queue_text_002"));
    const auto box = engine::create<speedUpReCallBuyView>();
    box->initData(gItemType::MARCH_SPEED_UP, {march_->id});
    box->show();
}
