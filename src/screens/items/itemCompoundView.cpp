/*
 * Merges materials into the item that they make, once or as often as possible, and points to
 * sources when too few are held. initData goes from one material to its result and on to
 * everything that result takes; from then on result_ is what the view shows and asks for. refresh
 * derives the possible number and the state of the buttons, and merge branches on that number.
 * Messages from the bag renew the view and start the effect.
 */
#include "screens/items/itemCompoundView.h"

#include "base/lists.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"
#include "screens/items/itemFacts.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/jumpDesRead.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "ui/itemUse.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItems.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(itemCompoundView)

itemCompoundView::itemCompoundView()
    : touchBaseView("itemCompoundView"),
      box_(widget<commonPopBox>("CCS_commonPopBox_bg")),
      picture_(widget<commonItems>("CCS_commonItems_item")),
      materials_(child<engine::ScrollView>("ScrollView_item")) {
    box_.setTitleName(i18n("common_text_1753"));
    child<engine::Text>("Text_title2").setText(i18n("common_text_1755"));
    auto &one = child<engine::Button>("Button_compound"), &all = child<engine::Button>("Button_all");
    one.setTitle(i18n("common_text_1352"));
    all.setTitle(i18n("common_text_1754"));
    one.onClick([this] { merge(false); });
    all.onClick([this] { merge(true); });
}

void itemCompoundView::open(const engine::Value& record) { initData(record.value("id", ItemId{706401})); }

void itemCompoundView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_MERGE_BACK>(this, [this](auto&) {
        playUseEffect(effect_, picture_.node());
        // The result may be the token by which a hero is known. The joining message needs both
        // such a hero and a record of him in heroCtrl; other results just get the effect.
        const auto* hero = findIn(heroltCtrl::heroes(), result_, &heroltCtrl::HeroInfo::token);
        if (hero && VeskDGetCtrl<heroCtrl>().getHeroInfoByID(hero->id))
            VeskDShowMsgTip(i18n("hero_text_joined", {{"name", i18n(heroltCtrl::getHeroName(hero->id))}}), itemDesRead::getIcon(result_));
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refresh(); });
}

void itemCompoundView::initData(ItemId material) {
    material_ = material;
    // This has to come first, since the row, the name and refresh all work from result_.
    result_ = backpackltCtrl::getItemIDByMaterial(material);
    materials_.show(backpackltCtrl::getMaterialOfMergeItem(result_));
    child<engine::Text>("Text_name").setText(itemDesRead::getName(result_));
    refresh();
}

void itemCompoundView::refresh() {
    possible_ = materials_.getMergeCount();
    picture_.initData({result_});
    // An empty reason means that nothing stands against using the result.
    const std::string whyNot = itemLogic::getUselessReason(result_);
    auto &one = child<engine::Button>("Button_compound"), &all = child<engine::Button>("Button_all");
    auto& text = child<engine::Text>("Text_des");
    text.setText(itemDesRead::getDes(result_));
    itemLogic::offer(one, text, whyNot, colours::cardMissing);
    setUsable(all, whyNot.empty());
    // This runs after offer and setUsable, which act on the same buttons, so that the dimming has
    // the last word. With no merge possible, a known source is enough to keep a press worthwhile.
    const bool leadsOn = possible_ > 0 || !jumpDesRead::getSources(result_).empty();  // to where he finds more
    if (!leadsOn)
        for (auto* button : {&one, &all}) button->setBright(false);
}

void itemCompoundView::merge(bool all) {
    VeskDPlaySound();
    // The counts may have changed since the last display, and the choice below depends on
    // possible_.
    refresh();
    auto& bag = VeskDGetCtrl<backpackCtrl>();
    if (possible_ > 0) {
        return merging_.ask([&, this] { all ? bag.mergeItemAsPossible(result_) : bag.mergeItem(result_); });
    }
    // Sources are looked up for the result, not for the material that is short. Without any, a
    // message with the result's icon is the whole answer.
    if (!jumpDesRead::getSources(result_).empty()) VeskDOpenPanel("commonSourceGuideView", {{"itemID", result_}});
    else VeskDShowMsgTip(i18n("notice_0184"), itemDesRead::getIcon(result_));
}
