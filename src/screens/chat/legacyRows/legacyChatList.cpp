/*
 * Shows one set of the chat's store through a virtual list of reusable rows. open settles the
 * place, and takeRows copies the newest records, at most shown_ of them, and refreshes the list,
 * which then draws on the callbacks set in the constructor. Heights come from ruler_, a row that
 * is never put in the list, and are kept for each record until a scroll update clears them.
 * Messages about other places are ignored.
 */
#include "screens/chat/legacyRows/legacyChatList.h"

#include "base/text/i18n.h"
#include "screens/chat/commonChatBg.h"
#include "screens/chat/legacyRows/chatItemView.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(legacyChatList)

static constexpr size_t pageLength = 40;
// Relies on `make`, which gives each cell a chatItemView as its first child.
static chatItemView& rowIn(const engine::Node& cell) { return static_cast<chatItemView&>(*cell.children().front()); }

legacyChatList::legacyChatList() : basePanel("legacyChatList"), shown_(pageLength), ruler_(engine::create<chatItemView>()) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("chat_text_legacyRows"));
    widget<commonChatBg>("CCS_commonChatBg_node");
    // Index 0 is the newest record, so the list grows upwards from it.
    list_.setFlow(engine::VirtualList::Flow::Up);
    // A record's address serves as its id: it stays the same when newer records shift the indexes,
    // and rows_ keeps the record alive meanwhile.
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .id = [this](int index) { return uint64_t(reinterpret_cast<uintptr_t>(rows_[size_t(index)].get())); },
                     .measure =
                         [this](int index) {
                             return engine::Size{list_.size().w, measured(rows_[size_t(index)]).row.h};
                         },
                     .make = [](int) -> engine::Ref<engine::Node> {
                         const auto cell = engine::create<engine::Node>();
                         cell->add(engine::create<chatItemView>()).setAnchor({0, 0});
                         return cell;
                     },
                     .fill =
                         [this](engine::Node& cell, int index) {
                             const ChatRecordRef& record = rows_[size_t(index)];
                             chatItemView& row = rowIn(cell);
                             // The label size that the ruler found goes along, so it need not be
                             // known to this row from before.
                             row.initWithData(record, measured(record).label);
                             cell.setSize({list_.size().w, row.size().h});
                             // Centres the row: in a list 640 wide, a row of 600 begins at 20.
                             row.setPosition({(list_.size().w - row.size().w) / 2, 0});
                         },
                     .release = [](engine::Node& cell) { rowIn(cell).forget(); }});
    list_.onMore([this] {
        // The limit grows from 40 to 80, 120 and so on, and takeRows cuts it to what the store
        // holds.
        shown_ += pageLength;
        takeRows();
    });
}

void legacyChatList::open(const engine::Value& record) {
    place_ = {record.value("chatChannel", gChatChannel::KINGDOM), record.value("chatSet", gChatSet::TOTAL)};
    const auto held = gChatMgrs().getMgr<chatDataMgr>().getDataSet(place_.chatChannel, place_.chatSet);
    // Without a key, the first one held for this channel and set is taken, or an empty one if none
    // is held.
    place_.key = record.value("key", held.empty() ? "" : held.front());
    takeRows();
}

void legacyChatList::onMessageListener() {
    // The handlers below copy this, because it is a local that is gone by the time a message
    // comes.
    const auto isOurs = [this](const ChatPlace& place) { return place.place() == place_; };
    VeskDAddMessage<MESSAGE_CHAT_ADD_MESSAGE>(this, [=, this](auto& news) {
        if (isOurs(news)) takeRows();
    });
    VeskDAddMessage<MESSAGE_CHAT_UPDATE_SCROLLVIEW>(this, [=, this](auto& change) {
        if (!isOurs(change)) return;
        // The message names a place but no record, so all measurements go. This must come before
        // takeRows, or the refresh could still use the old heights.
        measured_.clear();
        takeRows();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG_REFRESH>(this, [=, this](auto& change) {
        if (isOurs(change)) takeRows();
    });
    VeskDAddMessage<MESSAGE_CHAT_SHOW_CHAT_MENU>(this, [=, this](auto& wish) {
        if (wish.itemData && isOurs(*wish.itemData)) showMenu(wish);
    });
}

/// Rows in view stay where they are.
void legacyChatList::takeRows() {
    const auto& all = gChatMgrs().getMgr<chatDataMgr>().getData(place_);
    // With 25 records and a limit of 40, all 25 are taken and no more are offered; with 100, the
    // first 40 are taken and the list may ask for more.
    rows_.assign(all.begin(), all.begin() + std::ptrdiff_t(std::min(shown_, all.size())));
    list_.refresh();
    list_.setMore(rows_.size() < all.size());
}

const legacyChatList::Measured& legacyChatList::measured(const ChatRecordRef& record) {
    // One lookup both finds and inserts, so a record is measured only the first time. The returned
    // reference outlasts later insertions, as the map does not move its elements, but not a
    // clear().
    const auto [known, isNew] = measured_.try_emplace(record);
    if (isNew) known->second = {ruler_->measure(record), ruler_->getLabelSize()};
    return known->second;
}

void legacyChatList::showMenu(const MESSAGE_CHAT_SHOW_CHAT_MENU& wish) const {
    const engine::Size row = wish.sender->size();
    // The menu opens only if the middle of the row lies within the list's view.
    if (list_.contains(wish.sender->toWorld({row.w / 2, row.h / 2}))) chatFunctions::ShowPlayerMenu(wish.itemData);
}
