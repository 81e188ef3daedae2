#include "app/common/helpers/openers.h"
#include "app/common/helpers/sound.h"
#include "app/game/commonUIWidget/commonFramTitle.h"
#include "app/game/commonView/commonFriendListView.h"
#include "app/game/viewClass.h"
#include "app/records/player.h"
#include "app/text/i18n.h"
#include "state/player/contactCtrl.h"

/// The player's friends, of all kingdoms. He writes to them from here.
class friendView : public commonFriendListView {
public:
    friendView() {
        widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_friendView"));
        selectBtn(i18n("lord_text_mail"));
        VeskDAddMessage<MESSAGE_SERVER_FRIEND_UPDATE_TIP>(this, [this](auto&) { updateData(); });
    }
    void open(const engine::Value&) override { updateData(); }

private:
    bool isListed(const PlayerCard&) const override { return true; }
    void choose(const PlayerCard& contact) override {
        VeskDPlaySound();
        VeskDCreateChatView(contact.uid, contact.nickName, contact.allianceAbbr);
    }
};

REGISTER_VIEW(friendView)
