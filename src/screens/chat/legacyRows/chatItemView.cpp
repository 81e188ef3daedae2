/*
 * Shows a record of any kind in one reusable row, by picking the box for its data type and hiding
 * the rest. initWithData binds the record to the row and shows it, while measure shows it without
 * binding. Updates of net, play and read status are passed to message_, which is null for dates
 * and room notices, so there they do nothing.
 */
#include "screens/chat/legacyRows/chatItemView.h"

#include "base/constants/chatLineDef.h"
#include "base/gameMessageManager.h"
#include "screens/chat/legacyRows/chatEmotionBox.h"
#include "screens/chat/legacyRows/chatNormalBox.h"
#include "screens/chat/legacyRows/chatPlateBoxes.h"

using engine::Size;

void chatItemView::initWithData(const ChatRecordRef& record, Size labelSize) {
    // A null record leaves the row as it was, still bound to the record before.
    if (!record) return;
    bind(record);
    show(record, labelSize);
}

/// Shows that box instead of the others.
template <class Box, class Kind>
static Box& useBox(engine::Node& row, Kind*& box) {
    // The row may have shown another kind before, so all boxes are hidden and then the wanted one
    // is shown again.
    for (const auto& each : row.children()) each->setVisible(false);
    if (!box) {
        box = &row.add(engine::create<Box>(), 1);
        box->setAnchor({0, 0});
        box->setPosition({0, 0});
    }
    box->setVisible(true);
    // The pointer may be of a base type, as with the two plate boxes. The cast holds because each
    // pointer is only ever filled with one and the same Box.
    return static_cast<Box&>(*box);
}

void chatItemView::show(const ChatRecordRef& record, Size labelSize) {
    // Cleared first, so that after a change to a date or notice no update reaches the hidden
    // message box.
    message_ = nullptr;
    if (record->dataType == gChatDataType::dataType_date) {
        useBox<chatDateBox>(*this, chatDateBoxNode_).initWithData(*record);
        setSize(chatDateBoxNode_->size());
    } else if (record->dataType == gChatDataType::dataType_chatroom_sys_op) {
        useBox<chatSystemInfoBox>(*this, chatSysBoxNode_).initWithData(*record);
        setSize(chatSysBoxNode_->size());
    } else {
        const bool isEmotion = record->dataType == gChatDataType::dataType_emotion;
        message_ = isEmotion ? static_cast<chatMessageBox*>(&useBox<chatEmotionBox>(*this, chatEmotionBoxNode_))
                             : &useBox<chatNormalBox>(*this, chatNormalBoxNode_);
        message_->initWithData(record, labelSize);
        setSize(message_->size());
    }
}

Size chatItemView::getLabelSize() const { return message_ ? message_->getLabelSize() : Size(); }

Size chatItemView::measure(const ChatRecordRef& record) {
    show(record, {});
    return size();
}

/// Also when its translation is shown, or no longer: in the box that its kind has.
void chatItemView::reInit(bool ignoreUpdateScroll) {
    const ChatRecordRef record = data();
    record->resetMetaInfo();
    show(record, {});
    // The row's height may be different now. The list answers this message by dropping its
    // measurements and taking its rows anew.
    if (!ignoreUpdateScroll) VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{record->place()});
}

void chatItemView::updateNetStatus() {
    if (message_) message_->updateNetStatus();
}
void chatItemView::updatePlayStatus() {
    if (message_) message_->updatePlayStatus();
}
void chatItemView::updateReadStatus() {
    if (message_) message_->updateReadStatus();
}
