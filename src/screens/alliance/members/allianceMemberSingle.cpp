#include "screens/alliance/members/allianceMemberSingle.h"

#include "base/constants/legendDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "screens/alliance/members/allianceMemberSetting.h"
#include "screens/alliance/members/allianceOfficialAppointView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/alliance/rules/posts.h"
#include "state/descriptions/lordLocalData.h"
#include "state/descriptions/officeNames.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonCastleLvStarLv.h"

REGISTER_VIEW(allianceMemberSingle)

namespace {
/// What the badge says of a player who has got it already. Empty: no badge.
std::string statusBadgeOf(Uid uid, const allianceMemberSingle::Options& options) {
    using Card = allianceMemberSingle;
    const auto entry = options.limitListMap.find(uid);
    if (entry == options.limitListMap.end()) return {};
    const int64_t office = entry->second;
    switch (options.showStatusType) {
        case Card::gift_package:
            return i18n("legendaryking_text_09");
        case Card::legend_official:
            return legendKingRead::getOfficialName(gLegendBuffType::PLAYER, office);
        case Card::hegemon_official:
            return hegemonRead::getOfficialName(office);
        case Card::atlantis_official:
            return i18n(atlantisActivityRead::getOfficialName(office));
        case Card::nebula_official:
            return i18n(nebulaPrivilegelRead::getOfficialName(office));
        case Card::kingStar_official:
            return legendKingRead::getOfficialName(gLegendBuffType::PLAYER, office, worldMapDefine::KINGSTAR_KINGDOM_ID);
        default:
            return {};
    }
}

void appointToPost(int post) {
    if (!pyramidWarltCtrl::checkPwXianXiaSai() || worldMapDefine::isInWarForbid()) return;
    VeskDPlaySound();
    const auto screen = engine::create<allianceOfficialAppointView>();
    screen->initOfficial(post);
    screen->show();
}

void applyForPost(int post) {
    VeskDPlaySound();
    if (worldMapDefine::isInWarForbid() || !allianceDesRead::checkRank(leastRankForPosts, true)) return;
    VeskDGetCtrl<allianceMgr>().reqApplyAllianceOfficial(post);
    VeskDShowLoading();
}
}  // namespace

allianceMemberSingle::allianceMemberSingle(engine::Body body) : baseView(furnished(std::move(body), "allianceMemberSingle")) {
    status_.setInherit(false);
    onRowTap(touch_, [this] { btnClickCallBack(); });
    onPress(child<engine::Button>("Button_official"), [this] {
        if (const std::string help = allianceDesRead::getOfficialDes(member_.official); !help.empty()) VeskDShowHelpMsgTip(help);
    });
}

void allianceMemberSingle::initData(std::optional<int> rank, const AllianceMember& member, int64_t aid, const Options& otherData) {
    if (!aid) return initData(member.card, otherData);
    reset(member, aid);
    const bool isPost = rank == gAllianceRank::OFFICIAL;
    if (isPost) setGeneralOfficial();
    if (isPost && !member.card.uid) return setNoneOfficial();

    showPublic(member.rank);
    crown_.setVisible(!isPost && member.rank >= gAllianceRank::R2);
    if (crown_.visible()) crown_.setFrame(allianceDesRead::getCrown(member.rank));
    if (isOwnAlliance_) showOwnAlliance(otherData);
    showAbbr(isAbbr_);
}

void allianceMemberSingle::initData(const PlayerCard& player, const Options& otherData) {
    showNoAllianceMember(player, otherData);
    showAbbr(isAbbr_);
}

void allianceMemberSingle::initSearchData(const PlayerCard& player, const Options& otherData) {
    showNoAllianceMember(player, otherData);
    const bool isGuest = player.kid >= GAME_KINGDOM_ID_ASSIGN::LEGEND.START && player.sourceKid > 0;
    if (const int64_t kid = isGuest ? player.sourceKid : player.kid)
        lastTime_.setText(i18n("common_text_342", {{"kid", std::to_string(kid)}}));
}

void allianceMemberSingle::showAbbr(bool isShow) {
    isAbbr_ = isShow;
    const PlayerCard& player = member_.card;
    if (isAbbr_ && !player.allianceAbbr.empty()) name_.setText(formatPlayerName(player.allianceAbbr, player.nickName));
}

/// Nothing is left of the record before.
void allianceMemberSingle::reset(const AllianceMember& member, int64_t aid) {
    member_ = member;
    aid_ = aid;
    isOwnAlliance_ = aid && aid == VeskDGetCtrl<allianceMgr>().getOwnAid();
    for (engine::Node* part : std::initializer_list<engine::Node*>{&crown_, &online_, &lastTime_, &state_, &status_, &post_, &vacancy_})
        part->setVisible(false);
    have_.setVisible(true);
    portrait_.setGrey(false);
    touch_.setColour(COLOR3::WHITE);
    engine::setTouch(touch_, engine::Touch::Swallow);
    setAway(false);
    setLeaderEffect(member.rank == gAllianceRank::R5);
}

