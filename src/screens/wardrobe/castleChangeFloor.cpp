/*
 * Runs a sideways row of dresses in which the one in the middle is the chosen one, and offers to
 * buy, use or wear it. castleListData_ has a record and a place for each dress, while cells exist
 * for those near the view and go back to tableSpare_ when they leave it. When scrolling settles,
 * curI_ is taken from the offset, the details are redrawn and handle_ tells the owner. The buttons
 * and the clock work on the dress at curI_, so it has to be set again whenever the list changes.
 */
#include "screens/wardrobe/castleChangeFloor.h"

#include "base/constants/mapDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/wardrobe/castleChangeSingle.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(castleChangeFloor)

using engine::Vec2;

namespace {
// Dresses stand 140 apart, so the zones of two neighbours, 70 to either side, meet halfway.
constexpr float pitch = 140, zone = pitch / 2, cellY = 88;
constexpr float snapTolerance = 5, snapSeconds = 0.2f;
// A step goes 20 too far on purpose: that is more than snapTolerance, so the row glides back into
// place afterwards.
constexpr float stepSeconds = 0.1f, stepBeyond = 20, stepPause = 0.3f;
constexpr float farScale = 0.7f;
constexpr uint8_t farGrey = 178;
// The three meanings of one button. showOwn keeps the current one in the caption's tag, and use
// reads it from there.
enum Use { useItem = 1, restore = 2, wear = 3 };

/// The row goes on in the direction in which one reads.
float onwards() { return VeskDFIsRA() ? -1 : 1; }
}  // namespace

castleChangeFloor::castleChangeFloor(engine::Body body) : baseView(std::move(body)) {
    carousel_.setAxis(engine::ScrollView::Axis::Horizontal);
    carousel_.setInertia(0.1f);
    carousel_.onMoved([this] { scrolled(); });
    carousel_.onEnded([this] { scrollEnded(); });
    // Just noted here; bounceSingle uses it up once the scrolling has ended.
    carousel_.onBounced([this](engine::ScrollView::Edge) { isBounceEnd_ = true; });
    engine::onTap(carousel_, [this](engine::Touch& touch) { tapped(touch.start); });
    buy_.setTitle(i18n("common_text_282"));
    buyAndWear_.setTitle(i18n("skin_btn_wearNow"));
    onPress(buy_, [this] { buy(false); });
    onPress(buyAndWear_, [this] { buy(true); });
    onPress(collect_, [this] { toggleCart(); });
    onPress(itemUse_, [this] { use(); });
    // While this is hidden updateInfo still fills the parts, but doesn't announce the dress.
    info_.setVisible(false);
}

void castleChangeFloor::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_SCROLL_CHANGE>(this, [this](auto& turn) {
        if (turn.floorUnLock) carousel_.setScrollable(true);
    });
    dressOffers::onCartAnswer(*this, [this] { showTrueCart(); });
}

void castleChangeFloor::showTrueCart() {
    for (Entry& entry : castleListData_)
        if (entry.data.gold) entry.data.inCart = dressOffers::isInCart(entry.data);
    updateInfo();
}

void castleChangeFloor::onEnterOther() {
    VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
}

// Null for an empty list, which callers have to expect.
const DressRecord* castleChangeFloor::current() const {
    return curI_ < int(castleListData_.size()) ? &castleListData_[size_t(curI_)].data : nullptr;
}

// --- Filling

void castleChangeFloor::initData(std::vector<DressRecord> data, int first) {
    // `first` counts from 0 and holds unless one of the dresses is worn. Records are appended, so
    // a list that was filled before has to go through recycleAll first.
    curI_ = first;
    for (DressRecord& record : data) {
        // The size before the push is the place this record is about to get.
        if (VeskDGetCtrl<dressCtrl>().isCurrentSetting(record.dressID)) curI_ = int(castleListData_.size());
        castleListData_.push_back({std::move(record), {}, 0});
    }
    updateSize(false);
    updateInfo();
}

