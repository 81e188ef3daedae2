/*
 * Draws the rows and section heads of the relations screen. A row keeps a copy of its data, and
 * the kind in it decides both the look of its button and the request that a press sends. A request
 * changes nothing in the row itself; new data has to come through initData. Taps on the rest of a
 * row or on a head go to a callback given by the owner.
 */
#include "screens/alliance/diplomacy/allianceRelationSingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/worldMap/mapColours.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceRelationSingle)
REGISTER_VIEW(allianceRelationListSingle)

allianceRelationSingle::allianceRelationSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceRelationSingle")) {
    onPress(button_, [this] { btnClickCallBack(); });
}

void allianceRelationSingle::initData(const RelationRow& row) {
    // Stored before the drawing, because showPublic, updateBtn and a later press all read the
    // copy.
    row_ = row;
    showPublic();
    updateBtn();
}

void allianceRelationSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }

void allianceRelationSingle::showPublic() {
    const Alliance& other = row_.aInfo;
    name_.setText(formatPlayerName(other.abbr, other.name));
    leader_.setText(i18n("common_text_170", {{"name", other.leaderName}}));
    members_.setText(std::to_string(other.memberCount) + "/" + std::to_string(other.limitCount));
    power_.setText(formatnumberthousands(other.totalBattle));
    language_.setText(allianceDesRead::getLanguageName(other.language));
    allianceDesRead::getFlagWithParticle(other.flag, flag_);
}

void allianceRelationSingle::updateBtn() {
    // Indexed by RelationRow::Kind, so the entries must keep the order Standing, Received, Sent.
    // An invitation received, kind 1, gets "common_text_140" and the doIt frame.
    constexpr struct {
        const char *title, *frame;
    } looks[] = {
        {"common_text_3081", buttonFrames::refuse}, {"common_text_140", buttonFrames::doIt}, {"common_text_184", buttonFrames::pay}};
    const bool isOfficer = allianceDesRead::checkRank(gAllianceRank::R4);
    button_.setTitle(i18n(looks[row_.kind].title));
    button_.setFrames(looks[row_.kind].frame);
    // Below R4 the button is disabled. For an officer under the war ban it is only dimmed and
    // still takes the press, which then ends at the check in btnClickCallBack.
    button_.setEnabled(isOfficer);
    button_.setBright(isOfficer && !worldMapDefine::isInWarForbid(true));
    waiting_.setVisible(row_.kind == RelationRow::Sent);
}

void allianceRelationSingle::btnClickCallBack() const {
    // Asked again at the press, since the ban or the rank may have changed after the row was
    // drawn.
    if (worldMapDefine::isInWarForbid() || !allianceDesRead::checkRank(gAllianceRank::R4, true)) return;
    auto& relations = VeskDGetCtrl<allianceRelationCtrl>();
    switch (row_.kind) {
        case RelationRow::Standing:
            return relations.reqDelRelation(row_.aInfo.aid);
        case RelationRow::Received:
            return relations.reqAcceptAllyAllianceInvite(row_.aInfo.aid);
        case RelationRow::Sent:
            return relations.reqCancelInviteAllyAlliance(row_.aInfo.aid);
    }
}

allianceRelationListSingle::allianceRelationListSingle(engine::Body body)
    : baseView(furnished(std::move(body), "allianceRelationListSingle")) {}

void allianceRelationListSingle::initData(std::optional<int> kind, std::string_view title, std::string_view count, bool isLaunched) {
    // Invitations belong to no relation and so have no map colour; they get a neutral one.
    colour_.setColour(kind ? worldMapDefine::getLeagueManorLineColor(false, *kind) : colours::cream);
    title_.setText(title);
    count_.setText(count);
    showFoldArrow(arrow_, isLaunched);
}

void allianceRelationListSingle::setClickCallBack(engine::Fn<> tapped) { onRowTap(touch_, std::move(tapped)); }
