#include "screens/worldMap/warHall/allianceWarRallyView.h"

#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marchLists/allianceWarCitySingle.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/marchLists/rallyRole.h"
#include "screens/worldMap/warHall/rallyActions.h"
#include "state/alliance/allianceMgr.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/features.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceWarRallyView)

using namespace gAWarRallyMemberType;
using namespace gAWarViewMemberType;
using namespace gMapMoveLineStatusType;

allianceWarRallyView::allianceWarRallyView()
    : basePanel("allianceWarRallyView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_troops")) {
    isHideCurrentSceneView = true;
    bottom_.setVisible(false);
    military_.setVisible(false);
    auto& details = engine::part<engine::Text>(military_, "Text_ButtonDetail");
    details.setText(i18n("fortress_text_25"));
    VeskDDrawTextUnderLine(details);
    military_.onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("assembleFortressBuffView", {{"queueID", indexID_}});
    });
    dissolve_.onClick([this] { act(); });
    child<engine::Button>("Button_pos").onClick([this] { goThere(); });
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .id =
                         [this](int index) {
                             const Key& key = rows_[size_t(index)].first;
                             return uint64_t(key.march ? key.march : -key.place);
                         },
                     .measure =
                         [this](int index) {
                             return engine::Size{640, allianceWarRallyMember::getSingleH(detailsOf(rows_[size_t(index)].first))};
                         },
                     .make = makeCell<allianceWarRallyMember>,
                     .fill = [this](engine::Node& cell, int index) { fillRow(cell, index); }});
}

void allianceWarRallyView::onEnterOther() {
    basePanel::onEnterOther();
    VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
}

