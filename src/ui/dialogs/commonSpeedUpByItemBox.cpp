#include "ui/dialogs/commonSpeedUpByItemBox.h"

#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/value.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/seasonalBattle/battleErrors.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonSpeedUpItemSingle.h"
#include "ui/widgets/resourcePackSingle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(commonSpeedUpByItemBox)

static int64_t secondsOf(const std::vector<ItemStack>& items) {
    int64_t seconds = 0;
    for (const ItemStack& item : items) seconds += queueCtrl::secondsSavedBy(item.id) * item.count;
    return seconds;
}

static constexpr int64_t muchLost = 3600;  // seconds; before he loses as many he is asked

std::vector<ItemStack> bestSpeedUps(std::vector<SpeedUpItem> items, int64_t seconds) {
    std::ranges::stable_sort(items, {}, [](const SpeedUpItem& item) { return std::pair(item.isForAny, -item.seconds); });
    std::vector<ItemStack> best;
    for (SpeedUpItem& item : items) {
        const int64_t count = item.seconds > 0 ? std::min(item.count, seconds / item.seconds) : 0;
        if (count > 0) best.push_back({item.id, count});
        seconds -= count * item.seconds;
        item.count -= count;
    }
    std::erase_if(items, [](const SpeedUpItem& item) { return item.count <= 0; });
    if (items.empty() || seconds <= 0) return best;

    const int64_t missed = best.empty() ? muchLost : 60;
    const SpeedUpItem& last = *std::ranges::min_element(items, {}, &SpeedUpItem::seconds);
    if (last.seconds - seconds >= missed) return best;
    const auto chosen = std::ranges::find(best, last.id, &ItemStack::id);
    if (chosen == best.end()) best.push_back({last.id, 1});
    else ++chosen->count;
    return best;
}

/// Who comes from his bag hasn't chosen the work himself.
static std::string subjectOf(const Queue& queue) {
    const QueueWork& work = queue.data;
    const auto several = [](const std::string& name, int64_t count) { return i18n("common_text_938", {{"name", name}, {"num", count}}); };
    if (work.toArmyID) return several(armyDesRead::getName(work.toArmyID), work.count);
    if (work.armyid) return several(armyDesRead::getName(work.armyid), work.armycount);
    if (work.armorId) return several(publicRead::getName(work.armorId), work.count);
    if (work.technologyID) return collegeDesRead::getName(work.technologyID);
    if (!work.army.empty()) return i18n("common_text_703");
    if (queue.qtype == gQueueTypeDef::endless_treasure_queue) return i18n("endless_treasures_text_03");
    return work.bid ? buildDescribeRead::getName(work.bid) : "";
}

commonSpeedUpByItemBox::commonSpeedUpByItemBox()
    : touchBaseView("commonSpeedUpByItemBox"), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_speedUp"));
    best_.setTitle(i18n("common_text_best"));
    best_.onClick([this] {
        VeskDPlaySound();
        chooseBest();
    });
    use_.onClick([this] { use(); });
    time_.setTimeUpdateListener([this](double) { showTotal(); });
    time_.setTimeEndListener([this] { closePanel(); });
}

void commonSpeedUpByItemBox::open(const engine::Value& record) {
    constexpr int64_t seconds = 5400;
    const int64_t type = record.value("qtype", int64_t{gQueueTypeDef::free_build_queue});
    if (record["qtype"].isNothing()) example_ = Queue{.qtype = type, .totaltime = seconds, .endTime = serverTime() + seconds};
    initData(type);
}

void commonSpeedUpByItemBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto& queue) {
        if (queue.qtype != queueType_) return;
        refresh();
        handle_(MSGBOX_CALLBACK_SPEEDUP);
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        if (rows_.empty()) refresh();
    });  // he bought one
}

void commonSpeedUpByItemBox::initData(int64_t queueType, engine::Fn<int> handle) {
    queueType_ = queueType;
    if (handle) handle_ = std::move(handle);
    if (secondsLeft() > 0) time_.beginTimeNode([this] { return secondsLeft(); });
    refresh();
}

