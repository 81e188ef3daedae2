#include "screens/items/presents/presentMailView.h"

#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/items/presents/searchInKingdomView.h"
#include "screens/items/presents/waxLetterView.h"
#include "state/chat/mailCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(presentMailView)

presentMailView::presentMailView() : touchBaseView("presentMailView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("present_text_title"));
    child<engine::Button>("Button_to").onClick([] {
        VeskDPlaySound();
        const auto search = engine::create<searchInKingdomView>();
        search->setTitleText(i18n("present_text_to"));
        search->showAbbr(true);
        search->initData();
        search->show();
    });
    constexpr float first = 478, apart = 132;
    engine::Node& single = child("Node_place");
    for (int i = 0; i < presents::places; ++i) {
        const engine::Ref<engine::Node> place = i ? single.clone() : engine::Ref(&single);
        if (i) child("Node_places").add(place);
        place->name = "place_" + std::to_string(i + 1);
        place->setPosition({VeskDFPosX(first - apart * float(i), 560), single.position().y});
        engine::part<engine::Button>(*place, "Button_place").onClick([this, i] { chooseItem(i); });
        places_.push_back(place);
    }
    send_.onClick([this] { send(); });
    showTarget();
    showPlaces();
}

void presentMailView::open(const engine::Value&) {}

void presentMailView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAIL_UI_GIVE_PRESENT_PEOPLE_SELECTED>(this, [this](auto& chosen) {
        target_ = chosen;
        showTarget();
        showPlaces();
    });
    VeskDAddMessage<MESSAGE_MAIL_UI_GIVE_PRESENT_ITEM_SELECTED>(this, [this](auto& chosen) {
        if (chosen.index < 1 || chosen.index > presents::places) return;
        items_[size_t(chosen.index) - 1] = ItemStack{chosen.itemID, chosen.count};
        showPlaces();
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { showPlaces(); });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_MAILS_SENT>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        VeskDShowMsgTip(i18n("present_text_sent", {{"name", target_ ? target_->name : ""}}), itemDesRead::getIcon(presents::waxLetter));
        closePanel();
    });
}

/// What lies in the other places is no longer to be had.
void presentMailView::chooseItem(int place) {
    VeskDPlaySound();
    int64_t letters = 0;
    waxLetterView::Counts others;
    for (int i = 0; i < presents::places; ++i)
        if (const auto& item = items_[size_t(i)]; item && i != place) others[item->id] += item->count, letters += item->count;
    const auto picker = engine::create<waxLetterView>();
    picker->initData(place + 1, letters, others);
    picker->show();
}

void presentMailView::showTarget() {
    auto& head = widget<commonHead>("CCS_commonHead_head");
    head.node().setVisible(target_.has_value());
    if (target_) {
        head.setHeadSprite(target_->iconID);
        head.setPlayerID(target_->uid);
    }
    engine::Text& to = child<engine::Text>("Text_to");
    constexpr float besideHead = 418, alone = 510;
    to.setText(target_ ? formatPlayerName(target_->abbr, target_->name) : i18n("present_text_to"));
    to.setPosition({VeskDFPosX(target_ ? besideHead : alone, 560), to.position().y});
}

int64_t presentMailView::lettersNeeded() const {
    int64_t count = 0;
    for (const auto& item : items_) count += item ? item->count : 0;
    return count;
}

void presentMailView::showPlaces() {
    for (size_t i = 0; i < places_.size(); ++i) {
        auto& picture = engine::part(*places_[i], "CCS_commonItems_item").attach<commonItems>();
        picture.node().setVisible(items_[i].has_value());
        engine::part(*places_[i], "Image_add").setVisible(!items_[i]);
        if (items_[i]) picture.initData({items_[i]->id, items_[i]->count});
    }
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(presents::waxLetter);
    child<engine::Text>("Text_letters").setText(i18n("present_text_letters", {{"count", lettersNeeded()}, {"owned", owned}}));
    const bool isComplete = target_ && lettersNeeded() > 0;
    setUsable(send_, isComplete);
}

void presentMailView::send() {
    VeskDPlaySound();
    std::vector<ItemStack> chosen;
    for (const auto& item : items_)
        if (item) chosen.push_back(*item);
    VeskDShowLoading(&node());
    VeskDGetCtrl<mailCtrl>().sendPresents(target_->uid, chosen);
}
