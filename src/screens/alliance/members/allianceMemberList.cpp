#include "screens/alliance/members/allianceMemberList.h"

#include "base/records/worldmap.h"
#include "base/text/i18n.h"
#include "screens/alliance/members/memberSearchBar.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/rules/recruiting.h"
#include "state/player/gametop.h"
#include "state/wars/KWKingdomCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceMemberList)

namespace {
/// What lasts from one opening to the next, as long as the player is logged in.
struct MemberListMemory : Ctrl {
    allianceMemberList::Folds folds{{gAllianceRank::R5, true}};
    bool hasShownOwn = false;
    allianceMemberList::Param param;
};
MemberListMemory& memberListMemory() { return VeskDGetCtrl<MemberListMemory>(); }

constexpr int groupOrder[] = {gAllianceRank::R5, gAllianceRank::OFFICIAL, gAllianceRank::R4, gAllianceRank::R3,
                              gAllianceRank::R2, gAllianceRank::R1,       gAllianceRank::R0};

/// Who is on a war map sees only those who are there with him.
MemberLists onOwnMap(MemberLists lists) {
    const auto own = VeskDGetCtrl<memberMgr>().getOwnMember();
    if (!own || !own->mapId) return lists;
    for (auto& [rank, members] : lists) std::erase_if(members, [&](const AllianceMember& each) { return each.mapId != own->mapId; });
    return lists;
}
}  // namespace

allianceMemberList::allianceMemberList() : basePanel("allianceMemberList") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_180"));
    child<engine::Text>("Text_notice").setText(i18n("common_text_3208", {{"h", 1}}));
    searchBar_.search = [this] { return search(); };
    searchBar_.showAll = [this] { showAllMember(); };
    groups_.folded = [this](const MemberGroup& group) {
        if (isOwnAid()) memberListMemory().folds[*group.rank] = group.isLaunched;
    };

    onPress(child<engine::Button>("Top_Button_help"), [] {
        if (!allianceDesRead::isPlayerMigrated()) VeskDOpenPanel("allianceMemberRankInfoView");
    });
    auto& attributes = child<engine::Button>("Button_attribute");
    attributes.setBright(!worldMapDefine::isInWarForbid(true));
    onPress(attributes, [] {
        if (!worldMapDefine::isInWarForbid()) VeskDOpenPanel("allianceAttributeView");
    });
    onPress(child<engine::Button>("Button_attack"), [] { VeskDOpenPanel("allianceMemberBattlePointView"); });
}

void allianceMemberList::initData(std::optional<int64_t> aid, const Param& param) {
    aid_ = aid.value_or(VeskDGetCtrl<allianceMgr>().getOwnAid());
    MemberListMemory& memory = memberListMemory();
    if (param.inviteMoveCityPos) memory.param = param;
    showsApplicants_ = isOwnAid() && applicantsAwaiting(Realm::seen(), gametop::getPlayerID());
    if (showsApplicants_) memory.folds = {{gAllianceRank::R0, true}}, memory.hasShownOwn = true;
    fitToScreen();
    request([this] { VeskDGetCtrl<allianceQuery>().reqMemberList(aid_); });
}

void allianceMemberList::open(const engine::Value& record) {
    Param param;
    if (const engine::Value& pos = record["inviteMoveCityPos"]; !pos.isNothing())
        param.inviteMoveCityPos = Tile{pos.value("x", 0), pos.value("y", 0)};
    initData(record["aid"].whole(), param);
}

const allianceMemberList::Param& allianceMemberList::getParam() { return memberListMemory().param; }

void allianceMemberList::onMessageListener() {
    const auto changed = [this](auto& message) { updateData(message.reload); };
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS, MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, changed);
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMUSR_CHANGED, MESSAGE_ALLIANCE_OFFICIAL_FIRE_BACK>(this,
                                                                                                       [this](auto&) { updateData(); });
    const auto postAnswered = [this](auto&) {
        VeskDCloseLoading();
        updateData();
    };
    VeskDAddMessage<MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK, MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK>(this, postAnswered);
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS>(this, [this](auto&) { groups_.redraw(); });
}

