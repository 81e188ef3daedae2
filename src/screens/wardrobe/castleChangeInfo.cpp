/*
 * Describes one look of the wheel: its name, source, durations, time left, buttons and attributes.
 * show takes a copy of the entry and redraws each part from it. A look may have several records in
 * entry_->data, one for each duration or offer; updateTimeTypeNode lists the usable ones and
 * settles chooseTimeType_, the place of the selected record. targetDressID remembers a tapped
 * duration from one show to the next. Buying opens a box, while using an item goes through a
 * question first.
 */
#include "screens/wardrobe/castleChangeInfo.h"

#include "base/constants/dressDef.h"
#include "base/lists.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/wardrobe/castleChangeAttrNode.h"
#include "screens/wardrobe/castleChangeBuyBox.h"
#include "screens/wardrobe/castleChangeSingle.h"
#include "screens/wardrobe/dressSources.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/commonScrollView.h"

namespace {
constexpr int clickOfDress = 39;  // in the sounds' group "uicontrol"

/// What lasts as long as its title says so instead of a time.
std::string wordsOfTitle(int64_t dress) {
    // The first match wins. An empty result tells openTimeUp to show the words for a permanent
    // look or the time left.
    if (dressltCtrl::isLegendaryKingDress(dress)) return i18n("legendaryking_text_30");
    if (dressltCtrl::isHegemonDress(dress)) return i18n("hegemon_title_19");
    if (dressltCtrl::isKingStarDress(dress)) return i18n("kingstarbattle_text_86");
    return dressltCtrl::isKingDress(dress) ? i18n("dress_text_150") : "";
}

void wearDress(int64_t dress) {
    auto& wardrobe = VeskDGetCtrl<dressCtrl>();
    // A classic look goes back on through restoreAchiDress, any other through selectDress.
    // activate relies on this choice both for a held look and for one that an item has just
    // brought.
    if (wardrobe.isClassic(dress)) wardrobe.restoreAchiDress(dress);
    else wardrobe.selectDress(dress);
}

/// Names the look that the item brings. One for ever takes the place of the days that are left of it.
std::string questionAbout(std::string_view question, ItemId item, int64_t dress) {
    const std::string words = i18n(question, {{"name", itemDesRead::getName(item)}});
    const int64_t left = VeskDGetCtrl<dressCtrl>().getRemainTimeOfDress(dress);
    // Both conditions are needed: with three days left, an item for ever adds the second line,
    // while an item for seven days leaves the plain question.
    const bool replaces = left > 0 && dressltCtrl::isForever(dress);
    return replaces ? words + "\n" + i18n("castle_skin_text_replaces", {{"time", durationInWords(left)}}) : words;
}

/// The answer is about that item, whatever is selected by then.
void askForItem(std::string_view question, const DressRecord& dress, engine::Fn<> act) {
    VeskDShowMsgBox(
        questionAbout(question, dress.itemID, dress.dressID), i18n("common_text_204"), "",
        [act = std::move(act)](int answer, auto&) {
            // Any other answer leaves everything as it was. The callers' actions carry copies of
            // the ids, not the record, which may be gone when the answer comes.
            if (answer != MSGBOX_CALLBACK_YES) return;
            VeskDPlaySound("uicontrol", clickOfDress);
            act();
        },
        {}, true);
}
}  // namespace

castleChangeInfo::castleChangeInfo(engine::Body screen)
    : baseView(std::move(screen)), attributes_(castleChangeAttrNode::listOn(child("Bottom_Size_ScrollView_Attr"))) {
    useButton_.setTitle(i18n("common_btn_05"));
    auto& lead = child<engine::Button>("Button_Source");
    lead.setTitle(i18n("common_text_477"));
    onPress(lead, [this] {
        if (entry_) dressSources::lead(castleSkinRead::getSourceBySubType(entry_->subType));
    });
    onPress(buyButton_.getBtnInstance(), [this] { buy(); });
    onPress(useButton_, [this] { useItem(); });
    activeButton_.onClick([this] { activate(); });
    // Only the pattern for the cells of the durations, which are visible copies of it.
    timeSingle_.setVisible(false);
    times_.list().setFlow(engine::VirtualList::Flow::Along);
    times_.setSingleCreate([this] { return shownCopy(timeSingle_); });
    attributes_.setScrollMoveFun([this] { showArrow(); });
}

