#include "screens/alliance/activeness/allianceActiveRankSingle.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/ornaments.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(allianceActiveRankSingle)

using engine::Text;

void showActiveFlagOrHead(engine::Node& flag, engine::Node& head, const ActiveRank& entry, bool isAlliance) {
    flag.setVisible(isAlliance);
    head.setVisible(!isAlliance);
    flag.removeChildren();
    if (isAlliance) flag.add(VeskDGetAllianceFlagByFid(entry.flag.value_or(1)));
    else VeskDGetHeadFromManager(dynamic_cast<engine::Sprite&>(head), entry.iconID, entry.avatar);
}

allianceActiveRankSingle::allianceActiveRankSingle(engine::Body body) : baseView(std::move(body)) {
    engine::Node& area = child("Panel_touch");
    engine::onTap(area, [this](engine::Touch&) { tapped(); });
    engine::setTouch(area, engine::Touch::Pass);
}

/// All rows hear the answer; the first one opens the screen.
void allianceActiveRankSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_REQ_INFO_BACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.clientData.from != className() || !answer.alliance || VeskDSearchPanelFromManagerByName("allianceInfoView")) return;
        VeskDOpenPanel("allianceInfoView", {{"aid", answer.alliance->aid}});
    });
}

void allianceActiveRankSingle::initData(const ActiveRank& entry) {
    entry_ = entry;
    const bool isAlliance = entry.flag.has_value();
    const bool isOwn = isAlliance ? entry.aid == VeskDGetCtrl<allianceMgr>().getOwnAid() : entry.uid == chatFunctions::getSelfId();
    showActiveFlagOrHead(child("Node_flag"), child("Image_Head"), entry, isAlliance);
    child<Text>("Text_name")
        .setText(isAlliance ? formatPlayerName(entry.allianceAbbr, entry.allianceName) + "\n" +
                                  i18n("common_text_926", {{"name", entry.leaderName}})
                            : entry.nickName);
    child<Text>("Text_num").setText(formatnumberthousands(entry.point));
    showRankMark(child<engine::Sprite>("Sprite_index"), child<Text>("Text_index"), entry.rank);
    child<engine::Image>("Image_curBg").setFrame(rankPlate(entry.rank, isOwn));
}

void allianceActiveRankSingle::tapped() {
    if (!entry_.aid) return;
    VeskDPlaySound();
    askForAllianceCard(*this, entry_.aid, std::string(className()));
}
