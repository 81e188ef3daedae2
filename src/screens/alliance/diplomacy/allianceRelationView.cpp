/*
 * Shows the alliance's relations as folding sections, one for each relation kind and one for
 * invitations. Entering the panel sends the requests, and dataBack holds the drawing until all the
 * replies expected have come. initData then rebuilds sections_ from the controller, and
 * updateScrollView turns them into folds, whose heads and rows are filled from sections_ by index.
 * A tap on a head changes only open_ and draws again, without a new request.
 */
#include "screens/alliance/diplomacy/allianceRelationView.h"

#include "base/text/format.h"
#include "screens/alliance/diplomacy/relationWords.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceRelationView)

namespace {
// Marks the card requests of this screen. The rows and the listener must use the same tag, or the
// answer to a tap is not taken up here.
constexpr const char* relationAsker = "allianceRelationView";

std::vector<RelationRow> relationRowsOf(const AllianceRelations& relations, int kind) {
    std::vector<RelationRow> rows;
    for (const auto& [aid, relation] : relations.relationMap)
        if (relation.type == kind) rows.push_back({RelationRow::Standing, relation.aInfo});
    return rows;
}

/// Invitations that wait for an answer from here, then those that were sent; the newest first.
std::vector<RelationRow> invitationRowsOf(const AllianceRelations& relations) {
    std::vector<RelationRow> rows;
    for (const auto& [aid, invitation] : relations.inviteMap.recv) rows.push_back({RelationRow::Received, invitation.aInfo, invitation.t});
    for (const auto& [aid, invitation] : relations.inviteMap.send) rows.push_back({RelationRow::Sent, invitation.aInfo, invitation.t});
    // Sorted by kind, Received before Sent, then by falling time: received at 50 and 90 and sent
    // at 100 come out as 90, 50, 100. Equal keys keep the order they were added in.
    std::ranges::stable_sort(rows, {}, [](const RelationRow& row) { return std::pair(row.kind, -row.t); });
    return rows;
}
}  // namespace

allianceRelationView::allianceRelationView()
    : basePanel("allianceRelationView"),
      folding_(list_, {.headHeight = allianceRelationListSingle::height,
                       .makeHead = [] { return makeCell<allianceRelationListSingle>(); },
                       .makeRow = [] { return makeCell<allianceRelationSingle>(); },
                       .fillHead = [this](engine::Node& head, int place) { fillHead(head, place); },
                       .fillRow =
                           [this](engine::Node& cell, int place, int index) {
                               // Looked up at the time of filling, so sections_ must still match
                               // the folds last shown.
                               const RelationRow& row = sections_[size_t(place)].rows[size_t(index)];
                               auto& view = cell.attach<allianceRelationSingle>();
                               view.initData(row);
                               // Captures the aid by value, because the row it comes from is
                               // destroyed when initData rebuilds the sections.
                               view.setClickCallBack([this, aid = row.aInfo.aid] { askForAllianceCard(*this, aid, relationAsker); });
                           }}) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_3075"));
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setEmblem("alliance_manage_7");
    onPress(child<engine::Button>("Top_Button_help"), [] { VeskDOpenPanel("allianceRelationApplyView"); });
    onPress(ignoreAll_, [] {
        if (allianceDesRead::checkRank(gAllianceRank::R4, true)) VeskDGetCtrl<allianceRelationCtrl>().reqRejectAllyAllianceInvite();
    });
}

void allianceRelationView::onMessageListener() {
    // Each of these counts as one reply. The changes below count as none and only redraw, and even
    // that not before the first replies are complete.
    VeskDAddMessage<MESSAGE_ALLIANCE_RELATION_GET_SUCCESS, MESSAGE_ALLIANCE_RELATION_INVITES_GET_SUCCESS>(this,
                                                                                                          [this](auto&) { dataBack(1); });
    VeskDAddMessage<MESSAGE_ALLIANCE_RELATION_DATA_CHANGE, MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { dataBack(0); });
    openAllianceCardsAskedFor(*this, relationAsker);
}

