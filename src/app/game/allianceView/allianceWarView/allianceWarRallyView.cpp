/*
 * Shows one rally of an alliance war, from the attacking or the defending side, with its members
 * and the one button that fits the player's part in it. The opening record and the messages lead
 * to initData, which clears what it derived before, works out the sides and lets showAttack or
 * showDefence set roles, rows and troop counts; the button and the list are then drawn from these.
 * What the player has unfolded is kept apart from the rows, by key, so that it outlives a rebuild.
 * A timer keeps the remaining time current and closes the panel when a moving rally's time is up.
 */
#include "app/game/allianceView/allianceWarView/allianceWarRallyView.h"

#include "app/common/helpers/features.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/nodes/ornaments.h"
#include "app/common/text/colours.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/richText.h"
#include "app/constdef/armyDef.h"
#include "app/game/allianceView/allianceWarView/rallyActions.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/commonUIWidget/commonProgressBar.h"
#include "app/game/marchLists/allianceWarCard.h"
#include "app/game/marchLists/allianceWarCitySingle.h"
#include "app/game/marchLists/placeLink.h"
#include "app/game/marchLists/rallyRole.h"
#include "app/game/viewClass.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/city/cityCtrl.h"
#include "state/player/gametop.h"
#include "state/wars/atlantisBoosts.h"
#include "state/wars/atlantisWarUtil.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/mapUtil.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(allianceWarRallyView)

using engine::part;
using engine::Text;
using namespace gAWarRallyMemberType;
using namespace gAWarViewMemberType;
using namespace gMapMoveLineStatusType;

namespace {
constexpr float captionGap = 20, infoPitch = 40;

/// Where the value of a caption begins, in the order of reading.
float behind(const Text& caption, float more = captionGap) { return caption.position().x - VeskDFSign(caption.drawnSize().w + more); }

/// A line of the head: its caption, and behind it what it says.
template <class Value>
Value& say(engine::Node& line, std::string_view caption, const std::string& words, std::string_view value) {
    auto& title = part<Text>(line, caption);
    title.setText(words);
    auto& shown = part<Value>(line, value);
    shown.setPosition({behind(title), 0});
    return shown;
}
}  // namespace

allianceWarRallyView::allianceWarRallyView()
    : basePanel("allianceWarRallyView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_troops")) {
    isHideCurrentSceneView = true;
    bottom_.setVisible(false);
    military_.setVisible(false);
    auto& detail = part<Text>(military_, "Text_ButtonDetail");
    detail.setMarkup(i18n_html("common_text_034", {{"commonStr", i18n("fortress_name_01")}}, {.underline = true}));
    military_.onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("assembleFortressBuffView", {{"queueID", indexID_}});
    });
    dissolve_.onClick([this] { act(); });
    part<engine::Button>(head_, "Button_pos").onClick([this] { goThere(); });
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .id =
                         [this](int index) {
                             // A march is known to the list by its own id and a free place by its
                             // negated number. Place 4 gives -4, which wraps to a huge unsigned
                             // value and so stays apart from the march ids.
                             const Key& key = rows_[size_t(index)].first;
                             return uint64_t(key.march ? key.march : -key.place);
                         },
                     .measure =
                         [this](int index) {
                             // The height depends on whether the row is unfolded, so a change of
                             // details has to be followed by list_.changed or list_.refresh.
                             return engine::Size{640, allianceWarRallyMember::getSingleH(detailsOf(rows_[size_t(index)].first))};
                         },
                     .make = [](int) { return engine::Ref<engine::Node>(&engine::create<allianceWarRallyMember>()->node()); },
                     .fill = [this](engine::Node& cell, int index) { fillRow(cell, index); }});
}

void allianceWarRallyView::onEnterOther() {
    basePanel::onEnterOther();
    VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
}

