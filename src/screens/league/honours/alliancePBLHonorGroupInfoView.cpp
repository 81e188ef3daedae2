#include "screens/league/honours/alliancePBLHonorGroupInfoView.h"

#include <algorithm>

#include "base/constants/allianceDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/alliance.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/honours/alliancePBLHonorMemberListView.h"
#include "screens/league/honours/honourDeclaration.h"
#include "screens/league/leagueEntry.h"
#include "state/alliance/memberMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/refit.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(alliancePBLHonorGroupInfoView)

using engine::part, engine::Text;
using gGloryRankTypeDef::ADVANCE_16_LEGION;

alliancePBLHonorGroupInfoView::alliancePBLHonorGroupInfoView() : honourScreen("alliancePBLHonorGroupInfoView", i18n("pyramid_title_14")) {
    child<Text>("Text_members").setText(i18n("pyramid_text_112"));
    words_.initData({i18n("pyramid_text_98"), i18n("pyramid_text_99"), i18n("pyramid_text_100")}, [this](const std::string& words) {
        honour::league().setLegionContentReq(season_, words, legion_.legionId);
        VeskDShowLoading(&node());
    });
    auto& emblem = child<engine::Button>("Button_emblem");
    emblem.setEnabled(false);
    emblem.setBright(true);
    auto& members = child<engine::Button>("Button_members");
    members.setTitle(i18n("pyramid_text_113"));
    onPress(members, [this] {
        const auto list = engine::create<alliancePBLHonorMemberListView>();
        list->initData(season_, legion_.legionId, legion_.kid);
        list->show();
    });
}

void alliancePBLHonorGroupInfoView::open(const engine::Value& record) {
    const int place = record.value("place", 1), season = record.value("season", honour::finishedSeasons());
    initData({}, place, season, ADVANCE_16_LEGION, place);
    VeskDAskForPage(node(), [season] { honour::league().newGloryRankReq(ADVANCE_16_LEGION, season); });
}

void alliancePBLHonorGroupInfoView::initData(const GloryLegion& data, int pinnacleRank, int season, int fromRankType, int index) {
    legion_ = data;
    place_ = pinnacleRank, season_ = season, rankType_ = fromRankType, index_ = index;
    showLegion();
}

void alliancePBLHonorGroupInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.err) honour::league().newGloryRankReq(rankType_, season_);
        else showLegion();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK>(this, [this](auto&) { rankingCame(); });
}

void alliancePBLHonorGroupInfoView::rankingCame() {
    const auto* ranking = honour::league().getPBLHistoryRank(rankType_, season_);
    if (!ranking || index_ < 1 || index_ > std::ssize(*ranking)) return;
    legion_ = (*ranking)[size_t(index_) - 1];
    showLegion();
    VeskDCloseLoading(&node());
}

/// The lower block keeps its proportions, the upper one takes what is left.
void alliancePBLHonorGroupInfoView::fitToScreen() {
    honourScreen::fitToScreen();
    constexpr float betweenPillars = 440, highScreen = 1125, titleBar = 75, bottomHeight = 650, topHeight = 400, largest = 1.5f;
    const float height = engine::screenSize().h;
    float bottomScale = 1, topScale = 0, topY = 0;
    if (height < highScreen) {
        constexpr float aboveBottom = 335, belowMiddle = 180;
        bottomScale = (height - aboveBottom) / bottomHeight;
        topScale = (height - bottomHeight * bottomScale - titleBar) / topHeight;
        topY = belowMiddle * topScale + bottomHeight * bottomScale;
    } else {
        const float left = height - bottomHeight - titleBar;
        topScale = std::min(left / topHeight, largest);
        topY = left / 2 + bottomHeight;
    }
    scaleToScreen(bottom_, bottomScale);
    words_.setFieldScale(1 / bottomScale);
    scaleToScreen(top_, topScale);
    top_.setPosition({top_.position().x, topY});
    auto& name = part<Text>(top_, "Text_name");
    name.setSize({betweenPillars * child("Image_hall").scale().x / topScale, name.size().h});
}

void alliancePBLHonorGroupInfoView::showLegion() {
    part(top_, "Text_rank").setVisible(place_ > 0);  // not all that stand in a ranking reached the bracket
    part<Text>(top_, "Text_rank").setText(i18n("pyramid_title_10", {{"num", place_}}));
    part<Text>(top_, "Text_name").setText(leagueEntry::nameOfLegion(legion_.abbr, legion_.legionName, legion_.kid));
    allianceDesRead::getFlagWithParticle(legion_.flag, part(top_, "Node_flag"));
    honour::showStillSeason(part(top_, "Node_season"), season_);
    words_.show(honour::league().checkContent(legion_, season_), checkRank());
    showFighters();
}

void alliancePBLHonorGroupInfoView::showFighters() {
    constexpr int places = 3;
    for (int rank = 1; rank <= places; ++rank) {
        engine::Node& holder = part(bottom_, "Node_member" + std::to_string(rank));
        const auto fighter = std::ranges::find(legion_.top3Member, rank, &GloryFighter::rank);
        holder.setVisible(fighter != legion_.top3Member.end());
        if (!holder.visible()) continue;
        auto& head = part(holder, "CCS_commonHead_head").attach<commonHead>();
        head.setHeadSprite(fighter->iconID, fighter->avatar);
        head.setPlayerID(fighter->uid);
        head.setTouchEnabled(true);
        showMedal(part<engine::Sprite>(holder, "Sprite_medal"), rank);
        part<Text>(holder, "Text_name").setText(fighter->nickName);
    }
}

/// The legion's own captain may write, and the leader of its alliance.
bool alliancePBLHonorGroupInfoView::checkRank() const {
    const auto own = honour::league().getOwnLegion();
    const auto member = VeskDGetCtrl<memberMgr>().getOwnMember();
    const bool isCaptain = own && own->captainID == chatFunctions::getSelfId() && own->legionId == legion_.legionId;
    const bool isLeader = member && member->rank == gAllianceRank::R5 && member->card.aid == legion_.aid;
    return (isCaptain || isLeader) && legion_.editNum <= 0;
}