void allianceRelationView::onEnterPanel() {
    // In the remains nothing is requested: the sections are drawn empty at once.
    if (worldMapDefine::isInRemains()) return initData({});
    VeskDAskForPage(node(), [this] {
        auto& relations = VeskDGetCtrl<allianceRelationCtrl>();
        const bool hasInvites = allianceDesRead::checkRank(gAllianceRank::R4);
        // Below R4 no invitations are requested, so their reply is counted beforehand: 1 and the
        // relations' reply make the 2 that dataBack waits for. The count is set before the
        // requests go out, so that no reply is lost.
        dataCount_ = hasInvites ? 0 : 1;
        relations.reqGetRelations();
        if (hasInvites) relations.reqGetRelationInvites();
    });
}

void allianceRelationView::fitToScreen() {
    constexpr float buttonBand = 80;
    // The list's height is taken from its y position, less a band of 80 at the bottom while the
    // button is shown there.
    const engine::Size size{list_.size().w, list_.position().y - (ignoreAll_.visible() ? buttonBand : 0)};
    if (size != list_.size()) list_.setSize(size);
}

void allianceRelationView::dataBack(int replies) {
    constexpr int bothLists = 2;
    dataCount_ += replies;
    if (dataCount_ < bothLists) return;
    initData(VeskDGetCtrl<allianceRelationCtrl>().getAR());
}

void allianceRelationView::initData(const AllianceRelations& relations) {
    // Worked out before the sections are cleared. A player who loses the rank while the screen is
    // open keeps the invitations section, so the places of the sections don't change under open_.
    const bool showsInvitations = allianceDesRead::checkRank(gAllianceRank::R4) || std::ssize(sections_) > invitations;
    sections_.clear();
    for (const int kind : relationKinds) {
        // Only allies have a maximum to show, as in "2/" followed by the limit; the other kinds
        // show the bare number.
        const std::string most = kind == gAllianceRelationType::ALLY ? "/" + std::to_string(ALLIANCE_RELATION_ALLY_MAX) : "";
        sections_.push_back(
            {relationName(kind), formatnumberthousands(relations.getRelationNum(kind)) + most, relationRowsOf(relations, kind)});
    }
    if (showsInvitations)
        sections_.push_back(
            {i18n("manage_text_invitations"),
             formatnumberthousands(relations.getSendInviteNum()) + "/" + formatnumberthousands(relations.getRecvInviteNum()),
             invitationRowsOf(relations)});
    updateScrollView();
}

void allianceRelationView::updateScrollView() {
    // The button belongs to the open invitations section. Its visibility is settled before
    // fitToScreen, which reads it to size the list. The size test also guards the access to that
    // section in the next line.
    ignoreAll_.setVisible(open_ == invitations && std::ssize(sections_) > invitations);
    if (ignoreAll_.visible()) setUsable(ignoreAll_, !sections_[invitations].rows.empty());
    fitToScreen();
    std::vector<FoldingList::Section> folds;
    for (const Section& section : sections_)
        folds.push_back(
            {.open = open_ == int(folds.size()), .rows = int(section.rows.size()), .rowHeight = allianceRelationSingle::height});
    folding_.show(std::move(folds));
}

void allianceRelationView::fillHead(engine::Node& head, int place) {
    const Section& section = sections_[size_t(place)];
    auto& view = head.attach<allianceRelationListSingle>();
    // Places below invitations follow relationKinds, the same order in which initData added the
    // sections.
    view.initData(place == invitations ? std::nullopt : std::optional(relationKinds[place]), section.title, section.count, open_ == place);
    view.setClickCallBack([this, place] {
        // A tap on the open head closes it; a tap on another moves the opening there. The list is
        // rebuilt before the head is brought into view, as its place depends on which section is
        // open.
        open_ = open_ == place ? std::nullopt : std::optional(place);
        updateScrollView();
        if (open_) folding_.keepHeadInView(place);
    });
}
