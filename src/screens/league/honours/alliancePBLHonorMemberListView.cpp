#include "screens/league/honours/alliancePBLHonorMemberListView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/league/honours/honourScreen.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(alliancePBLHonorMemberListView)

using engine::part, engine::Text;

alliancePBLHonorMemberListView::alliancePBLHonorMemberListView() : touchBaseView("alliancePBLHonorMemberListView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("pyramid_title_15"));
    child<Text>("Text_members").setText(i18n("pyramid_title_15"));
    child<Text>("Text_powerTitle").setText(i18n("common_text_090"));
    template_.setVisible(false);
}

void alliancePBLHonorMemberListView::open(const engine::Value& record) {
    const auto own = honour::league().getOwnLegion();
    initData(record.value("season", honour::finishedSeasons()), record.value("legion", own ? own->legionId : 0), record.value("kid", 0));
}

void alliancePBLHonorMemberListView::initData(int season, int64_t legionId, int64_t kid) {
    season_ = season;
    legion_ = legionId;
    if (showMembers()) return;
    VeskDAskForPage(node(), [=] { honour::league().queryGrloryLegionMemberSumReq(kid, legionId, season); });
}

void alliancePBLHonorMemberListView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_MEMBER_BACK>(this, [this](auto&) { showMembers(); });
}

bool alliancePBLHonorMemberListView::showMembers() {
    const auto* members = honour::league().getPBLHistoryGroupMemberSum(season_, legion_);
    if (!members) return false;
    auto& list = child("ScrollView_scroll").attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return shownCopy(template_); });
    list.updateScrollView({530, 70}, *members, [](engine::Node& row, const PlayerCard& member) {
        auto& head = part(row, "CCS_commonHead_head").attach<commonHead>();
        head.setHeadSprite(member.iconID, member.avatar);
        head.setPlayerID(member.uid);
        head.setSwallowTouches(false);
        part<Text>(row, "Text_name").setText(member.nickName);
        part<Text>(row, "Text_power").setText(formatnumberthousands(member.totalFc));
    });
    return true;
}