void castleChangeFloor::updateData(std::vector<DressRecord> data) {
    // The chosen dress is found again by its id, as its place may shift: when two dresses before
    // it are gone, place 2 becomes 0.
    const int64_t dress = current() ? current()->dressID : 0;
    const bool isSameCount = data.size() == castleListData_.size();
    std::optional<int> place;
    for (size_t i = 0; i < data.size(); ++i)
        if (data[i].dressID == dress) place = int(i);
    // Cells past the new end have to be put away before resize drops their entries, or they would
    // stay visible in the row with nothing to move them.
    for (size_t i = data.size(); i < castleListData_.size(); ++i) spare(castleListData_[i]);
    castleListData_.resize(data.size());
    for (size_t i = 0; i < data.size(); ++i) {
        castleListData_[i].data = std::move(data[i]);
        // An entry without a cell gets its data shown later, when updateSingles gives it one.
        if (castleListData_[i].point) castleListData_[i].point->initData(castleListData_[i].data);
    }
    curI_ = place.value_or(0);
    updateSize(isSameCount);
    updateInfo();
    // The owner is told just when the chosen dress has gone and another stands there, not when the
    // list has become empty.
    if (dress && !place && current()) handle_(*this);  // another has come in its place
}

// The cells stay in tableSpare_, hidden, and serve the next list.
void castleChangeFloor::recycleAll() {
    for (Entry& entry : castleListData_) spare(entry);
    castleListData_.clear();
    curI_ = 0;
    updateInfo();
}

// Leaves the entry without a cell, so a second call for it does nothing. The cell remains in the
// row's content and is merely hidden.
void castleChangeFloor::spare(Entry& entry) {
    if (!entry.point) return;
    entry.point->node().setVisible(false);
    tableSpare_.push_back(std::exchange(entry.point, nullptr));
}

// --- The row

void castleChangeFloor::updateSize(bool notBigChange) {
    const engine::Size view = carousel_.size();
    const int count = int(castleListData_.size());
    if (!count) return updateSingles();
    // Half a view is left free at both ends so that the first and the last dress can reach the
    // middle. For 5 dresses in a view of 600 the length is 560 and the content 1160 wide; places
    // run from 300 to 860, or from 860 down to 300 where reading goes from right to left.
    const float length = float(count - 1) * pitch, first = view.w / 2 + (VeskDFIsRA() ? length : 0);
    for (int i = 0; i < count; ++i) castleListData_[size_t(i)].posX = first + onwards() * float(i) * pitch;
    if (!notBigChange) carousel_.setContentSize({length + view.w, view.h});
    selectedCellIndex(curI_, 0);
    updateSingles();
}

void castleChangeFloor::updateSingles() {
    // Cells are kept for half a view beyond either side. With a view of 600 scrolled by 400, that
    // is from 100 to 1300.
    const float view = carousel_.size().w, left = -carousel_.offset().x;
    const float from = std::max(0.f, left - view / 2), to = left + 1.5f * view;
    // Leaving cells are collected in a pass of their own, so that the pass below can reuse them at
    // once instead of creating more.
    for (Entry& entry : castleListData_)
        if (entry.posX < from || entry.posX > to) spare(entry);
    for (Entry& entry : castleListData_) {
        if (entry.posX < from || entry.posX > to) continue;
        if (!entry.point) {
            if (tableSpare_.empty()) {
                entry.point = engine::create<castleChangeSingle>();
                entry.point->node().setAnchor({0.5f, 0.5f});
                carousel_.content().add(entry.point);
            } else {
                entry.point = tableSpare_.back();
                tableSpare_.pop_back();
                entry.point->node().setVisible(true);
            }
            // A reused cell still shows the dress it had before.
            entry.point->initData(entry.data);
            entry.point->node().setPosition({entry.posX, cellY});
        }
        engine::Node& cell = entry.point->node();
        // Needed for cells that were kept too, since updateSize may have moved their places.
        cell.setPosition({entry.posX, cellY});
        const float distance = std::abs(entry.posX - centre()), part = distance / zone;
        const bool isNear = distance <= zone;
        const uint8_t tint = isNear ? uint8_t(255 - 0.3f * part) : farGrey;
        // Shrinks evenly towards the edge of the zone: 1 in the middle, 0.85 at a distance of 35,
        // and 0.7 from 70 on.
        cell.setScale(isNear ? 1 - (1 - farScale) * part : farScale);
        cell.setColour({tint, tint, tint});
    }
}