void allianceMemberSingle::showPublic(int flagRank) {
    const PlayerCard& player = member_.card;
    flag_.setFrame(allianceDesRead::getFlg(flagRank));
    portrait_.setFrame(lordLocalData::getBust(player.iconID));
    name_.setText(player.nickName);
    power_.setText(formatnumberthousands(player.totalFc));
    castle_.initData(player.cityLevel, player.starLv);
}

void allianceMemberSingle::showNoAllianceMember(const PlayerCard& player, const Options& otherData) {
    reset({.card = player}, 0);
    showPublic(gAllianceRank::R2);
    lastTime_.setVisible(true);
    lastTime_.setColour(colours::good);
    lastTime_.setText(allianceDesRead::getLanguageName(player.language));
    if (otherData.showKid) name_.setText(serviceFunctions::getKingdomFormatName(player.nickName, player.kid));
    if (const std::string badge = statusBadgeOf(player.uid, otherData); !badge.empty()) {
        status_.setVisible(true);
        statusText_.setText(badge);
        dark();
    }
}

void allianceMemberSingle::showOwnAlliance(const Options& otherData) {
    const AllianceMember own = VeskDGetCtrl<memberMgr>().getOwnMember().value_or(AllianceMember());
    if (own.rank > gAllianceRank::R0 && VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::VIEW_MEMBER_ONLINE_INFO))
        showPresence();

    const bool inOtherKingdom = member_.card.sourceKid > 0 && member_.card.sourceKid != own.card.sourceKid;
    const bool onOtherMap = otherData.showStatusType != present && !own.mapId && member_.mapId;
    const bool awaitsAnswer = member_.rank == gAllianceRank::R0;  // only his dialog can give it
    if (awaitsAnswer || (!inOtherKingdom && !onOtherMap)) return;
    portrait_.setGrey(true);
    state_.setVisible(true);
    state_.setText(i18n(inOtherKingdom ? "common_text_3385" : "remains_text_172"));
}

void allianceMemberSingle::showPresence() {
    const bool away = member_.online != 0;
    online_.setVisible(!away);
    lastTime_.setVisible(away);
    if (!away) return;
    setAway(true);
    lastTime_.setColour(colours::quiet);
    lastTime_.setText(VeskDConverSecondToDate(member_.online, {.appendPostfix = true}));
}

void allianceMemberSingle::setGeneralOfficial() {
    const std::string badge = allianceDesRead::getOfficialBg(member_.official);
    post_.setVisible(true);
    postBadge_.setVisible(!badge.empty());
    if (!badge.empty()) postBadge_.setFrame(badge);
    postName_.setText(allianceDesRead::getOfficialName(member_.official));
}

void allianceMemberSingle::setNoneOfficial() {
    have_.setVisible(false);
    vacancy_.setVisible(true);
    engine::setTouch(touch_, engine::Touch::Off);

    const auto& members = VeskDGetCtrl<memberMgr>();
    const int post = member_.official;
    const bool appoints = isOwnAlliance_ && VeskDGetCtrl<allianceMgr>().isLeader();
    const bool hasApplied = isOwnAlliance_ && !appoints && members.isApplyedOfficial(post);
    applied_.setVisible(hasApplied);
    apply_.setVisible(appoints || (isOwnAlliance_ && !hasApplied && !members.isOwnOfficial()));
    apply_.setBright(!worldMapDefine::isInWarForbid(true) && (appoints || allianceDesRead::checkRank(leastRankForPosts)));
    apply_.setTitle(i18n(appoints ? "common_text_687" : "common_text_182"));
    apply_.onClick([appoints, post] { appoints ? appointToPost(post) : applyForPost(post); });
}

void allianceMemberSingle::setLeaderEffect(bool shines) {
    constexpr std::string_view effectName = "LeaderEffect";
    engine::Node* effect = flag_.find(effectName, true);
    if (effect && !shines) effect->remove();
    if (effect || !shines) return;
    effect = &flag_.add(VeskDCreateEffectNode({{.plist = "et_alliance_leader_01.plist"}, {.plist = "et_alliance_leader_02.plist"}}), 2);
    effect->name = effectName;
    effect->setPosition({flag_.size().w / 2, flag_.size().h * 0.7f});
}

void allianceMemberSingle::setAway(bool away) {
    flag_.setGrey(away);
    power_.setColour(away ? COLOR3::GREE : colours::value);
    castle_.setTextLvColor(away ? COLOR3::GREE : colours::cream);
}

void allianceMemberSingle::dark() { touch_.setColour({123, 123, 123}); }

void allianceMemberSingle::btnClickCallBack() {
    if (handle_) return handle_(*this, PlayerCard(member_.card));  // a copy: the handler may fill this card anew
    if (!aid_) return;
    if (state_.visible()) return VeskDShowMsgTip(i18n("common_text_3400"));
    const auto dialog = engine::create<allianceMemberSetting>();
    dialog->initData(member_, isOwnAlliance_);
    dialog->show();
}