void allianceWarRallyView::onMessageListener() {
    // A message without a queueRoot counts for whichever root is shown; one that names a root must
    // name this one.
    const auto isMine = [this](const auto& message) { return !message.queueRoot || message.queueRoot == queueRoot_; };
    const auto refresh = [this, isMine](const auto& message) {
        if (isMine(message) && message.indexID == indexID_) initData(indexID_);
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW>(this, [this, isMine](auto& message) {
        // The deleted rally may be the one shown, so checkLine looks it up first; if it is gone
        // the panel closes and no refresh follows.
        if (isMine(message) && message.indexID == indexID_ && checkLine()) initData(indexID_);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_REFRESH>(this, [this, isMine](auto& message) {
        if (isMine(message) && checkLine()) initData(indexID_);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW>(this, refresh);
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_DELETE_NEW>(this, refresh);
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW>(this, refresh);
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW>(this, refresh);
}

// Closes the panel itself when the rally is gone from its root, so a caller only has to stop on
// false.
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
    // A march handed in wins; otherwise the first queue of the stored rally is taken. With
    // neither, the march of the last refresh stays, so the panel closes below only if none was
    // ever set.
    if (const WarHall* line = queueRoot_->getWarHallData(indexID); rallyData) tableMainData_ = rallyData;
    else if (line && !line->queues.empty()) tableMainData_ = line->queues.front();
    if (!tableMainData_) return closePanel();

    const March& leader = *tableMainData_;
    widget<allianceWarCitySingle>("CCS_allianceWarCitySingle_jump").initData(leader.to, leader);
    // Cleared before the sides are shown, since showAttack and showDefence set only what applies
    // to them and add to rows_ and massNum_. tableSingle_ is left alone, so unfolded rows stay
    // unfolded.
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
    // If the player's team neither leads the rally nor defends against it, there are no rows and
    // viewType_ stays NONE, which hides the button. The colours come after the sides because they
    // depend on isSelfIn_.
    const bool isInvolved = isAttacker_ || sides.relation == DEFENDER;
    if (isInvolved) showColours(sides.relation);

    // The button goes before the list because it also sets the list's size. The time is shown at
    // once, without waiting for the timer, and last, since that call may close the panel.
    showBottomButton();
    list_.refresh();
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE{massNum_, maxMassNum_});
    openTimeUp();
}

void allianceWarRallyView::showColours(int relation) {
    for (const char* ground : {"Image_title_bg", "Image_headBg"}) part(head_, ground).setColour(colourOfRelation(relation));
    const engine::Colour colour = wordColourOfRelation(relation);
    state_.setColour(colour);
    part<Text>(head_, "Text_memberValue").setColour(isSelfIn_ ? colours::good : colour);
}

// The order matters: the roles are set before addMember, which copies them into the rows, and
// showInfo follows the rows because it counts them.
void allianceWarRallyView::showAttack() {
    const March& leader = *tableMainData_;
    const Uid player = gametop::getPlayerID();
    const std::vector<March> marches = queueRoot_->getMassQueuesAttackQueues(leader);
    state_.setText(i18n("common_text_292"));
    maxMassNum_ = leader.maxMassNum;
    isCaptain_ = leader.from.uid == player;
    ownTeam_ = isSelfIn_ = isCaptain_ || std::ranges::count(marches, player, &March::uid);
    // Once the rally is moving its captain has no role here, and so no button to call it back.
    if (isCaptain_ && leader.status != moveLineStatusTypeMoving) viewType_ = ATTACKER;
    military_.setVisible(isSelfIn_ && VeskDIsMilitaryFOpen());
    for (const March& march : marches) addMember(march);
    // The first march gets a row but is left out of the troop count: marches of 500, 200 and 300
    // make massNum_ 500.
    for (size_t i = 1; i < marches.size(); ++i) massNum_ += marches[i].totalNum;
    if (!queueRoot_->isWarQueueRoot()) addPlaces(int(marches.size()));
    showInfo(leader.from);
    showTerms();
}

// The player is DEFENDER when his own city is the goal, HELPER when one of his marches is among
// the defenders of another goal, and otherwise ALLY, who can send help.
void allianceWarRallyView::showDefence() {
    const March& leader = *tableMainData_;
    const Uid player = gametop::getPlayerID();
    const bool isHisCity = target_.objType == gMapObjTypeDef::mapObjTypePlayer && target_.uid == player;
    defenders_ = queueRoot_->getMassQueuesDefendQueues(leader);
    defenders_.erase(defenders_.begin());  // the goal's own entry
    state_.setText(i18n("common_text_041"));
    maxMassNum_ = leader.maxHelpNum;
    isCaptain_ = isHisCity;
    isSelfIn_ = target_.uid == player;
    viewType_ = isHisCity ? DEFENDER : ALLY;
    if (const auto own = std::ranges::find(defenders_, player, &March::uid); !isHisCity && own != defenders_.end()) {
        viewType_ = HELPER;
        isSelfIn_ = true;
        // Only a march already at work gives ownId_ a value. While it is 0 the HELPER's button
        // stays hidden, so a march still on its way cannot be called back with it.
        if (own->status == moveLineStatusTypeWorking) ownId_ = own->id;
    }
    const bool isCity = target_.objType == gMapObjTypeDef::mapObjTypePlayer;
    ownTeam_ = isCity && (isHisCity || std::ranges::count(defenders_, player, &March::uid));
    military_.setVisible(false);
    for (const March& march : defenders_) addMember(march), massNum_ += march.totalNum;
    showInfo(leader.to);
    // This has to follow showInfo, which makes both lines visible again on each call; their
    // contents are filled in only for the attacking side.
    for (const char* line : {"Node_mass", "Node_lv"}) part(head_, line).setVisible(false);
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
    // The stored march may still be moving after its row has reported the arrival. An equal end
    // time marks the same trip: with 1000 noted and 1000 in the march it counts as working, while
    // a new end time of 1060 leaves it moving.
    if (march.status == moveLineStatusTypeMoving && arrived == march.statusEndTime) data.queue.status = moveLineStatusTypeWorking;
    // Details taken while the march was moving are out of date once it has stopped, so they are
    // made again from the new row; a folded row has none to renew.
    const bool hasStopped = details && details->queue.status == moveLineStatusTypeMoving && data.queue.status != moveLineStatusTypeMoving;
    if (hasStopped) details = allianceWarRallyMember::Details::of(data);
}

/// The last one is still locked.
void allianceWarRallyView::addPlaces(int from) {
    const int totalMember = VeskDGetCtrl<allianceMgr>().getAllianceBattlePeopleCount();
    const bool isMoving = tableMainData_->status == moveLineStatusTypeMoving;
    // A place number equals its row index, as the marches fill the rows before it. With 3 marches
    // and a limit of 5, places 3 and 4 are open, or closed once the rally moves, and 5 is locked.
    // More marches than the limit add no places.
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

// Null means that the row is folded. The pointer leads into tableSingle_, so it must not be kept
// beyond the next change of that row's details.
const allianceWarRallyMember::Details* allianceWarRallyView::detailsOf(Key key) const {
    const auto known = tableSingle_.find(key);
    return known == tableSingle_.end() || !known->second.details ? nullptr : &*known->second.details;
}

void allianceWarRallyView::fillRow(engine::Node& cell, int index) {
    const auto& [key, data] = rows_[size_t(index)];
    auto& row = cell.attach<allianceWarRallyMember>();
    // The callbacks hold the key and not the index, because a refresh can move or drop the row
    // before they run; indexOf then finds it anew or gives -1.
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
    // With the end time noted, addMember can recognise this trip on the next refresh and does not
    // turn the row back to moving.
    row.arrived = data.queue.statusEndTime;
    if (row.details) row.details = allianceWarRallyMember::Details::of(data);
    list_.changed(index);
}

// --- The head

void allianceWarRallyView::showInfo(const MapEnd& mainParty) {
    leaderPos_ = {mainParty.x, mainParty.y};
    say<Text>(part(head_, "Node_name"), "Text_name", i18n("common_text_650", {{"name", ""}}), "Text_realName").setText(mainParty.name);
    auto& picture = say<engine::Image>(part(head_, "Node_member"), "Text_memeber", i18n("common_text_651"), "Image_member");
    auto& count = part<Text>(head_, "Text_memberValue");
    // Open, closed and locked places are left out, so only real marches are counted.
    count.setText(std::to_string(std::ranges::count(rows_, int(FULL), [](const auto& row) { return row.second.type; })));
    count.setPosition(picture.position() - engine::Vec2(VeskDFSign(picture.size().w + 6), 0));
    say<engine::Button>(part(head_, "Node_pos"), "Text_pos", i18n("common_text_1915", {{"title", i18n("common_text_2588")}}), "Button_pos");
    part<Text>(head_, "Text_place").setText(i18n("common_text_2155", {{"x", mainParty.x}, {"y", mainParty.y}}));

    const auto [x, y] = VeskDGetCtrl<cityCtrl>().getCurCityPos();
    const int64_t distance = std::llround(std::ceil(distanceBetween({x, y}, leaderPos_)));
    engine::Node& away = part(head_, "Node_distance");
    away.setVisible(mainParty.uid != gametop::getPlayerID());
    say<Text>(away, "Text_distance", i18n("common_text_4295"), "Text_realMiles").setText(i18n("common_text_489", {{"distance", distance}}));
    // The lines below move up when the distance is hidden, as it is if the main party is the
    // player himself. With the distance line at -200 they stand at -240 and -280, without it at
    // -200 and -240.
    float height = away.position().y - (away.visible() ? infoPitch : 0);
    for (const char* line : {"Node_mass", "Node_lv"}) {
        part(head_, line).setVisible(true);
        part(head_, line).setPosition({part(head_, line).position().x, height});
        height -= infoPitch;
    }
    showTroops();
}

void allianceWarRallyView::showTroops() {
    // Without a limit the count is its own maximum, so 1200 shows as 1200 of 1200; a limit of 1000
    // caps the same count to 1000 of 1000.
    const int64_t most = maxMassNum_ > 0 ? maxMassNum_ : massNum_;
    part<Text>(head_, "Text_troops")
        .setText(i18n("common_text_296", {{"cur", formatnumberthousands(std::min(massNum_, most))}, {"max", formatnumberthousands(most)}}));
}

/// Which classes and levels may join.
void allianceWarRallyView::showTerms() {
    const March& leader = *tableMainData_;
    int shown = 0;
    for (int armyClass = gArmyClass::charists; armyClass >= gArmyClass::infantry; --armyClass) {
        engine::Node& icon = part(head_, "icon_mass_army_0" + std::to_string(armyClass));
        icon.setVisible(!leader.forbidArmyClass.contains(armyClass));
        if (icon.visible()) icon.setPosition({VeskDFSign(infoPitch * float(shown++)), 0});
    }
    auto& caption = part<Text>(head_, "Text_title_mass");
    caption.setText(i18n("common_text_4524") + ":");
    // The node stands at the far end of the icons, which run back from it towards the caption.
    // With 4 classes it is 20 + 40 * 3.5 = 160 behind the caption and the icons lie 0, 40, 80 and
    // 120 nearer, so the nearest keeps the gap and half a pitch.
    part(head_, "Node_classes").setPosition({behind(caption, captionGap + infoPitch * (float(shown) - 0.5f)), 0});
    showLowestLevel();
}

void allianceWarRallyView::showLowestLevel() {
    const March& leader = *tableMainData_;
    double level = std::max(1., leader.armyMinLv);
    const char* key = "atlantiswar_text_0277";
    const int held = VeskDGetCtrl<atlantisWarCtrl>().getOccupyQueueArmyMinLv();
    // The controller's level replaces the rally's own only for this kind of goal and only when it
    // is higher; the wording changes with it.
    if (leader.to.objType == gMapObjTypeDef::mapTypeAtlantisWarBuilding && held > 1 && held > level)
        level = held, key = "atlantiswar_text_0301";
    const int whole = int(level);
    const std::string shown = level > whole ? i18n("Glory_text_26", {{"lv", whole}}) : std::to_string(whole);
    part<Text>(head_, "Text_lv")
        .setMarkup(i18n_html(key, {{"var", i18n("atlantiswar_text_0278", {{"lv", shown}}), {.colour = COLOR3::WHITE}}},
                             {.colour = engine::Colour::hex(0xd7c39b)}));
}

void allianceWarRallyView::openTimeUp() {
    // The timer can tick before a rally has been set.
    if (!tableMainData_) return;
    const bool isMoving = tableMainData_->status == moveLineStatusTypeMoving;
    const int64_t left = std::max<int64_t>(0, queueTimeUtil::getRemainTime(*tableMainData_)),
                  total = queueTimeUtil::getTotalTime(*tableMainData_);
    const char* key = isAttacker_ ? (isMoving ? "common_text_295" : "common_text_293") : (isMoving ? "common_text_915" : "common_text_914");
    part<Text>(head_, "Text_time").setText(i18n(key, {{"time", VeskDConvertSecondToString(double(left))}}));
    widget<commonProgressBar>("CCS_commonProgressBar_time").setProgressDate({double(total), double(total - left)});
    // Only a moving rally closes the panel at zero; in another state it stays open, showing no
    // time left, until a message changes it.
    if (left < 1 && isMoving) closePanel();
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
    // NONE has no entry, so the search runs to the end of the array and the buttons are hidden. A
    // HELPER also needs the ownId_ that act sends back.
    const auto look = std::ranges::find(looks, viewType_, &Look::role);
    bottom_.setVisible(look != std::end(looks) && (viewType_ != HELPER || ownId_));
    if (bottom_.visible()) dissolve_.setTitle(i18n(look->title)), dissolve_.setFrames(look->frame);
    fitToScreen();
}

/// The list reaches down to the buttons, or to the screen's edge.
void allianceWarRallyView::fitToScreen() {
    list_.setSize({list_.size().w, list_.position().y - (bottom_.visible() ? bottom_.size().h : 0)});
}

void allianceWarRallyView::act() {
    VeskDPlaySound();
    if (viewType_ == ATTACKER) return mapCtrl().reqBackQueueById(tableMainData_->id);
    if (viewType_ == HELPER) return mapCtrl().reqBackQueueById(ownId_);
    if (viewType_ == DEFENDER) {
        std::vector<int64_t> ids;
        for (const March& march : defenders_) ids.push_back(march.id);
        return mapCtrl().reqBackAllQueue(ids);
    }
    // ALLY is what remains here, as the roles handled above have returned and NONE shows no
    // button.
    if (worldMapDefine::isInAtlantis() && !atlantisWarUtil::checkCanJoinMass(target_, true)) return;
    // The goal and the rally are copied into the callback, because a refresh may replace both
    // members before it runs.
    rallyActions::reinforce(target_, [target = target_, rally = *tableMainData_] { rallyActions::guardBuilding(target, rally); });
}

void allianceWarRallyView::goThere() {
    VeskDPlaySound();
    showMarchPlace(leaderPos_, tableMainData_->mapId);
}