void castleChangeInfo::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { updateOperateBtns(); });  // gold that was bought may suffice
}

// Null means that nothing is selected, so each step below has to cope with an empty entry_. The
// order counts: updateDropDown may clear targetDressID before updateTimeTypeNode looks for it, and
// the selection has to be settled before the buttons and the time are drawn.
void castleChangeInfo::show(const WheelEntry* entry) {
    entry_ = entry ? std::optional(*entry) : std::nullopt;
    name_.setText(entry_ ? castleSkinRead::getNameBySubType(entry_->subType) : "");
    updateDropDown();
    updateTimeTypeNode();
    updateOperateBtns();
    openTimeUp();
    refreshAttr();
}

// Reads entry_ without a check, as hasItems and held do, so callers first make sure that there is
// an entry.
bool castleChangeInfo::isForeverActive() const {
    return std::ranges::any_of(entry_->data, [](const DressRecord& each) { return each.forever && each.isOwn; });
}
/// Items for ever are of no more use to a look that is held so.
bool castleChangeInfo::hasItems() const {
    const bool isForever = isForeverActive();
    // Records without an item don't count. If the look is held for ever and has one item for seven
    // days and one for ever, only the first counts; with the second alone the answer is no.
    return std::ranges::any_of(
        entry_->data, [=](const DressRecord& each) { return each.itemID && !(isForever && dressltCtrl::isForever(each.dressID)); });
}
// The result points into entry_ and is good only until the next show replaces it.
const DressRecord* castleChangeInfo::held() const { return findIf(entry_->data, &DressRecord::isOwn); }

// --- Where it comes from, and how long it lasts

void castleChangeInfo::updateDropDown() {
    // Without an entry, in the bag, or when the first record is in the shop, no source is named.
    // front() needs an entry with at least one record.
    const bool isForSale = !entry_ || entry_->selType == WheelEntry::bag || entry_->data.front().inShop;
    const std::string words = isForSale ? "" : dressSources::wordsOf(castleSkinRead::getSourceBySubType(entry_->subType));
    // A look of the shop that isn't sold has no duration worth remembering, so an earlier tap is
    // forgotten.
    if (entry_ && !isForSale) targetDressID = 0;
    source_.setVisible(!words.empty());
    sourceText_.setText(words);
}

void castleChangeInfo::updateTimeTypeNode() {
    dropData_.clear();
    chooseTimeType_ = -1;
    // Several records may carry the same permanent dress, but it is listed once at most. The
    // insert runs before isOffered is looked at, so the first record decides for the later ones
    // too.
    std::set<int64_t> permanent;
    for (int place = 0; entry_ && place < int(entry_->data.size()); ++place) {
        const DressRecord& dress = entry_->data[size_t(place)];
        if (dressltCtrl::getDressLifeType(dress.dressID) == gDressLifeType::FOREVER) {
            // The shop lists a permanent look while it is sold, the bag while it isn't owned yet.
            const bool isOffered = entry_->selType == WheelEntry::shop ? dress.inShop : !dress.isOwn;
            if (permanent.insert(dress.dressID).second && isOffered) dropData_.push_back({i18n("common_text_1995"), place});
        } else if (dress.itemID) {
            const std::string time = VeskDConverSecondToDate(dressltCtrl::getDressLifetime(dress.dressID));
            const int64_t count = VeskDGetCtrl<backpackCtrl>().getItemCount(dress.itemID);
            dropData_.push_back({count ? time + ": " + i18n("common_text_063", {{"num", count}}) : time, place});
        }
    }
    times_.node().setVisible(!dropData_.empty());
    // chooseTimeType_ stays at -1 here: there is nothing to select.
    if (dropData_.empty()) {
        targetDressID = 0;
        return;
    }
    const auto isTarget = [this](const TimeType& type) { return entry_->data[size_t(type.tag)].dressID == targetDressID; };
    const auto canPay = [this](const TimeType& type) {
        const DressRecord& offer = entry_->data[size_t(type.tag)];
        return offer.inShop && VeskDEnoughGold(dressOffers::priceOf(offer), true);
    };
    // A remembered dress comes first, and the search from the back takes its last record.
    // Otherwise the first affordable offer is selected, or else the front one. With tags 0, 1 and
    // 2, nothing remembered and only 1 affordable, the result is 1; with none affordable it is 0.
    const auto target = std::ranges::find_if(dropData_.rbegin(), dropData_.rend(), isTarget);
    if (target == dropData_.rend()) targetDressID = 0;
    const auto first = std::ranges::find_if(dropData_, canPay);  // what he can't pay is no offer to begin with
    chooseTimeType_ = (target != dropData_.rend() ? *target : first != dropData_.end() ? *first : dropData_.front()).tag;
    updateTimeTypeList();
}

