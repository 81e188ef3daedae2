/*
 * Draws one rally as a card with two sides and handles the taps on it. showMarches() works out the
 * player's role from the first march, then fills the bottom and the top part, each either as a
 * player with members or as a building or other goal. The heads of both parts come from one pool,
 * which hideAllHead() must hand back before a new drawing. Button and "+" share onPlusClick(),
 * which picks the action from the role, so role_ has to match the rally shown. Messages about the
 * same rally lead to a new drawing when the throttle allows it.
 */
#include "screens/worldMap/warHall/allianceWarListRallySingle.h"

#include "base/constants/allianceDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/worldMap/marchLists/allianceWarCitySingle.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/marchLists/targetLook.h"
#include "screens/worldMap/warHall/rallyActions.h"
#include "state/alliance/allianceMgr.h"
#include "state/descriptions/msgNotice.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceWarListRallySingle)

using namespace gAWarViewMemberType;
using namespace gMapMoveLineStatusType;
using namespace gMapObjTypeDef;

namespace {
constexpr int mostHeads = 5;
constexpr float headPitch = 80, headSize = 70;

/// Its members stand in its row, as a player's do.
bool isFoughtOver(const MapEnd& end) { return end.objType == mapObjTypeAllianceBuild || end.objType == mapObjTypeBattlefieldSite; }
bool holdsPlayer(const std::vector<PlayerCard>& members) { return std::ranges::count(members, gametop::getPlayerID(), &PlayerCard::uid); }
}  // namespace

allianceWarListRallySingle::allianceWarListRallySingle(engine::Body body) : allianceWarCard(std::move(body)) {
    // Read before takeHead() can move this node, since all places in both rows are counted from
    // it.
    firstHeadX_ = child("Image_ownHead").position().x;
    // The two sets of nodes in the layout start the pool. They aren't bound to their side: either
    // can end up in the top or the bottom row, and takeHead() clones more when they run out.
    for (const std::string side : {"own", "other"})
        tableHead_.push_back(
            {&child("Image_" + side + "Bg"), &child("Image_" + side + "Frame"), &child<engine::Sprite>("Image_" + side + "Head")});
    hideAllHead();
    close_.setVisible(false);
    close_.onClick([this] { onPlusClick(); });
    engine::onTap(touchLayer_, [this](engine::Touch&) { tapped(); });
    engine::setTouch(touchLayer_, engine::Touch::Pass);
}

void allianceWarListRallySingle::resetData() {
    allianceWarCard::resetData();
    role_ = {};
}