void castleChangeFloor::scrolled() {
    updateSingles();
    // Sent just while the player drags; the row's own gliding doesn't lock anything.
    if (carousel_.isDragged()) VeskDSendMessage(MESSAGE_ITEM_CASTLE_SCROLL_CHANGE{.mainLock = true});
}

void castleChangeFloor::tapped(Vec2 at) {
    if (castleListData_.empty()) return;
    // Brings curI_ up to date without telling the owner, as the step below counts from it.
    pointCurSelectSingle(true);
    // Measured in the direction of reading, so a positive value leads to the next dress in either
    // layout.
    const float beside = onwards() * (carousel_.content().toLocal(at).x - centre());
    const int last = int(castleListData_.size()) - 1;
    // A tap less than 70 from the middle, or one beyond an end of the row, gives 0 and chooses the
    // middle dress again.
    isScrollToIndex_ = beside <= -zone && curI_ > 0 ? -1 : beside >= zone && curI_ < last ? 1 : 0;
    if (!isScrollToIndex_) return pointCurSelectSingle(false);
    carousel_.setScrollable(false);
    VeskDDelayCallOnce(
        id(), "touches", [this] { carousel_.setScrollable(true); }, stepPause);
    // Nothing has ended yet: with isScrollToIndex_ set, this call starts the step.
    scrollEnded();
}

void castleChangeFloor::scrollEnded() {
    // The step is used up here. When the scrolling it starts reports its end, the other branch
    // runs and corrects the overshoot.
    if (const int step = std::exchange(isScrollToIndex_, 0)) {
        selectedCellIndex(curI_ + step, stepSeconds, onwards() * stepBeyond * float(step));
    } else {
        // If bounceSingle starts a glide, choosing waits for the end of that glide.
        if (!bounceSingle()) pointCurSelectSingle(false);
        carousel_.setScrollable(true);
    }
    VeskDSendMessage(MESSAGE_ITEM_CASTLE_SCROLL_CHANGE{.mainUnLock = true});
}

void castleChangeFloor::selectedCellIndex(int cellIndex, float time, float beyond) {
    if (castleListData_.empty()) return;
    const int place = std::clamp(cellIndex, 0, int(castleListData_.size()) - 1);
    // In a view of 600, a dress at 440 needs the offset 300 - 440 = -140. With 20 beyond it
    // becomes -160, which puts 460 in the middle.
    carousel_.scrollToOffset({carousel_.size().w / 2 - castleListData_[size_t(place)].posX - beyond, 0}, time);
}

// Of two dresses at the same distance the earlier one wins. An empty list gives 0 as well, so
// callers check for that first.
int castleChangeFloor::nearest() const {
    int best = 0;
    for (int i = 1; i < int(castleListData_.size()); ++i)
        if (std::abs(castleListData_[size_t(i)].posX - centre()) < std::abs(castleListData_[size_t(best)].posX - centre())) best = i;
    return best;
}

bool castleChangeFloor::bounceSingle() {
    if (castleListData_.empty()) return false;
    // Negative when the dress lies left of the middle: at 440 with 460 in the middle it is -20,
    // and the offset -160 is corrected to -140.
    const float distance = castleListData_[size_t(nearest())].posX - centre();
    // Cleared even if no glide follows, so that an old bounce can't affect a later stop.
    const bool hitAnEnd = std::exchange(isBounceEnd_, false);
    if (std::abs(distance) <= snapTolerance) return false;
    const float middle = (carousel_.contentSize().w - carousel_.size().w) / 2;
    // After a bounce the row goes to an edge rather than to an offset. Which one depends on the
    // half in which the target lies: with a content of 1160 and a view of 600 the border is at
    // 280.
    if (hitAnEnd)
        carousel_.scrollTo(-carousel_.offset().x + distance <= middle ? engine::ScrollView::Edge::Left : engine::ScrollView::Edge::Right,
                           snapSeconds);
    else carousel_.scrollToOffset({carousel_.offset().x - distance, 0}, snapSeconds);
    return true;
}

