/*
 * Shows the admin, the flag and the managers of the kingdom's war team. Entering the panel asks
 * for the manager info, and the answer comes back through the refresh message to show(), which
 * fills everything anew. The same message also brings answers on the war's state, and these can
 * close the panel. The buttons open further panels; the one for the flag asks mayChangeTeam()
 * first.
 */
#include "screens/seasonalWar/team/atlantisManagerView.h"

#include <set>

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/player/lordView.h"
#include "screens/seasonalWar/team/atlantisManagerSingle.h"
#include "state/descriptions/textParser.h"
#include "state/player/gametop.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(atlantisManagerView)

namespace {
atlantisActivityCtrl& teamOfManagers() { return VeskDGetCtrl<atlantisActivityCtrl>(); }

/// Places that are filled, then the free ones by their own numbers: to fill one replaces nobody.
std::vector<ManagerSlot> slotsOf(const WarManagers& info) {
    constexpr int slots = 6;
    std::set<Uid> managers;
    // All uids are gathered before the first slot is made, since every slot, filled or free,
    // carries the full set.
    for (const auto& [index, manager] : info.managers) managers.insert(manager.uid);
    std::vector<ManagerSlot> all;
    for (const auto& [index, manager] : info.managers) all.push_back({index, manager, managers});
    // With places 2 and 5 taken, those two come first and then 1, 3, 4 and 6. Each free slot keeps
    // its own number, which is the one sent when a manager is named.
    for (int index = 1; index <= slots; ++index)
        if (!info.managers.contains(index)) all.push_back({index, {}, managers});
    return all;
}
}  // namespace

atlantisManagerView::atlantisManagerView(engine::Body body) : basePanel(std::move(body)) {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("atlantiswar_text_0244"));
    title.setBtnHelpClickCallBack([] { VeskDOpenPanel("atlantisMemberRankInfoView"); });
    // Hidden until an answer tells whether this player leads the team.
    heldBack_.setVisible(false);
    onPress(child<engine::Button>("Button_setting"), [] { VeskDOpenPanel("atlantisSettingZeroView"); });
    onPress(child<engine::Button>("Button_question"),
            [] { VeskDShowHelpMsgTip(i18n("atlantiswar_text_0022"), {.title = i18n("atlantiswar_text_0021")}); });
    onPress(child<engine::Button>("Button_ChangeFlag"), [] {
        if (mayChangeTeam()) VeskDOpenPanel("atlantisChangeFlagView");
    });
}

void atlantisManagerView::onEnterPanel() {
    VeskDAskForPage(node(), [] { teamOfManagers().reqGetManagerInfo(); });
}

void atlantisManagerView::onMessageListener() {
    using namespace ATLANTIS_WAR_STATE;
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        const int state = teamOfManagers().getActivityCurState();
        // Null when the answer carries another kind of record, so the pointer is tested together
        // with the key.
        const auto* info = std::get_if<WarManagers>(&answer.rspdata);
        if (answer.key == SeasonAnswer::reqGetManagerInfoRsp && info) show(*info);
        // The panel belongs to the time of team setting and battle; in another state it is closed
        // along with the panels after it.
        if (answer.key == SeasonAnswer::reqStateDataRsp && state != SETTEAM && state != BATTLE) VeskDRemoveAllAfterPanelFromManager(this);
    });
}

void atlantisManagerView::fitToScreen() {
    constexpr float others = 455, ofHeldBack = 106;
    // The list gets what the fixed parts leave. With a panel height of 1200 that is 745, or 639
    // while the settings row is visible.
    list_.node().setSize({list_.node().size().w, getPanelOffsetHeight() - others - (heldBack_.visible() ? ofHeldBack : 0)});
}

void atlantisManagerView::show(const WarManagers& info) {
    const PlayerCard& admin = info.adminInfo;
    const int64_t kid = gametop::getKingdomID();
    kingdom_.setText(VeskDGetKingdomName(kid));
    allianceDesRead::getFlagWithParticle(info.flag, flag_);
    admin_.setText(textParser::formatPlayerName(admin.allianceAbbr, admin.nickName, kid));
    head_.setHeadSprite(admin.iconID, admin.avatar);
    // Uid and kingdom are copied, because the info belongs to the answer and the tap comes later.
    head_.setHandle([uid = admin.uid, kid] { lordView::ask(uid, kid); });

    const bool isManager = std::ranges::any_of(info.managers, [](const auto& slot) { return slot.second.uid == gametop::getPlayerID(); });
    heldBack_.setVisible(isManager || teamOfManagers().isManager());
    // Must follow setVisible(), since the height of the list depends on whether the row is shown.
    fitToScreen();
    list_.updateScrollView<atlantisManagerSingle>(atlantisManagerSingle::size, slotsOf(info), {.widthNum = 2});
}