void castleChangeInfo::updateTimeTypeList() {
    times_.updateScrollView({160, 42}, dropData_,
                            [this](engine::Node& cell, const TimeType& type) { refreshChooseTimeSingle(cell, type); });
    // A tag is a place in entry_->data, not in the list, because records can be left out. With
    // tags 0, 2 and 5, a selected 5 stands at position 2 of the list.
    const auto chosen = std::ranges::find(dropData_, chooseTimeType_, &TimeType::tag);
    times_.list().showItem(int(chosen - dropData_.begin()), 0.5f, 0.2f);
}

void castleChangeInfo::refreshChooseTimeSingle(engine::Node& cell, const TimeType& type) {
    constexpr engine::Colour onGold{50, 30, 0};
    const bool isChosen = type.tag == chooseTimeType_;
    auto& button = engine::part<engine::Button>(cell, "Button_Choose");
    button.setFrames(isChosen ? "btn_zb_yxq01.png" : "btn_zb_yxq02.png");
    button.setTitle(type.title);
    button.title().setStyle({.size = 18, .colour = isChosen ? onGold : colours::quiet, .align = engine::Align::Centre, .bold = true});
    button.title().setFit(engine::Fit::Shrink, {136, 34});
    // Remembering the dress id lets the selection survive another show, where the places may
    // differ. The whole list is refreshed because the button selected before has to lose its
    // highlight as well.
    onPress(button, [this, tag = type.tag] {
        chooseTimeType_ = tag;
        targetDressID = entry_->data[size_t(tag)].dressID;
        updateOperateBtns();
        updateTimeTypeList();
    });
}

void castleChangeInfo::openTimeUp() {
    const bool isBag = entry_ && entry_->selType == WheelEntry::bag;
    const DressRecord* dress = isBag && held() ? held() : chosen();
    // A look of the shop gets -1 and thus the tip instead of a time. In the bag the time of the
    // held record counts, whichever duration is selected; the selected one steps in only when none
    // is held.
    const int64_t left = isBag ? VeskDGetCtrl<dressCtrl>().getRemainTimeOfDress(dress->dressID) : -1;
    timeInfo_.setVisible(left >= 0);
    tip_.setVisible(left < 0);
    if (left < 0) return;
    const std::string title = wordsOfTitle(dress->dressID);
    timeText_.setText(!title.empty() ? title : dress->forever ? i18n("common_text_1995") : VeskDConvertSecondToString(left));
    VeskDToCenter(timeInfo_, 6, VeskDFIsRA());
}

// --- Buttons

void castleChangeInfo::updateOperateBtns() {
    // Also runs when the player's data changes, possibly with nothing selected: then both groups
    // of buttons are hidden and the rest is skipped.
    const DressRecord* dress = chosen();
    const bool isBag = entry_ && entry_->selType == WheelEntry::bag;
    shop_.setVisible(dress && !isBag && dress->inShop);
    bag_.setVisible(isBag);
    if (isBag) return showBagButtons();
    if (!shop_.visible()) return;
    // An offer that is already there for ever loses its brightness and its price, but a press
    // still reaches buy, which tells where it is held.
    buyButton_.setBright(!dress->forever);
    if (dress->forever)
        return buyButton_.initData({.text = i18n(dressOffers::isInBag(*dress) ? "castle_skin_btn_bag" : "castle_skin_btn_03")},
                                   commonGoldBtn::normal);
    const int64_t price = dressOffers::priceOf(*dress);
    buyButton_.initData({.title = i18n("common_text_282"), .gold = price});
    buyButton_.checkEnoughGold(price);
}

