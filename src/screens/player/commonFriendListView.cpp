/*
 * Lists contacts by strength and gives each a button that works once. updateData asks the virtual
 * contacts() for the cards, sorts them and refreshes the list, which calls fill for its rows. A
 * tap runs the virtual choose, which hands the uid to hand_ and keeps it in sent_ so that the
 * button stays off. friendView replaces both virtual methods and so uses the same list for other
 * cards and another action.
 */
#include "screens/player/commonFriendListView.h"

#include "base/records/chat.h"
#include "base/records/player.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/player/contactCtrl.h"
#include "state/player/gametop.h"
#include "state/realm/answers.h"
#include "ui/nodes/copies.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"

REGISTER_VIEW(commonFriendListView)

commonFriendListView::commonFriendListView(engine::Body body) : basePanel(std::move(body)), buttonTitle_(i18n("common_text_send")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("CounterSystem_text_33"));
    // The list keeps no cards itself: it reads contacts_ through these functions, so a change of
    // contacts_ needs a refresh to be seen.
    list_.setSource({.count = [this] { return int(contacts_.size()); },
                     .measure =
                         [](int) {
                             return engine::Size{640, 120};
                         },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill = [this](engine::Node& row, int index) { fill(row, contacts_[size_t(index)]); }});
}

/// From a row's portrait he may end the friendship, or block him.
void commonFriendListView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_FRIEND_UPDATE_TIP, MESSAGE_CHAT_SHIELD_USER, MESSAGE_CHAT_UNSHIELD_USER>(
        this, [this](auto&) { updateData(); });
}

void commonFriendListView::open(const engine::Value&) {
    updateData();
    if (!contacts_.empty()) return;
    contacts_ = {{.nickName = "سالم", .iconID = 2, .allianceAbbr = "ABC", .totalFc = 4812330},
                 {.nickName = "Lina", .iconID = 3, .totalFc = 1260400},
                 {.nickName = "نور", .iconID = 4, .allianceAbbr = "OAS", .totalFc = 905120}};
    list_.refresh();
}

std::vector<PlayerCard> commonFriendListView::contacts() const {
    std::vector<PlayerCard> friends = VeskDGetCtrl<contactCtrl>().getContactList();
    // sourceKid counts when it is set, otherwise kid. On map 12 a card with sourceKid 12 and kid
    // 30 stays, while one with sourceKid 0 and kid 30 is dropped.
    std::erase_if(friends, [](const PlayerCard& card) { return (card.sourceKid ? card.sourceKid : card.kid) != gametop::getMapID(); });
    return friends;
}

void commonFriendListView::updateData() {
    contacts_ = contacts();
    // Contacts of equal strength keep the order in which contacts() gave them.
    std::ranges::stable_sort(contacts_, std::greater{}, &PlayerCard::totalFc);
    list_.refresh(engine::ScrollView::Hold::Start);
}

void commonFriendListView::fill(engine::Node& row, const PlayerCard& contact) {
    auto& head = engine::part(row, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite(contact.iconID, contact.avatar);
    head.setPlayerID(contact.uid);
    engine::part<engine::Text>(row, "Text_name").setText(formatPlayerName(contact.allianceAbbr, contact.nickName));
    engine::part<engine::Text>(row, "Text_power").setText(i18n("common_text_128", {{"power", contact.totalFc}}));
    auto& button = engine::part<engine::Button>(row, "Button_send");
    // A row can be filled again for another contact, so title, state and handler are set every
    // time, whatever the row showed before.
    const bool open = !sent_.contains(contact.uid);
    button.setTitle(buttonTitle_);
    setUsable(button, open);
    button.onClick([this, contact] { choose(contact); });
}

void commonFriendListView::choose(const PlayerCard& contact) {
    // The contact may live in the button's own handler, which the refresh below replaces. The uid
    // is copied first because it is needed after that.
    const Uid uid = contact.uid;
    VeskDPlaySound();
    // Marked before the answer is known, so that a second tap can't send again meanwhile.
    sent_.insert(uid);
    list_.refresh();
    requestAndHear([this, uid] { hand_(uid); },
                   [view = engine::WeakRef<commonFriendListView>(this), uid](bool accepted) {
                       // A refusal frees the button for another try, unless the view is gone by
                       // then.
                       if (accepted || !view.get()) return;
                       view.get()->sent_.erase(uid);
                       view.get()->list_.refresh();
                   });
}
