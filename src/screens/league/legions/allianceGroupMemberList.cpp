#include "screens/league/legions/allianceGroupMemberList.h"

#include <algorithm>

#include "base/constants/allianceDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/bounded.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/legions/allianceGroupCreateView.h"
#include "screens/league/legions/allianceGroupMemberSingle.h"
#include "screens/league/legions/legionTabs.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceGroupMemberList)

using engine::Text;

static constexpr Setting<engine::Value> AllianceGroup_memberList{"Game:AllianceGroup:memberList~table", engine::Scope::Player};

namespace {
constexpr int rankOrder[] = {gAllianceRank::R5, gAllianceRank::OFFICIAL, gAllianceRank::R4,
                             gAllianceRank::R3, gAllianceRank::R2,       gAllianceRank::R1};

/// Which ranks are unfolded: of the player, from one opening to the next. One that the setting lacks is folded.
bool isUnfolded(int rank) {
    const engine::Value saved = VeskDConfigGet(AllianceGroup_memberList).value_or(engine::Value());
    return saved.fields().empty() || saved.value(std::to_string(rank), false);
}
void setUnfolded(int changed, bool isOpen) {
    engine::Value folds;
    for (const int rank : rankOrder) folds.set(std::to_string(rank), rank == changed ? isOpen : isUnfolded(rank));
    VeskDConfigSet(AllianceGroup_memberList, folds);
}
}  // namespace

allianceGroupMemberList::allianceGroupMemberList()
    : basePanel("allianceGroupMemberList"),
      folding_(list_, {.headHeight = allianceGroupMemberListSingle::height,
                       .makeHead = [] { return makeCell<allianceGroupMemberListSingle>(); },
                       .makeRow = [] { return makeCell<allianceGroupMemberSingle>(); },
                       .fillHead =
                           [this](engine::Node& head, int place) {
                               const Section& section = sections_[size_t(place)];
                               const auto inLegion = std::ranges::count_if(
                                   section.members, [&](const AllianceMember& each) { return legion_.memberList.contains(each.card.uid); });
                               auto& view = head.attach<allianceGroupMemberListSingle>();
                               view.initData(section.rank, size_t(inLegion), section.members.size(), isUnfolded(section.rank));
                               view.setClickCallBack([this, rank = section.rank] {
                                   setUnfolded(rank, !isUnfolded(rank));
                                   layOut();
                               });
                           },
                       .fillRow =
                           [this](engine::Node& row, int place, int line) {
                               row.attach<allianceGroupMemberSingle>().initData(sections_[size_t(place)].members[size_t(line)], legions_,
                                                                                tab_);
                           }}) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("pyramid_btn_03"));
    child<Text>("Text_all").setText(i18n("pyramid_btn_08"));
    child<Text>("Text_heading").setText(i18n("pyramid_text_27"));
    child<Text>("Text_bottom").setText(i18n("pyramid_text_28"));
    all_.onChange([this](bool) {
        VeskDPlaySound();
        showMembers();
    });
    onPress(child<engine::Button>("Button_rename"), [this] {
        const auto box = engine::create<allianceGroupCreateView>();
        box->initChangeName(legion_.legionId);
        box->show();
    });
}

void allianceGroupMemberList::fitToScreen() {
    constexpr float around = 486;
    list_.setSize({640, engine::screenSize().h - around});
}

void allianceGroupMemberList::open(const engine::Value& record) {
    initData(int(record.value("legionIndex", 1)), record.value("showAll", true));
}

void allianceGroupMemberList::initData(int legionIndex, bool showAll) {
    all_.setChecked(showAll);
    tab_ = legionIndex;
    showTabs();
    VeskDAskForPage(
        node(), [] { VeskDGetCtrl<allianceQuery>().reqMemberList(VeskDGetCtrl<allianceMgr>().getOwnAid()); }, sections_.empty());
}

/// Their names may be new. The chosen one shows its legion.
void allianceGroupMemberList::showTabs() {
    const auto legions = VeskDGetCtrl<pyramidWarCtrl>().getLegionInfoList();
    showLegionTabs(tabs_, legions, engine::bounded(tab_, 1, int(legions.size())), [this](int place) {
        tab_ = place;
        showLegion();
    });
}

void allianceGroupMemberList::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(this, [this](auto&) { showTabs(); });
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS, MESSAGE_ALLIACNE_MEMBER_UPDATE>(
        this, [this](auto& news) { refreshMembers(news.reload); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK>(this, [this](auto& answer) {
        const auto place = answer.places.find(legion_.legionId);
        if (place == answer.places.end()) return;
        child<Text>("Text_rank")
            .setText(place->second > 0 ? i18n("pyramid_text_26", {{"num", place->second}})
                                       : i18n("pyramid_text_26", {{"num", i18n("herobattle_text_05")}}));
        VeskDCloseLoading();
    });
}

void allianceGroupMemberList::refreshMembers(bool asksAgain) {
    showMembers();
    VeskDCloseLoading();
    if (!asksAgain) return;
    VeskDGetCtrl<allianceQuery>().reqMemberList(VeskDGetCtrl<allianceMgr>().getOwnAid());
    VeskDShowLoading();
}

void allianceGroupMemberList::showLegion() {
    legions_ = VeskDGetCtrl<pyramidWarCtrl>().getLegionInfoList();
    if (legions_.empty()) return showMembers();
    tab_ = std::min(tab_, int(legions_.size()));
    legion_ = legions_[size_t(tab_) - 1];
    showHeader();
    showMembers();
    VeskDCloseLoading();
}

void allianceGroupMemberList::showHeader() {
    child("Button_rename").setVisible(VeskDGetCtrl<pyramidWarCtrl>().getGroupManagerRank(tab_) >= 1);
    child<Text>("Text_name").setText(legion_.legionName);
    const engine::SpanStyle count{.colour = legion_.memberList.empty() ? std::optional(colours::missing) : std::nullopt};
    child<Text>("Text_member")
        .setMarkup(i18n_html("common_text_3408", {{"cur", legion_.memberList.size(), count}, {"max", ALLIANCE_GROUP_MEMBER_MAX}}));
    child<Text>("Text_power").setText(i18n("pyramid_text_25", {{"num", legion_.battleFighting}}));
    allianceDesRead::getFlagWithParticle(legion_.flag, child("Node_flag"));
    child<Text>("Text_rank").setText("");
    VeskDGetCtrl<pyramidWarCtrl>().newQueryLegionlistRankDataReq({legion_.legionId});
}

void allianceGroupMemberList::showMembers() {
    sections_.clear();
    MemberLists lists = VeskDGetCtrl<allianceMgr>().getMemberList(VeskDGetCtrl<allianceMgr>().getOwnAid());
    for (const int rank : rankOrder) {
        std::vector<AllianceMember>& members = lists[rank];
        std::erase_if(members, [&](const AllianceMember& each) {
            return each.card.cityLevel < CASTLE_LV15_LIMITED || (!all_.checked() && !legion_.memberList.contains(each.card.uid));
        });
        std::ranges::stable_sort(members, std::greater{}, [](const AllianceMember& each) { return each.card.totalFc; });
        if (!members.empty() && !legions_.empty()) sections_.push_back({rank, std::move(members)});
    }
    layOut();
}

void allianceGroupMemberList::layOut() {
    std::vector<FoldingList::Section> shown;
    for (const Section& section : sections_)
        shown.push_back(
            {.open = isUnfolded(section.rank), .rows = int(section.members.size()), .rowHeight = allianceGroupMemberSingle::height});
    folding_.show(std::move(shown));
}
