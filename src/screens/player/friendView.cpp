/*
 * Shows friends on one tab and blocked players on the other, using the list of
 * commonFriendListView. Each change of tab goes through show, which sets the button's title and
 * loads the cards; contacts and choose then ask tabs_ which tab is meant.
 */
#include "base/records/chat.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/player/commonFriendListView.h"
#include "state/player/contactCtrl.h"
#include "ui/panels/openers.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/layoutTabs.h"

/// The player's friends, of all kingdoms, to whom he writes from here; on the other tab whom he has blocked in the chat.
class friendView : public commonFriendListView {
public:
    friendView() : commonFriendListView("friendView") {
        // The base constructor has already set its own title, which this one replaces.
        widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_friendView"));
    }
    void open(const engine::Value&) override { show(0); }

private:
    bool showsBlocked() const { return tabs_.chosen() == 1; }
    void show(int tab) {
        tabs_.choose(tab);
        // The title has to be set before updateData, because the rows take it while they are
        // filled.
        selectBtn(i18n(showsBlocked() ? "common_text_077" : "lord_text_mail"));
        updateData();
    }
    std::vector<PlayerCard> contacts() const override {
        // Unlike the base method, this doesn't sort out players of other kingdoms.
        return VeskDGetCtrl<contactCtrl>().getContactList(showsBlocked() ? gContactType::BLACKLIST : gContactType::FRIEND);
    }
    // The base method isn't called, so nobody is marked as sent to and the button can be used
    // again and again.
    void choose(const PlayerCard& contact) override {
        VeskDPlaySound();
        if (showsBlocked()) VeskDSendMessage(MESSAGE_CHAT_REQUEST_UNSHIELD_USER{contact.uid, contact.nickName});
        else VeskDCreateChatView(contact.uid, contact.nickName, contact.allianceAbbr);
    }

    LayoutTabs tabs_{
        node(), {{"Button_friends", "friend_name_01"}, {"Button_blocked", "friend_text_blocked"}}, [this](int tab) { show(tab); }};
};

REGISTER_VIEW(friendView)