void allianceWarRallyView::onMessageListener() {
    const auto isMine = [this](const auto& message) { return !message.queueRoot || message.queueRoot == queueRoot_; };
    const auto refresh = [this, isMine](const auto& message) {
        if (isMine(message) && message.indexID == indexID_) initData(indexID_);
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(this, [this, isMine](auto& message) {
        if (isMine(message) && message.indexID == indexID_ && checkLine()) initData(indexID_);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_REFRESH>(this, [this, isMine](auto& message) {
        if (isMine(message) && checkLine()) initData(indexID_);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW, MESSAGE_ALLIACNE_WAR_RALLY_DELETE_NEW, MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW,
                    MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW>(this, refresh);
}

bool allianceWarRallyView::checkLine() {
    const bool stands = indexID_ && queueRoot_ && queueRoot_->isHasWarHallQueues(indexID_);
    if (!stands) closePanel();
    return stands;
}

void allianceWarRallyView::open(const engine::Value& record) {
    if (const auto line = rallyToOpen(record.value("queueID", int64_t{0})))
        return initData(line->indexID, line->leader, &mapCtrl().getQueueRootByWar());
    refuseRecord("the alliance has no such rally");
}

// --- One refresh

void allianceWarRallyView::initData(int64_t indexID, const std::optional<March>& rallyData, QueueRoot* queueRoot) {
    indexID_ = indexID;
    if (queueRoot) {
        queueRoot_ = queueRoot;
        const char* title = queueRoot->isWarQueueRoot()        ? "brightWar_text_21"
                            : worldMapDefine::isInTeamStatus() ? "free_team_text_47"
                                                               : "common_text_047";
        widget<commonFramTitle>("Top_CCS_commonFramTitle_rally").setTitle(i18n(title));
    }
    if (!queueRoot_) queueRoot_ = &mapCtrl().getQueueRootByWar();
    if (const WarHall* line = queueRoot_->getWarHallData(indexID); rallyData) tableMainData_ = rallyData;
    else if (line && !line->queues.empty()) tableMainData_ = line->queues.front();
    if (!tableMainData_) return closePanel();

    const March& leader = *tableMainData_;
    widget<allianceWarCitySingle>("CCS_allianceWarCitySingle_jump").initData(leader.to, leader);
    rows_.clear();
    defenders_.clear();
    isCaptain_ = isSelfIn_ = ownTeam_ = false;
    ownId_ = massNum_ = maxMassNum_ = 0;
    viewType_ = NONE;
    const MarchSides sides = sidesOf(*queueRoot_, leader);
    target_ = sides.target;
    isAttacker_ = leader.aid == queueRoot_->getOwnTeamID();
    if (isAttacker_) showAttack();
    else if (sides.relation == DEFENDER) showDefence();
    if (isAttacker_ || sides.relation == DEFENDER)
        head_.showSide(i18n(isAttacker_ ? "common_text_292" : "common_text_041"), sides.relation, isSelfIn_);
    head_.showTroops(massNum_, maxMassNum_);

    showBottomButton();
    list_.refresh();
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE{massNum_, maxMassNum_});
    openTimeUp();
}

void allianceWarRallyView::showAttack() {
    const March& leader = *tableMainData_;
    const Uid player = gametop::getPlayerID();
    const std::vector<March> marches = queueRoot_->getMassQueuesAttackQueues(leader);
    maxMassNum_ = leader.maxMassNum;
    isCaptain_ = leader.from.uid == player;
    ownTeam_ = isSelfIn_ = isCaptain_ || std::ranges::count(marches, player, &March::uid);
    if (isCaptain_ && leader.status != moveLineStatusTypeMoving) viewType_ = ATTACKER;
    military_.setVisible(isSelfIn_ && VeskDIsMilitaryFOpen());
    for (const March& march : marches) addMember(march);
    for (size_t i = 1; i < marches.size(); ++i) massNum_ += marches[i].totalNum;
    if (!queueRoot_->isWarQueueRoot()) addPlaces(int(marches.size()));
    showInfo(leader.from, marches.size());
    head_.showTerms(&leader);
}

void allianceWarRallyView::showDefence() {
    const March& leader = *tableMainData_;
    const Uid player = gametop::getPlayerID();
    const bool isHisCity = target_.objType == gMapObjTypeDef::mapObjTypePlayer && target_.uid == player;
    defenders_ = queueRoot_->getMassQueuesDefendQueues(leader);
    defenders_.erase(defenders_.begin());  // the goal's own entry
    maxMassNum_ = leader.maxHelpNum;
    isCaptain_ = isHisCity;
    isSelfIn_ = target_.uid == player;
    viewType_ = isHisCity ? DEFENDER : ALLY;
    if (const auto* own = findIn(defenders_, player, &March::uid); !isHisCity && own) {
        viewType_ = HELPER;
        isSelfIn_ = true;
        if (own->status == moveLineStatusTypeWorking) ownId_ = own->id;
    }
    const bool isCity = target_.objType == gMapObjTypeDef::mapObjTypePlayer;
    ownTeam_ = isCity && (isHisCity || std::ranges::count(defenders_, player, &March::uid));
    military_.setVisible(false);
    for (const March& march : defenders_) addMember(march), massNum_ += march.totalNum;
    showInfo(leader.to, defenders_.size());
    head_.showTerms(nullptr);
}

void allianceWarRallyView::showInfo(const MapEnd& mainParty, size_t members) {
    leaderPos_ = {mainParty.x, mainParty.y};
    head_.showInfo(mainParty, int(members));
}

// --- The rows

void allianceWarRallyView::addMember(const March& march) {
    const Key key{.march = march.id};
    rows_.push_back({key,
                     {.queue = march,
                      .type = FULL,
                      .teamStatus = viewType_,
                      .isCaptain = isCaptain_,
                      .ownTeam = ownTeam_,
                      .isSelfIn = isSelfIn_,
                      .isUnderWay = tableMainData_->status == moveLineStatusTypeMoving}});
    const auto known = tableSingle_.find(key);
    if (known == tableSingle_.end()) return;
    auto& [details, arrived] = known->second;
    allianceWarRallyMember::Data& data = rows_.back().second;
    if (march.status == moveLineStatusTypeMoving && arrived == march.statusEndTime) data.queue.status = moveLineStatusTypeWorking;
    if (!details) return;
    auto now = allianceWarRallyMember::Details::of(data);
    const bool hasStopped = details->queue.status == moveLineStatusTypeMoving && data.queue.status != moveLineStatusTypeMoving;
    if (hasStopped || now.isShowDetail != details->isShowDetail) details = std::move(now);
}

/// The last one is still locked.
void allianceWarRallyView::addPlaces(int from) {
    const int totalMember = VeskDGetCtrl<allianceMgr>().getAllianceBattlePeopleCount();
    const bool isMoving = tableMainData_->status == moveLineStatusTypeMoving;
    for (int place = from; place <= totalMember; ++place)
        rows_.push_back({{.place = place},
                         {.queue = *tableMainData_,
                          .type = place == totalMember ? LOCK
                                  : isMoving           ? CLOSED
                                                       : OPEN,
                          .teamStatus = viewType_,
                          .ownTeam = ownTeam_,
                          .isSelfIn = isSelfIn_}});
}

const allianceWarRallyMember::Details* allianceWarRallyView::detailsOf(Key key) const {
    const auto known = tableSingle_.find(key);
    return known == tableSingle_.end() || !known->second.details ? nullptr : &*known->second.details;
}

void allianceWarRallyView::fillRow(engine::Node& cell, int index) {
    const auto& [key, data] = rows_[size_t(index)];
    auto& row = cell.attach<allianceWarRallyMember>();
    row.setClickCallBack([this, key] { folded(key); });
    row.setArrivedCallBack([this, key] { arrived(key); });
    row.initData(data, detailsOf(key));
}

int allianceWarRallyView::indexOf(Key key) const {
    const auto row = std::ranges::find(rows_, key, [](const auto& each) { return each.first; });
    return row == rows_.end() ? -1 : int(row - rows_.begin());
}

void allianceWarRallyView::folded(Key key) {
    const int index = indexOf(key);
    if (index < 0) return;
    auto& details = tableSingle_[key].details;
    if (details) details.reset();
    else details = allianceWarRallyMember::Details::of(rows_[size_t(index)].second);
    list_.changed(index);
}

/// What it shows below its head is then made anew.
void allianceWarRallyView::arrived(Key key) {
    const int index = indexOf(key);
    if (index < 0) return;
    auto& data = rows_[size_t(index)].second;
    data.queue.status = moveLineStatusTypeWorking;
    Unfolded& row = tableSingle_[key];
    row.arrived = data.queue.statusEndTime;
    if (row.details) row.details = allianceWarRallyMember::Details::of(data);
    list_.changed(index);
}

void allianceWarRallyView::openTimeUp() {
    if (!tableMainData_) return;
    const March& leader = *tableMainData_;
    head_.showTime(leader, isAttacker_);
    if (leader.status == moveLineStatusTypeMoving && queueTimeUtil::getRemainTime(leader) < 1) closePanel();
}

// --- What he may do

void allianceWarRallyView::showBottomButton() {
    struct Look {
        int role;
        const char *title, *frame;
    };
    constexpr Look looks[] = {{ATTACKER, "common_text_301", buttonFrames::pay},
                              {HELPER, "common_text_302", buttonFrames::refuse},
                              {ALLY, "common_text_010", buttonFrames::doIt},
                              {DEFENDER, "common_text_916", buttonFrames::refuse}};
    const auto look = std::ranges::find(looks, viewType_, &Look::role);
    bottom_.setVisible(look != std::end(looks) && (viewType_ != HELPER || ownId_));
    if (bottom_.visible()) dissolve_.setTitle(i18n(look->title)), dissolve_.setFrames(look->frame);
    setUsable(dissolve_, viewType_ != DEFENDER || !defenders_.empty());
    fitToScreen();
}

/// The list reaches down to the buttons, or to the screen's edge.
void allianceWarRallyView::fitToScreen() {
    list_.setSize({list_.size().w, list_.position().y - (bottom_.visible() ? bottom_.size().h : 0)});
}

void allianceWarRallyView::act() {
    VeskDPlaySound();
    if (viewType_ == ATTACKER || viewType_ == HELPER)
        return recall_.ask([id = viewType_ == HELPER ? ownId_ : tableMainData_->id] { mapCtrl().reqBackQueueById(id); });
    if (viewType_ == DEFENDER) {
        std::vector<int64_t> ids;
        for (const March& march : defenders_) ids.push_back(march.id);
        return recall_.ask([ids] { mapCtrl().reqBackAllQueue(ids); });
    }
    if (worldMapDefine::isInAtlantis() && !atlantisWarUtil::checkCanJoinMass(target_, true)) return;
    rallyActions::reinforce(target_, [target = target_, rally = *tableMainData_] { rallyActions::guardBuilding(target, rally); });
}

void allianceWarRallyView::goThere() {
    VeskDPlaySound();
    showMarchPlace(leaderPos_, tableMainData_->mapId);
}