std::optional<Queue> commonSpeedUpByItemBox::work() const {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(queueType_);
    return queue ? queue : example_;
}

double commonSpeedUpByItemBox::secondsLeft() const {
    const auto queue = work();
    return queue ? double(queue->remaining()) : 0;
}

void commonSpeedUpByItemBox::refresh() {
    constexpr float gap = 8;
    const auto owned = VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queueCtrl::getSpeedUpType(queueType_));
    const auto shows = [](const auto& row, const BagItem& item) { return row->item().id == item.id && row->item().count == item.count; };
    if (!rows_.empty() && std::ranges::equal(rows_, owned, shows)) return showTotal();  // an ally has helped: what he has chosen stays
    list_.content().removeChildren();
    rows_.clear();
    for (const BagItem& item : owned) {
        auto row = engine::create<commonSpeedUpItemSingle>();
        row->setChangeBack([this] { showTotal(); });
        row->initData({item.id, item.count});
        rows_.push_back(row);
    }
    std::vector<engine::Ref<engine::Node>> shown;
    for (const auto& row : rows_) shown.push_back(&row->node());
    if (rows_.empty()) shown = showZeroOneSpeedList(queueType_);
    engine::setEmptyNotice(child("Image_well"), shown.empty() ? i18n("common_text_noSpeedUps") : "");
    const float height = shown.empty() ? 0 : shown.front()->size().h + gap;
    constexpr size_t least = 2;  // what he may buy once all are used scrolls there
    if (!std::exchange(isFitted_, true)) fitList(list_, height * float(std::max(least, shown.size())));
    list_.setContentSize({list_.size().w, height * float(shown.size())}, engine::ScrollView::Hold::Top);
    float top = list_.contentSize().h;
    for (const auto& row : shown) {
        list_.content().add(row);
        row->setPosition({(list_.size().w - row->size().w) / 2, top -= height});
    }
    showTotal();
}

std::vector<engine::Ref<engine::Node>> commonSpeedUpByItemBox::showZeroOneSpeedList(int64_t queueType) const {
    std::vector<engine::Ref<engine::Node>> shown;
    const int family = queueCtrl::getSpeedUpType(queueType);
    const auto goods = VeskDGetCtrl<shopCtrl>().getShopItemList();
    for (const auto* list : {&goods.battle, &goods.gain, &goods.other}) {
        for (const ShopGood& good : *list) {
            if (!queueCtrl::shortens(backpackltCtrl::getSpeedUpType(good.itemId), family)) continue;
            const auto row = engine::create<resourcePackSingle>();
            row->initSold(good);
            shown.push_back(&row->node());
        }
    }
    return shown;
}

std::vector<ItemStack> commonSpeedUpByItemBox::chosen() const {
    std::vector<ItemStack> items;
    for (const auto& row : rows_)
        if (const ItemStack item = row->chosen(); item.count > 0) items.push_back(item);
    return items;
}

void commonSpeedUpByItemBox::showTotal() {
    const auto queue = work();
    child<engine::Text>("Text_work").setText(queue ? subjectOf(*queue) : "");
    const bool isFree = queue && queueCtrl::isFree(*queue);
    if (isFree)  // nothing is spent on the last minutes
        for (const auto& row : rows_) row->choose(0);
    const int64_t seconds = secondsOf(chosen());
    const bool nothingFits = !isFree && bestChoice().empty();
    total_.setText(nothingFits && !rows_.empty() && !seconds
                       ? i18n("common_text_farTooLong")
                       : i18n("common_text_saves", {{"time", VeskDConvertSecondToString(double(seconds))}}));
    use_.setTitle(i18n(isFree ? "common_text_049" : "common_text_314"));
    setUsable(use_, isFree || seconds > 0);
    best_.setBright(!isFree && !nothingFits);
    const double all = queue ? double(queue->ottime.value_or(queue->totaltime)) : 0;
    if (all > 0) bar_.setPercent(float(100 * (1 - secondsLeft() / all)));
}

