#include "screens/remains/anchorSearchBase.h"

#include "base/constants/mapDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/descriptions/textParser.h"
#include "state/remains/remainsWarCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(anchorSearchBase)

using engine::Text;

// --- The two sides

teamInfoScore::teamInfoScore(engine::Body body) : baseView(furnished(std::move(body), "anchorSearchBase")) {}

void teamInfoScore::initViewWar() {
    if (const auto war = VeskDGetCtrl<remainsWarCtrl>().getRemainsWarData()) updateData(*war);
}

void teamInfoScore::updateData(const AnchorRoom& war) {
    data = war;
    for (const auto& [camp, side] : {std::pair(RW_CAMP::SOUTH, "south"), std::pair(RW_CAMP::NORTH, "north")}) {
        const PlayerCard leader = valueIn(data.warCampData, camp).leader;
        child<Text>(std::string("Text_leader_") + side)
            .setText(leader.uid ? textParser::formatPlayerName(leader.allianceAbbr, leader.nickName, leader.kid) : i18n("common_text_480"));
        child<Text>(std::string("Text_points_") + side).setText(formatnumberthousands(valueIn(data.pointsData, camp)));
    }
}

// --- With the clock

anchorSearchBase::anchorSearchBase(engine::Body body)
    : teamInfoScore(std::move(body)), countdown_(VeskDCreateTimerLabel(child<Text>("Text_protect_time"))) {
    clock_.setVisible(false);
}

void anchorSearchBase::open(const engine::Value&) {
    updateAnchorData({.warStatus = gKingdomWarStatusType::inWar, .warStartTime = serverTime(), .warTotalTime = 1800});
}

void anchorSearchBase::onMessageListener() {
    const auto follow = [this](auto&) {
        if (isWatched_) updateWarData();
    };
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS, MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME>(this, follow);
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BATTLE_END>(this, [this](auto&) {
        if (!isWatched_) return;
        data.warStatus = gKingdomWarStatusType::rule;
        updateTimeView();
    });
}

void anchorSearchBase::updateAnchorData(const AnchorRoom& room) {
    isWatched_ = false;
    initViewAnchor(room);
}

void anchorSearchBase::updateWarData() {
    isWatched_ = true;
    initViewWar();
}

void anchorSearchBase::updateData(const AnchorRoom& war) {
    teamInfoScore::updateData(war);
    updateTimeView();
}

/// Until it begins, or until it ends.
int64_t anchorSearchBase::getStatusTime() const {
    const bool isFought = data.warStatus == gKingdomWarStatusType::inWar;
    if (!isFought && data.warStatus != gKingdomWarStatusType::close) return 0;
    return std::max<int64_t>(0, data.warStartTime + (isFought ? data.warTotalTime : 0) - serverTime());
}

void anchorSearchBase::updateTimeView() {
    clock_.setVisible(data.warStatus != gKingdomWarStatusType::rule);
    if (!clock_.visible()) return;
    child<Text>("Text_protect").setText(i18n(data.warStatus == gKingdomWarStatusType::inWar ? "common_text_1214" : "common_text_1213"));
    if (const int64_t left = getStatusTime()) return countdown_.beginTime(double(left));
    countdown_.removeTime();  // what it counted before was another battle's
    countdown_.setString(VeskDConvertSecondToString(0));
}
