/*
 * Lets an officer choose a relation to another alliance, or explains the relations when no
 * alliance is given. initData picks one of these two forms; only the first makes the rows answer
 * taps. A choice is checked against rank and limits here, then sent by the controller under a
 * loading cover. The view stays until a change message tells whether it worked: success closes it,
 * failure leaves it open for another try.
 */
#include "screens/alliance/diplomacy/allianceRelationApplyView.h"

#include "base/constants/errDef.h"
#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/diplomacy/relationWords.h"
#include "screens/worldMap/mapColours.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceRelationApplyView)

namespace {
/// The key of the limit that forbids asking for that relation.
std::optional<std::string_view> relationLimitAgainst(int kind, int64_t aid) {
    const AllianceRelations relations = VeskDGetCtrl<allianceRelationCtrl>().getAR();
    // Relations other than ALLY are held only to the count of changes. The limits on allies and
    // invitations below don't concern them.
    if (kind != gAllianceRelationType::ALLY) {
        if (relations.getAlterCount() >= ALLIANCE_RELATION_TOTAL_ALTER_DAY_MAX) return "common_text_3091";
        return {};
    }
    // The first limit that is met decides the message: enough allies already, then too many
    // invitations sent, then one already sent to this very alliance.
    if (relations.getRelationNum(kind) >= ALLIANCE_RELATION_ALLY_MAX) return "common_text_3086";
    if (relations.getSendInviteNum() >= ALLIANCE_RELATION_ALLY_INVITE_SEND_MAX) return "common_text_3089";
    if (relations.getSendInvite(aid)) return "common_text_3113";
    return {};
}

void askForRelation(int kind, int64_t aid) {
    auto& relations = VeskDGetCtrl<allianceRelationCtrl>();
    // An alliance can't be made an ally at once: this sends an invitation, while the other two
    // relations are requested directly.
    if (kind == gAllianceRelationType::ALLY) relations.reqInviteAllyAlliance(aid);
    else if (kind == gAllianceRelationType::FRIENDLY) relations.reqAddFriendlyAlliance(aid);
    else relations.reqAddEnemyAlliance(aid);
}
}  // namespace

allianceRelationApplyView::allianceRelationApplyView() : touchBaseView("allianceRelationApplyView") {
    box_.showCard();
    // Only the look changes here. The button can still be pressed, so btnClickCallBack asks about
    // the ban again.
    apply_.setBright(!worldMapDefine::isInWarForbid(true));
    onPress(apply_, [this] { btnClickCallBack(); });
    for (const int kind : relationKinds) {
        engine::part<engine::Text>(rowOf(kind), "Text_relation").setText(relationName(kind));
        engine::part(rowOf(kind), "Image_color").setColour(worldMapDefine::getLeagueManorLineColor(false, kind));
        engine::setTouch(engine::part(rowOf(kind), "CheckBox_choice"), engine::Touch::Off);  // its whole row answers
    }
}

void allianceRelationApplyView::initData(const std::optional<Alliance>& other) {
    other_ = other;
    if (other_) showApply();
    else showHelp();
}

// A record without an aid leads to the explanation; one with an aid that can't be found is refused
// and not mistaken for it.
void allianceRelationApplyView::open(const engine::Value& record) {
    const auto aid = record["aid"].whole();
    const auto other = aid ? VeskDGetCtrl<allianceMgr>().getAlliance(*aid) : std::nullopt;
    if (aid && !other) return refuseRecord("no such alliance");
    initData(other);
}

void allianceRelationApplyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_RELATION_DATA_CHANGE>(this, [this](auto& change) { answered(change); });
}

void allianceRelationApplyView::showApply() {
    // Kept for as long as the view is open: it is checked at the start, and btnClickCallBack
    // compares the choice with it. It is empty when there is no relation yet.
    oldType_ = VeskDGetCtrl<allianceRelationCtrl>().getRelationTypeWith(other_->aid);
    box_.setTitleName(i18n("common_text_3103"));
    description_.setText(sentenceAbout(oldType_));
    for (const int kind : relationKinds) onRowTap(rowOf(kind), [this, kind] { setCheck(kind); });
    setCheck(oldType_);
}

/// The rows move down into the explanation's place, and the text above them takes the room.
void allianceRelationApplyView::showHelp() {
    const float room = notice_.size().h;
    box_.setTitleName(i18n("common_text_3102"));
    notice_.setVisible(false);
    description_.setSize({description_.size().w, description_.size().h + room});
    description_.setText(i18n("common_text_3080"));
    apply_.setTitle(i18n("common_text_204"));
    for (const int kind : relationKinds) {
        engine::Node& row = rowOf(kind);
        row.setPosition(row.position() - engine::Vec2(0, room));
        engine::part(row, "CheckBox_choice").setVisible(false);
    }
}

void allianceRelationApplyView::setCheck(std::optional<int> kind) {
    chosen_ = kind;
    // An empty choice equals no kind, so it clears all the boxes; otherwise just one is checked.
    for (const int each : relationKinds) engine::part<engine::CheckBox>(rowOf(each), "CheckBox_choice").setChecked(each == kind);
    notice_.setText(kind ? relationExplanation(*kind) : "");
    apply_.setTitle(i18n(kind == gAllianceRelationType::ALLY ? "common_text_182" : "common_text_204"));
}

// The order matters: without another alliance the button only closes the explanation, so other_ is
// known to be set for the limits and the request. An unchanged relation is turned away before rank
// and limits are looked at.
void allianceRelationApplyView::btnClickCallBack() {
    if (worldMapDefine::isInWarForbid()) return;
    if (!other_) return close();
    if (!chosen_) return;
    if (chosen_ == oldType_) return VeskDShowMsgTip(i18n("common_text_3105"));
    if (!allianceDesRead::checkRank(gAllianceRank::R4, true)) return;
    if (const auto limit = relationLimitAgainst(*chosen_, other_->aid)) return VeskDShowMsgTip(i18n(*limit));
    askForRelation(*chosen_, other_->aid);
    // Taken away again in answered, once a change message for this alliance or an error comes.
    VeskDShowLoading(&node());
}

// Reads other_, so it may be called only when an alliance is set. An empty kind gets a wording of
// its own.
std::string allianceRelationApplyView::sentenceAbout(std::optional<int> kind) const {
    return i18n("common_text_3082", {{"alliance", formatPlayerName(other_->abbr, other_->name)},
                                     {"relation", kind ? relationName(*kind) : i18n("common_text_3104")}});
}

void allianceRelationApplyView::answered(const MESSAGE_ALLIANCE_RELATION_DATA_CHANGE& change) {
    const bool succeeded = change.err == gErrDef::Err_None;
    // Success for some other alliance is not the answer to this request, so the loading cover
    // stays. An error is taken as the answer without comparing the aid.
    if (succeeded && other_ && change.aid != other_->aid) return;
    VeskDCloseLoading(&node());
    if (!succeeded) return;
    // Tells the new relation unless it is an alliance of allies or there is none; in those cases
    // the view closes without a word.
    if (other_ && change.curType && change.curType != gAllianceRelationType::ALLY) VeskDShowMsgTip(sentenceAbout(change.curType));
    closePanel();
}

// The layout names its rows by the number of the relation, so kind 2 is found as
// "Image_relation_2".
engine::Node& allianceRelationApplyView::rowOf(int kind) const { return engine::part(node(), "Image_relation_" + std::to_string(kind)); }