void castleChangeFloor::pointCurSelectSingle(bool updateCurI) {
    if (castleListData_.empty()) return;
    // The details are redrawn just for a different dress, but the owner is also told when the same
    // one is chosen again.
    const int before = std::exchange(curI_, nearest());
    if (curI_ != before) updateInfo();
    if (!updateCurI) handle_(*this);
}

// --- The dress in the middle

void castleChangeFloor::setInfo(bool open) {
    if (info_.visible() == open) return;
    info_.setVisible(open);
    // The row, its frame and the shelf move together by 175, which keeps their places relative to
    // each other.
    carousel_.setPosition({carousel_.position().x, open ? 180.f : 5.f});
    frame_.setPosition({frame_.position().x, open ? 185.f : 10.f});
    shelf_.setPosition({shelf_.position().x, open ? 187.f : 12.f});
    // Has to follow setVisible, because updateInfo announces the dress just while the details are
    // visible.
    if (open) updateInfo();
}

void castleChangeFloor::updateInfo() {
    const DressRecord* dress = current();
    // Everything is hidden first, and the branches below show what they need, so nothing is left
    // over from the dress before.
    for (engine::Node* part : std::initializer_list<engine::Node*>{&buy_, &buyAndWear_, &collect_, &itemUse_, &badge_, &price_, &oldPrice_,
                                                                   &coin_, &strike_, &count_})
        part->setVisible(false);
    describe_.setText("");
    time_.setVisible(false);
    frame_.setVisible(dress);
    if (!dress) return;
    describe_.setFit(engine::Fit::Shrink, {420, dress->saleGold || dress->remainTime ? 55.f : 80.f});
    // A price marks an offer of the shop; without one the dress is treated as the player's own.
    if (dress->gold) showOffer(*dress);
    else showOwn(*dress);
    openTimeUp();
    if (info_.visible()) VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.skinID = dress->dressID});
}

void castleChangeFloor::showOffer(const DressRecord& dress) {
    const std::string name = itemDesRead::getName(dress.itemID);  // which tells how long it lasts
    // A dress that is held for good can't be bought again, so it gets words and no buttons.
    if (dress.forever) return describe_.setText(name + "\n" + dressOffers::whereHeld(dress));
    for (engine::Node* part : std::initializer_list<engine::Node*>{&buy_, &buyAndWear_, &collect_, &oldPrice_, &coin_})
        part->setVisible(true);
    dressOffers::showCart(cart_, dress);
    describe_.setText(name);
    const bool isOnSale = dress.saleGold.has_value();
    badge_.setVisible(isOnSale);
    price_.setVisible(isOnSale);
    price_.setText(formatnumberthousands(dress.saleGold.value_or(0)));
    oldPrice_.setText(formatnumberthousands(*dress.gold));
    // Without a sale the usual price is the one to pay and moves level with the coin; with one it
    // makes room and is struck out.
    oldPrice_.setPosition({oldPrice_.position().x, isOnSale ? 26.f : coin_.position().y});
    dressOffers::strikeOut(strike_, oldPrice_, isOnSale);
}

void castleChangeFloor::showOwn(const DressRecord& dress) {
    const bool isItem = dress.itemID != 0, isWorn = VeskDGetCtrl<dressCtrl>().isCurrentSetting(dress.dressID);
    std::string words = castleSkinRead::getDes(dress.dressID);
    // This is the same case in which the button below becomes restore.
    if (!isItem && !dress.remainTime && VeskDGetCtrl<lordInfoCtrl>().getLordInfo().official == gKingOfficialType::king)
        words += "\n" + i18n("common_text_2473");
    describe_.setText(words);

    // An item is used when no time is running or when its dress is worn already. An item with time
    // left whose dress isn't worn gives wear, and so does time left without an item. A dress with
    // neither is left for restore.
    const Use use = isItem && (!dress.remainTime || isWorn) ? useItem : dress.remainTime ? wear : restore;
    // An item can be used while its dress is worn, whereas putting on a dress that is worn would
    // change nothing.
    const bool canUse = use == useItem || !isWorn;
    itemUse_.setVisible(true);
    setUsable(itemUse_, canUse);
    useCaption_.tag = use;
    useCaption_.setText(i18n(use == useItem ? "common_text_314" : use == restore ? "common_text_1373" : "common_text_2264"));
    count_.setVisible(use == useItem);
    count_.setText(i18n("common_text_1000", {{"name", i18n("common_text_133")}, {"msg", dress.itemNum}}));
}

