/*
 * Shows one manager's place and lets the admin pick a player for it. initData() keeps the slot,
 * because its number and the uids of the managers are needed later, when the picker opens. The
 * picked player goes to the controller as a request; the card itself is not changed here and waits
 * for the next initData().
 */
#include "screens/seasonalWar/team/atlantisManagerSingle.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/i18n.h"
#include "screens/seasonalWar/team/atlantisMemberSingle.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/dialogs/lordSelectView.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisManagerSingle)

bool mayChangeTeam() {
    const auto& season = VeskDGetCtrl<atlantisActivityCtrl>();
    const bool isAdmin = season.isManager(), fights = season.getActivityCurState() == ATLANTIS_WAR_STATE::BATTLE;
    // The right to change is looked at first: someone who is no admin gets that reason even during
    // the battle.
    if (!isAdmin || fights) VeskDShowMsgTip(i18n(isAdmin ? "atlantiswar_text_0025" : "atlantiswar_text_0245"));
    return isAdmin && !fights;
}

atlantisManagerSingle::atlantisManagerSingle(engine::Body body) : baseView(furnished(std::move(body), "atlantisManagerSingle")) {
    member_.setShowOnline(false);
    member_.setTap(atlantisMemberSingle::Tap::Profile);
    auto& change = child<engine::Button>("Button_change");
    change.setTitle(i18n("common_text_243"));
    onPress(change, [this] {
        if (mayChangeTeam()) chooseManager();
    });
}

void atlantisManagerSingle::initData(const ManagerSlot& slot) {
    slot_ = slot;
    member_.initData(slot.manager);
}

void atlantisManagerSingle::chooseManager() const {
    const auto picker = engine::create<lordSelectView>();
    picker->showAbbr(true);
    picker->setOwnSelect(false);  // he leads the team already
    picker->setTitleText(i18n("atlantiswar_text_0030"));
    picker->setLimitCasteLV(ATLANTIS_WAR_CASTLE_LEVEL);
    picker->setLimitTips("atlantiswar_text_0008");
    picker->setIsSortPower(true);
    picker->initData(gSearchStyle::LORD_KINGDOM, 1, i18n("common_text_1417"));
    picker->setSearchType(lordSearchType::PIGEON);
    picker->setCloseSelfType(true);
    picker->setShieldMap(slot_.shieldUidMap);
    // The number of the place is copied, so the handler does not depend on this card still being
    // there. It takes the first uid and needs at least one.
    picker->setHandle([index = slot_.index](const std::vector<Uid>& picked, int, lordSelectView&) {
        VeskDGetCtrl<atlantisActivityCtrl>().reqModifyManager(index, picked.front());
    });
    picker->show();
}
