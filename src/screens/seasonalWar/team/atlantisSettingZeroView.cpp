/*
 * Lists the players held back from the fight and lets a leader add another. Entering asks for the
 * list, and the answering message leads to rebuild(), which sorts it, fills the rows and works out
 * whom the picker must not offer. Additions and releases are only requests to the controller; the
 * rows change when a message comes back. leaders_ serves both as the right to add and as part of
 * the players not offered.
 */
#include "screens/seasonalWar/team/atlantisSettingZeroView.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "base/text/i18n.h"
#include "screens/seasonalWar/team/atlantisSettingZeroSingle.h"
#include "state/constantRead.h"
#include "state/player/gametop.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/dialogs/lordSelectView.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(atlantisSettingZeroView)

namespace {
atlantisActivityCtrl& teamOfHeldBack() { return VeskDGetCtrl<atlantisActivityCtrl>(); }

// The picker works with PlayerCard, so the fields it can use are copied over from the team's own
// records.
std::vector<PlayerCard> teamCards() {
    std::vector<PlayerCard> cards;
    for (const CampPlayer& player : VeskDGetCtrl<atlantisWarCtrl>().getCampPlayerList())
        cards.push_back({.uid = player.uid,
                         .nickName = player.nickName,
                         .iconID = player.headid,
                         .avatar = player.avatar,
                         .totalFc = player.totalFc,
                         .cityLevel = player.cityLevel});
    return cards;
}
}  // namespace

atlantisSettingZeroView::atlantisSettingZeroView() : basePanel("atlantisSettingZeroView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("atlantiswar_text_0346"));
    const int64_t places = constantRead::getConstValue("ATLANTISWAR_TEAM_MEMBER_R0", 50);
    child<engine::Text>("Text_des").setText(i18n("atlantiswar_text_0349", {{"num", places}}));
    onPress(child<engine::Button>("Button_add"), [this] { add(); });
    // Done here already, so that add() knows the leaders even before the first answer.
    noteLeaders();
}

void atlantisSettingZeroView::onEnterPanel() {
    VeskDAskForPage(node(), [] { teamOfHeldBack().reqGetLv0List(); });
}

void atlantisSettingZeroView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_LV0_REFRESH>(this, [this](auto& answer) {
        // Whoever is no longer an admin is sent out of the panel; with another result the list is
        // drawn from what the controller holds.
        if (answer.err == gErrDef::Err_ATLANTIS_WAR_NOT_ADMIN) return VeskDRemoveAllAfterPanelFromManager(this);
        rebuild();
    });
}

void atlantisSettingZeroView::noteLeaders() {
    const WarManagers info = teamOfHeldBack().getManagerInfo();
    // The admin counts as a leader beside the managers. A uid that is noted again changes nothing
    // in the set.
    leaders_.insert(info.adminInfo.uid);
    for (const auto& [index, manager] : info.managers) leaders_.insert(manager.uid);
}

void atlantisSettingZeroView::rebuild() {
    constexpr float foot = 44;
    noteLeaders();
    std::vector<CampPlayer> players = teamOfHeldBack().getLv0List();
    // The latest come first: times 80 and 50 sort as -80 and -50. Equal times go by uid, which
    // keeps the order the same from one rebuild to the next.
    std::ranges::sort(players, {}, [](const CampPlayer& player) { return std::pair(-player.time, player.uid); });
    // Starts again from the leaders each time, so a released player can be offered once more.
    notOffered_ = leaders_;
    for (const CampPlayer& player : players) notOffered_.insert(player.uid);
    // Two cards stand in a row and an odd one takes a row of its own: five players give three
    // rows, 3 * 260 + 44 = 824 high. Counted before the list is moved away below.
    const float rows = float((players.size() + 1) / 2);
    list_.updateScrollView<atlantisSettingZeroSingle>(atlantisSettingZeroSingle::size, std::move(players),
                                                      {.widthNum = 2, .customHeight = rows * atlantisSettingZeroSingle::size.h + foot});
}

void atlantisSettingZeroView::add() {
    // The right is tested at the press and not when the button is drawn; without it the player
    // gets a notice and the panel closes.
    if (!leaders_.contains(gametop::getPlayerID())) {
        VeskDShowMsgTip(i18n("notice_0205"));
        return VeskDRemoveAllAfterPanelFromManager(this);
    }
    // Players can be added only while the team is being set up, so the battle is excluded too.
    if (teamOfHeldBack().getActivityCurState() != ATLANTIS_WAR_STATE::SETTEAM) return VeskDShowMsgTip(i18n("atlantiswar_text_0020"));
    const auto picker = engine::create<lordSelectView>();
    // The team is read afresh for each picker, while notOffered_ dates from the last rebuild().
    // The handler captures nothing and so does not depend on this view.
    picker->setStyleAtlantisSettingZero(
        {.title = i18n("atlantiswar_text_0346"),
         .players = teamCards(),
         .shieldUidMap = notOffered_,
         .handle = [](const std::vector<Uid>& picked, int, lordSelectView&) { teamOfHeldBack().reqAddLv0User(picked.front()); }});
    picker->show();
}
