#include "app/game/allianceView/allianceWarView/allianceWarListInfoSingle.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/linkedWords.h"
#include "app/constdef/allianceDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/game/marchLists/placeLink.h"
#include "app/game/marchLists/targetLook.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/marches/speedUpReCallBuyView.h"
#include "app/text/coordinates.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "state/player/gametop.h"
#include "state/worldmap/mapUtil.h"
#include "state/worldmap/warHall/queueRoot.h"
#include "state/worldmap/worldMapDefine.h"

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