engine::Node* commonSpeedUpByItemBox::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == "Button_use" && chosen().empty()) chooseBest();
    const bool isOfUse = itemName != "Button_use" || (use_.enabled() && doubt().empty());
    return isOfUse ? touchBaseView::gameGuide_getTarget(itemName) : nullptr;
}

std::vector<ItemStack> commonSpeedUpByItemBox::bestChoice() const {
    std::vector<SpeedUpItem> owned;
    for (const auto& row : rows_) {
        const bool isForAny = backpackltCtrl::getSpeedUpType(row->item().id) == gAbbrSpeedUpType::GENERAL;
        owned.push_back({row->item().id, row->item().count, queueCtrl::secondsSavedBy(row->item().id), isForAny});
    }
    return bestSpeedUps(owned, int64_t(secondsLeft()) - queueCtrl::getFreeTime(queueType_));
}

void commonSpeedUpByItemBox::chooseBest() {
    const auto best = bestChoice();
    for (const auto& row : rows_) {
        const auto* found = findIn(best, row->item().id, &ItemStack::id);
        row->choose(found ? found->count : 0);
    }
    showTotal();
}

/// What he is asked before he uses what is chosen; empty: nothing. No hand points at what is doubtful.
std::string_view commonSpeedUpByItemBox::doubt() const {
    const auto queue = work();
    const int64_t left = queue ? queue->remaining() : 0;
    if (secondsOf(queueCtrl::neededSpeedUps(chosen(), left)) - left >= muchLost) return "common_text_1435";
    return queue && queueCtrl::isTooLate(*queue, secondsOf(chosen())) ? "hospital_text_stillTooLate" : "";
}

void commonSpeedUpByItemBox::use() {
    VeskDPlaySound();
    if (using_.isOpen()) return;
    const auto queue = work();
    if (queue && !queueCtrl::isFree(*queue) && endsForNothing(*queue)) return;
    const std::string_view question = doubt();
    if (question.empty()) return useChosen();
    VeskDShowMsgBox(i18n(question), i18n("common_text_204"), {}, [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->useChosen();
    }).onlyWhile([type = queueType_] { return VeskDGetCtrl<queueCtrl>().queryQueue(type).has_value(); });
}

void commonSpeedUpByItemBox::useChosen() {
    const auto queue = work();
    const bool isFree = queue && queueCtrl::isFree(*queue);
    using_.ask(
        [this, isFree] {
            VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queueType_, isFree ? SPEEDUP_TYPE::FREE : SPEEDUP_TYPE::TOOLS,
                                                      isFree ? std::vector<ItemStack>{} : chosen());
        },
        [this](bool) { VeskDCloseLoading(&use_); });
    VeskDShowLoading(&use_);
}

bool hasSpeedUpItems(int64_t queueType) {
    return !VeskDGetCtrl<backpackCtrl>().getSpeedUpItemList(queueCtrl::getSpeedUpType(queueType)).empty();
}

bool endsForNothing(const Queue& queue) {
    const bool isFree = queueCtrl::isFree(queue), isTooLate = queueCtrl::isTooLate(queue, queue.remaining());
    if (isFree) VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queue.qtype, SPEEDUP_TYPE::FREE);
    else if (isTooLate) VeskDShowMsgTip(i18n(msgNotice::getTipCode(battleErrors::healsForNothing)));
    return isFree || isTooLate;
}

void openSpeedUpItems(int64_t queueType, engine::Fn<int> handle) {
    const auto box = engine::create<commonSpeedUpByItemBox>();
    box->initData(queueType, std::move(handle));
    box->show();
}

void openSpeedUp(const Queue& queue, const engine::Markup& question, const SpeedUpOptions& options) {
    if (endsForNothing(queue)) return;
    if (hasSpeedUpItems(queue.qtype)) openSpeedUpItems(queue.qtype);
    else VeskDShowSpeedUpBox(queue, {}, question, options);
}