void allianceMemberList::onExitPanel() {
    memberListMemory().param = {};
    if (showsApplicants_) memberListMemory().hasShownOwn = false;
}

/// A member's power changes without a message, and his profile has just shown the new one.
void allianceMemberList::onIntoPanel() { updateData(); }

void allianceMemberList::fitToScreen() {
    constexpr float underSearch = 170;
    bottom_.setVisible(isOwnAid());
    notice_.setVisible(isOwnAid() && VeskDGetCtrl<KWKingdomCtrl>().isProxyKing());
    const float top = getPanelOffsetHeight() - underSearch - (notice_.visible() ? notice_.size().h : 0);
    const engine::Size size{list_.size().w, top - (bottom_.visible() ? bottom_.size().h : 0)};
    list_.setPosition({list_.position().x, top});
    if (size != list_.size()) list_.setSize(size);
}

bool allianceMemberList::isOwnAid() const { return aid_ && aid_ == VeskDGetCtrl<allianceMgr>().getOwnAid(); }

void allianceMemberList::updateData(bool asksAgain) {
    const MemberLists before = std::exchange(shown_, onOwnMap(VeskDGetCtrl<allianceMgr>().getMemberList(aid_)));
    if (foldsBeforeSearch_) {  // what was searched for stays, also in the group to which somebody was promoted
        MemberLists found = matching();
        for (const auto& [rank, members] : found)
            if (!before.contains(rank)) memberListMemory().folds[rank] = true;
        if (!found.empty()) shown_ = std::move(found);
        else searchBar_.endSearch(), memberListMemory().folds = *std::exchange(foldsBeforeSearch_, {});
    }
    fitToScreen();
    initScroll();
    if (!isOwnAid()) return;
    if (!std::exchange(hasAskedForApplicants_, true)) request([this] { VeskDGetCtrl<allianceQuery>().reqApplyList(aid_); });
    if (asksAgain) request([this] { VeskDGetCtrl<allianceQuery>().reqMemberList(aid_); });
}

void allianceMemberList::initScroll() {
    MemberListMemory& memory = memberListMemory();
    if (isOwnAid() && !std::exchange(memory.hasShownOwn, true)) memory.folds = {{allianceDesRead::getOwnRank(), true}};
    std::vector<MemberGroup> groups;
    for (const int rank : groupOrder)
        if (const auto members = shown_.find(rank); members != shown_.end()) {
            MemberGroup& group = groups.emplace_back(MemberGroup::ofRank(rank, members->second, aid_));
            group.isLaunched = memory.folds[rank];
            if (foldsBeforeSearch_)
                std::erase_if(group.members, [](const AllianceMember& each) { return !each.card.uid; });  // vacant posts
        }
    groups_.show(std::move(groups));
}

/// Among those who are shown: a second search narrows the first.
MemberLists allianceMemberList::matching() const {
    MemberLists found;
    for (const auto& [rank, members] : shown_)
        for (const AllianceMember& member : members)
            if (searchBar_.matches(member.card.nickName)) found[rank].push_back(member);
    return found;
}

bool allianceMemberList::search() {
    Folds& folds = memberListMemory().folds;
    if (!foldsBeforeSearch_) foldsBeforeSearch_ = folds;
    MemberLists found = matching();
    if (found.empty()) return false;
    for (const auto& [rank, members] : found) folds[rank] = true;
    shown_ = std::move(found);
    initScroll();
    list_.showItem(0);
    return true;
}

void allianceMemberList::showAllMember() {
    if (!foldsBeforeSearch_) return;
    memberListMemory().folds = *std::exchange(foldsBeforeSearch_, {});
    updateData();
}

void allianceMemberList::request(engine::Fn<> ask) { VeskDAskForPage(node(), std::move(ask), shown_.empty()); }
