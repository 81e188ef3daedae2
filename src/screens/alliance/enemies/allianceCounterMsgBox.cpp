/*
 * Offers two ways to call for help against one enemy: a single request to the whole alliance, or a
 * chat mail to friends picked one by one. Both read data_ at the moment of the press, so initData
 * has to run before the box is used. Sending is reported by messages, and one listener shows the
 * same tip for either way.
 */
#include "screens/alliance/enemies/allianceCounterMsgBox.h"

#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/alliance/enemies/counterEnemies.h"
#include "screens/player/commonFriendListView.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "state/chat/mailCtrl.h"
#include "state/player/gametop.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceCounterMsgBox)

allianceCounterMsgBox::allianceCounterMsgBox() : touchBaseView("allianceCounterMsgBox") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("CounterSystem_text_31"));
    child<engine::Text>("Text_des").setText(i18n("CounterSystem_text_32"));
    auto& friends = child<engine::Button>("Button_help");
    alliance_.setTitle(i18n("treasuremap_text_11"));
    friends.setTitle(i18n("CounterSystem_btn_09"));
    for (engine::Button* button : {&alliance_, &friends}) VeskDAutoSizeButtonText(*button);
    onPress(alliance_, [this] { askAlliance(); });
    onPress(friends, [this] { askFriends(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_HELP_SENT, MESSAGE_CHAT_SERVER_MAILS_SENT>(
        this, [](auto&) { VeskDShowMsgTip(i18n("common_text_2293")); });
}

// The record isn't read: opened this way, the box is about the example enemy.
void allianceCounterMsgBox::open(const engine::Value&) { initData(counterEnemies::example()); }

void allianceCounterMsgBox::askAlliance() {
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return VeskDShowMsgTip(i18n("notice_0066"));
    // Switched off before the request goes out, so that a second press can't send another. The
    // second function given to askOr is what switches it on again.
    setUsable(alliance_, false);
    askOr([this] { VeskDGetCtrl<allianceCounterSysCtrl>().getSendAllianceHelp(data_.uid); }, [this] { setUsable(alliance_, true); });
}

/// Picker and box stay, for further friends.
void allianceCounterMsgBox::askFriends() {
    // The text is finished once, before the picker opens. The name, x and y come from the enemy's
    // record, but k is the map id gametop gives.
    const std::string text = i18n("CounterSystem_text_04", {{"name", counterEnemies::nameOf(data_)},
                                                            {"k", std::to_string(gametop::getMapID())},
                                                            {"x", std::to_string(data_.coordinate.x)},
                                                            {"y", std::to_string(data_.coordinate.y)}});
    const auto picker = engine::create<commonFriendListView>();
    picker->selectBtn(i18n("CounterSystem_btn_10"));
    // Keeps its own copy of the text and nothing of this box, so it doesn't depend on how long the
    // box lives. Each uid picked gets a mail with itself as the one receiver.
    picker->setHand([text](Uid uid) { VeskDGetCtrl<mailCtrl>().sendMultipleChatMail({uid}, {.text = text}); });
    picker->updateData();
    picker->show();
}