void allianceWarListRallySingle::onMessageListener() {
    const auto updateView = [this](const auto& message) {
        // A message without a queue root counts for this card as long as the index fits. The
        // throttle is asked last, so news of other rallies doesn't reach it.
        const bool isMine = (!message.queueRoot || message.queueRoot == queueRoot_) && message.indexID == indexID_;
        if (isMine && shownMarch() && needRefresh()) initData(indexID_);
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_DELETE_NEW, MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW, MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW>(
        this, updateView);
}

std::string_view allianceWarListRallySingle::countdownKey(const March& rally) const {
    return rally.status == moveLineStatusTypeMoving ? "common_text_295" : "common_text_293";
}

void allianceWarListRallySingle::showMarches(const std::vector<March>& marches) {
    const March& rally = marches.front();
    role_ = rallyRoleOf(*queueRoot_, rally);
    // Allies may reinforce whatever the rally's status, while others get the "+" only as long as
    // the rally still gathers. showTop() and showKingdomWarBuild() may take it away again.
    showPlus_ = role_.showPlus && (role_.viewType == ALLY || rally.status == moveLineStatusTypeRally);
    hideAllHead();
    widget<allianceWarCitySingle>("CCS_allianceWarCitySingle_target").initData(rally.to, rally);

    const int relation = role_.sides.relation;
    // Both sides hold references into the rally and role_, so they serve for this one drawing and
    // mustn't be stored.
    const Side attackers{rally.from, role_.attackers, relation == HELPER ? HELPER : ATTACKER};
    const Side defenders{role_.sides.target, role_.defenders, DEFENDER};
    const bool defends = relation == DEFENDER;
    // Has to come before the two parts, because showKingdomWarBuild() may give the state its own
    // colour, which this would overwrite.
    state_.setColour(wordColourOfRelation(relation));
    showBottom(defends ? attackers : defenders);
    showTop(defends ? defenders : attackers);

    for (const char* ground : {"Image_title_bg", "Image_headBg"}) child(ground).setColour(colourOfRelation(relation));
    // The count turns to the good colour on the side where the player himself stands. The members
    // are swapped in the same way as the parts above.
    top_.count.setColour(holdsPlayer(defends ? role_.defenders : role_.attackers) ? colours::good : COLOR3::WHITE);
    bottom_.count.setColour(holdsPlayer(defends ? role_.attackers : role_.defenders) ? colours::good : COLOR3::WHITE);
    showBlackWarnning(queueRoot_->isBlock(rally));
    setFilterLook(defends && isFilter_);
}

// --- The two parts

void allianceWarListRallySingle::showTop(const Side& side) {
    top_.state.setFrame(iconOfMember(side.type));
    top_.name.setColour(side.type == DEFENDER ? engine::Colour{184, 219, 219} : colours::value);
    // For a defender the button sends helpers home, so it stays hidden while massNum is 0, even if
    // the role would show it.
    close_.setVisible(role_.showClose && (role_.viewType != DEFENDER || role_.massNum > 0));
    if (showKingdomWarBuild(top_, side)) return;
    const auto count = std::ssize(side.members);
    const int limit = VeskDGetCtrl<allianceMgr>().getAllianceBattlePeopleCount();
    top_.name.setText(formatPlayerName(side.lord.allianceAbb, side.lord.name));
    // An attacking side is counted against the alliance's limit, such as "3/10", while a defending
    // side shows the bare "3".
    top_.count.setText(std::to_string(count) + (role_.sides.relation == DEFENDER ? "" : "/" + std::to_string(limit)));
    // Whoever is already among the members can't join again, so his "+" goes.
    if (!role_.isShowHeroPlus || holdsPlayer(side.members)) showPlus_ = false;
    showHeads(top_, side.members, showPlus_, queueRoot_->isWarQueueRoot());
}

void allianceWarListRallySingle::showBottom(const Side& side) {
    bottom_.state.setFrame(iconOfMember(side.type));
    if (showKingdomWarBuild(bottom_, side)) return;
    bottom_.name.setText(formatPlayerName(side.lord.allianceAbb, side.lord.name));
    bottom_.count.setText(std::to_string(side.members.size()));
    showHeads(bottom_, side.members, false);
}

// Handles a side that is a place and not a player. An alliance building or battlefield site is
// treated so on either side, and other goals only as defender without a capture. If targetLookOf()
// finds no look for it, false sends the caller on to draw name, count and heads as for a player.
bool allianceWarListRallySingle::showKingdomWarBuild(const Part& part, const Side& side) {
    const bool hasMembers = isFoughtOver(side.lord), isGoal = side.type == DEFENDER && !role_.sides.hasCapture;
    const auto look = hasMembers || isGoal ? targetLookOf(side.lord, shownMarch()->mapId) : std::nullopt;
    if (!look) return false;
    part.name.setText(look->name);
    part.count.setText(std::to_string(look->isAlone ? 1 : side.members.size()));
    if (!look->head.empty()) setHeadImgByImgPath(part, look->head);
    if (side.lord.objType == mapTypeATBuilding) state_.setColour(colours::good);
    if (!hasMembers) return true;
    // Told by address, so callers must pass top_ itself and not a copy.
    const bool isTop = &part == &top_;
    if (isTop && holdsPlayer(side.members)) showPlus_ = false;
    showHeads(part, side.members, isTop && showPlus_);
    return true;
}

// --- Their heads

/// The "+" takes the last place, also where that stays empty.
void allianceWarListRallySingle::showHeads(const Part& part, const std::vector<PlayerCard>& members, bool withPlus, bool leavesPlusEmpty) {
    // The "+" counts as one place. Seven members with it make min(8, 5) = 5 places, four heads and
    // the "+" at place 4; two members make three places, with the "+" at place 2.
    const int places = std::min(int(members.size()) + withPlus, mostHeads);
    for (int place = 0; place < places - withPlus; ++place) {
        const PlayerCard& lord = members[size_t(place)];
        const HeadSlot& slot = takeHead(part, place);
        VeskDGetHeadFromManager(*slot.head, lord.iconID, lord.avatar);
        slot.head->setScale(headSize / 100);
        slot.bg->setVisible(true);
    }
    if (withPlus && !leavesPlusEmpty) setAddImg(part, places - 1);
}

// Hands out the next free set of nodes, placed and visible but for its background, which
// showHeads() turns on for players. The reference points into a vector that may grow at the next
// call, so use it before taking another.
allianceWarListRallySingle::HeadSlot& allianceWarListRallySingle::takeHead(const Part& part, int place) {
    // The whole pool is in use, so the first set is cloned. The copies stay in the pool for later
    // drawings.
    if (headsInUse_ == tableHead_.size()) {
        const HeadSlot& model = tableHead_.front();
        HeadSlot copy{model.bg->clone(), model.frame->clone(), static_cast<engine::Sprite*>(model.head->clone().get())};
        for (engine::Node* node : std::initializer_list<engine::Node*>{copy.bg.get(), copy.head.get(), copy.frame.get()})
            touchLayer_.add(engine::Ref<engine::Node>(node));
        tableHead_.push_back(std::move(copy));
    }
    HeadSlot& slot = tableHead_[headsInUse_++];
    // Place 2 stands 2 * 80 = 160 from the first head, towards the side that VeskDFSign() gives
    // for the layout's direction.
    const engine::Vec2 at{firstHeadX_ - VeskDFSign(headPitch * float(place)), part.headsAt};
    for (engine::Node* node : std::initializer_list<engine::Node*>{slot.bg.get(), slot.head.get(), slot.frame.get()}) node->setPosition(at);
    slot.head->setVisible(true);
    slot.frame->setVisible(true);
    return slot;
}

void allianceWarListRallySingle::setHeadImgByImgPath(const Part& part, const std::string& frame) {
    const HeadSlot& slot = takeHead(part, 0);
    slot.head->setFrame(frame);
    // The longer side is brought to 70, so a picture of 140 by 100 is scaled by 0.5 and fits the
    // place without being stretched.
    slot.head->setScale(headSize / std::max(slot.head->size().w, slot.head->size().h));
}

void allianceWarListRallySingle::setAddImg(const Part& part, int place) {
    const HeadSlot& slot = takeHead(part, place);
    slot.head->setFrame("frame_LegendaryKing_green_add");
    slot.head->setScale(headSize / slot.head->size().w);
    engine::onTap(*slot.head, [this](engine::Touch&) { onPlusClick(); });
}

// Returns all sets to the pool. Touch goes off too, because the set that was the "+" may next
// carry a member's head, which must not act as the "+".
void allianceWarListRallySingle::hideAllHead() {
    headsInUse_ = 0;
    for (const HeadSlot& slot : tableHead_) {
        for (engine::Node* node : std::initializer_list<engine::Node*>{slot.bg.get(), slot.head.get(), slot.frame.get()})
            node->setVisible(false);
        engine::setTouch(*slot.head, engine::Touch::Off);
    }
}

// --- What the player does with it

void allianceWarListRallySingle::tapped() {
    const auto& rally = shownMarch();
    if (!rally || !queueRoot_->isHasWarHallQueues(indexID_)) return;  // a card stays for a moment after its rally has gone
    VeskDPlaySound();
    const bool hasDetail = rally->to.objType == mapObjTypePlayer || rally->to.objType == mapObjTypeAllianceBuild;
    // For a defender whose goal is neither a player nor an alliance building the tap leads to the
    // place on the map, in all other cases to the rally's detail.
    if (role_.sides.relation == DEFENDER && !hasDetail) showMarchPlace({rally->to.x, rally->to.y}, rally->mapId);
    else rallyActions::openDetail(indexID_, *rally, *queueRoot_);
}

void allianceWarListRallySingle::onPlusClick() {
    if (!shownMarch()) return;
    VeskDPlaySound();
    // A copy, since the steps below may call back after the card has been given another rally. The
    // lambda for reinforcing likewise copies the target and takes maxCount now.
    const March rally = *shownMarch();
    const MapEnd& target = role_.sides.target;
    if (role_.viewType == ATTACKER) return dissolve();
    if (role_.viewType == DEFENDER) return sendHelpersHome();
    // An ally goes to the place under attack, so the goal is checked. One who joins goes to the
    // leader, so it is the rally's start.
    if (!rallyActions::mayFightAt(role_.viewType == ALLY ? rally.to : rally.from)) return;
    if (role_.viewType == ALLY)
        return rallyActions::reinforce(target, [=, room = role_.maxCount] { rallyActions::guardBuilding(target, rally, room); });
    if (role_.hasMyArmy) return VeskDShowMsgTip(i18n("common_text_652"));
    rallyActions::join(*this, rally, {.countsWastelandBosses = false});
}

// The answers mean the rally for which they were asked, whatever the card shows by then.

void allianceWarListRallySingle::dissolve() {
    const int64_t id = shownMarch()->id;
    const auto answered = [id](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) mapCtrl().reqBackQueueById(id);
    };
    rallyActions::endWithRally(VeskDShowMsgBox(i18n("common_text_3617"), i18n("common_text_204"), {}, answered), id);
}

void allianceWarListRallySingle::sendHelpersHome() {
    VeskDShowMsgBox(i18n("common_text_3620"), i18n("common_text_204"), {},
                    [rally = *shownMarch(), card = engine::WeakRef<allianceWarListRallySingle>(this)](int answer, commonPromptBox&) {
                        // The box may outlive the card, whose queue root is needed for the
                        // helpers. Without the card nothing is sent.
                        if (answer != MSGBOX_CALLBACK_YES || !card.get()) return;
                        std::vector<int64_t> helpers;
                        // Gathered at the answer and not at the question, so helpers who came or
                        // left while the box was open are counted rightly. Entries with id 0 are
                        // left out, as there is no march to call back by it.
                        for (const March& march : card.get()->queueRoot_->getMassQueuesDefendQueues(rally))
                            if (march.id) helpers.push_back(march.id);
                        mapCtrl().reqBackAllQueue(helpers);
                    })
        .onlyWhile([id = shownMarch()->id] { return mapCtrl().getMarch(id) != nullptr; }, msgNotice::getTipCode(marchErrors::rallyGone));
}