void castleChangeInfo::showBagButtons() {
    const bool isWorn = entry_->isActive(), hasItem = hasItems();
    // With an item the two buttons stand at 160 and 480; without one the other button stands alone
    // halfway between them, at 320.
    const float use = VeskDFPosX(480), active = hasItem ? VeskDFPosX(160) : 320;
    useButton_.setVisible(hasItem);
    // Only the look of the button changes: a press still reaches useItem, which explains the
    // refusal.
    useButton_.setBright(!isForeverActive());
    useButton_.setPosition({use, useButton_.position().y});
    activeButton_.setPosition({active, activeButton_.position().y});
    setUsable(activeButton_, !isWorn);
    activeButton_.setTitle(i18n(isWorn ? "dress_text_229" : isHold() ? "common_text_1798" : "castle_skin_btn_01"));
}

void castleChangeInfo::buy() {
    const DressRecord* dress = chosen();
    if (!dress || !dress->inShop) return;
    if (dress->forever) return VeskDShowMsgTip(dressOffers::whereHeld(*dress));
    // Read once, so that the box asks for the same price that was just checked.
    const int64_t price = dressOffers::priceOf(*dress);
    if (!VeskDEnoughGold(price)) return;
    const auto box = engine::create<castleChangeBuyBox>();
    box->initData(questionAbout("castle_skin_text_03", dress->itemID, dress->dressID), price, dress->shopItemID);
    box->show();
}

void castleChangeInfo::useItem() {
    if (!entry_) return;
    // The order decides the words: a look held for ever with only permanent items left counts as
    // having none, while one with timed items left gets the second message.
    if (!hasItems()) return VeskDShowMsgTip(i18n("common_text_2512"));
    if (isForeverActive()) return VeskDShowMsgTip(i18n("dress_text_149"));
    askForItem("castle_skin_text_01", *chosen(), [item = chosen()->itemID] { VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1); });
}

/// A held look is worn at once; of another one an item is used first.
void castleChangeInfo::activate() {
    if (!entry_) return;
    const DressRecord* own = held();
    if (own && own->active) {
        VeskDPlaySound();
        return VeskDShowMsgTip(castleSkinRead::getNameBySubType(entry_->subType) + "  " + i18n("skin_text_05"));
    }
    VeskDPlaySound("uicontrol", clickOfDress);
    // Wearing what is held costs nothing, so no question is asked and no item is used, even if
    // there are some.
    if (own) return wearDress(own->dressID);
    if (!hasItems()) return;
    askForItem("castle_skin_text_02", *chosen(), [item = chosen()->itemID, dress = chosen()->dressID] {
        // The item goes first, because the look has to be there before it can be worn.
        VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1);
        wearDress(dress);
    });
}

// --- Attributes

void castleChangeInfo::refreshAttr() {
    const bool isBag = entry_ && entry_->selType == WheelEntry::bag;
    const int64_t subType = entry_ ? entry_->subType : 0;
    castleChangeAttrNode::Rows rows;
    // In the shop both sections get true. In the bag the first follows isHold() and the second
    // isActive(), so a look that is held but not worn gives true and false.
    castleChangeAttrNode::addSection(rows, "skin_title_02", castleSkinRead::getOwnAttrBySubType(subType), !isBag || isHold());
    castleChangeAttrNode::addSection(rows, "skin_title_01", castleSkinRead::getUseAttrBySubType(subType), !isBag || entry_->isActive());
    attributes_.refreshList<castleChangeAttrNode>(std::move(rows));
    attributes_.jumpToTop();
    // Follows the jump, as the arrow depends on the offset that the list has then.
    showArrow();
}

/// There is more below.
void castleChangeInfo::showArrow() {
    constexpr float nearEnd = 4;
    // The offset is negative while content remains below, and the margin keeps the arrow from
    // showing for a tiny rest: -30 shows it, -3 doesn't.
    arrow_.setVisible(attributes_.list().offset().y < -nearEnd);
}
