/*
 * Draws a message that is a single emoticon, within the frame that chatMessageBox supplies.
 * initWithData keeps the record before all else, because the name, the layout and the status read
 * it; the status comes last, as its place depends on the row's height.
 */
#include "screens/chat/legacyRows/chatEmotionBox.h"

#include "screens/chat/legacyRows/playerChatEmotion.h"
#include "ui/sound.h"

chatEmotionBox::chatEmotionBox() : chatEmotionBox(engine::create<playerChatEmotion>()) {}
// The base class adds the emoticon to the row as its bubble; emotion_ is the same node under its
// own type.
chatEmotionBox::chatEmotionBox(engine::Ref<playerChatEmotion> emotion) : chatMessageBox(emotion), emotion_(*emotion) {}

void chatEmotionBox::initWithData(const ChatRecordRef& record, engine::Size) {
    keep(record);
    const ChatRecord& it = *record;
    const RoyalTitles titles = RoyalTitles::of(it);
    avatar_.initWithData({it.playerId, it.imageId, it.avatarUrl, "", it.chatType, it.alv.value_or(0), {}, false, titles});
    emotion_.initWithData(it);
    showName();
    layOut(titles.any());
    updateNetStatus();
}

void chatEmotionBox::updateNetStatus() {
    constexpr float away = 40.5f, bubbleBelow = 35;
    const int status = data()->netStatus;
    // Only the two sending states have a sign here; any other is shown as normal.
    const bool isShown = status == gChatNetStatus::sending || status == gChatNetStatus::warn_sending;
    showStatus(isShown ? status : gChatNetStatus::normal, besideBubble(away, bubbleBelow + emotion_.size().h / 2));
}

void chatEmotionBox::onAvatar() {
    if (!isOwn()) showMenu();
    VeskDPlaySound();
}
void chatEmotionBox::onBubble() {
    VeskDPlaySound();
    if (!isOwn()) showMenu();
}