// Called by the timer and at the end of updateInfo, so the clock is right as soon as a dress comes
// into the middle.
void castleChangeFloor::openTimeUp() {
    if (!current()) return;
    DressRecord& dress = castleListData_[size_t(curI_)].data;
    dress.update();
    // A missing sale time counts as -1, while 0 still belongs to the sale. The time held is shown
    // just when there is no sale time.
    const bool isSale = dress.saleTime.value_or(-1) >= 0, isHeld = !dress.saleTime && dress.remainTime;
    time_.setVisible(isSale || isHeld);
    if (isSale) {
        time_.setText(i18n("common_text_2743", {{"time", VeskDConvertSecondToString(double(*dress.saleTime))}}));
    } else if (isHeld) {
        const int64_t left = VeskDGetCtrl<dressCtrl>().getRemainTimeOfDress(dress.dressID);
        time_.setText(
            i18n("common_text_1762", {{"time", dress.forever ? i18n("common_text_1995") : VeskDConvertSecondToString(double(left))}}));
    } else if (badge_.visible() && !dress.saleGold) {
        // The sale ended while its badge was showing. The redraw hides the badge, so the call that
        // updateInfo makes back to here doesn't come this way again.
        updateInfo();
    }
}

// --- Its buttons. What they ask about is what they then do, whatever has come into the middle meanwhile.

void castleChangeFloor::buy(bool wears) {
    const DressRecord* dress = current();
    if (!dress || !dress->gold) return;
    // The price and the offer's id are copied for the answer, since the record may be replaced
    // while the question is open.
    const int64_t price = dressOffers::priceOf(*dress);
    auto& question =
        VeskDShowBuyBox({.msg = itemDesRead::getName(dress->itemID) + "\n" + i18n(wears ? "common_text_563" : "common_text_313"),
                         .gold = price,
                         .title = wears ? i18n("skin_btn_wearNow") : i18n("common_text_054")},
                        [offer = dress->shopItemID, price, wears](int answer, bool) {
                            // wears fills both flags, activating and wearing, as the ticked wear
                            // box does in castleChangeBuyBox. A plain purchase sends false for
                            // both.
                            if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<shopCtrl>().buyInDressShop(offer, 1, price, wears, wears);
                        });
    dressOffers::endWithPrice(question, dress->shopItemID, price);
}

void castleChangeFloor::toggleCart() {
    if (!current() || !current()->gold) return;
    DressRecord& dress = castleListData_[size_t(curI_)].data;
    const bool isIn = dressOffers::toggleCart(dress);
    // A dress put into the cart passes on the middle of the cart picture in world coordinates; one
    // taken out passes on no place.
    actionHandle_(isIn ? std::optional(cart_.toWorld({cart_.size().w / 2, cart_.size().h / 2})) : std::nullopt, dress.dressID);
    updateInfo();
}

void castleChangeFloor::use() {
    const DressRecord* dress = current();
    if (!dress) return;
    auto& wardrobe = VeskDGetCtrl<dressCtrl>();
    // Restoring and wearing happen without a question. What remains is using up an item, which is
    // confirmed first.
    if (useCaption_.tag == restore) return wardrobe.restoreAchiDress(dress->dressID);
    if (useCaption_.tag == wear) return wardrobe.selectDress(dress->dressID);
    VeskDShowMsgBox(i18n("common_text_315", {{"name", itemDesRead::getName(dress->itemID)}}), i18n("common_text_204"), {},
                    [item = dress->itemID](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<backpackCtrl>().reqUseItem(item, 1);
                    });
}
