/*
 * Draws words, shares, red packets and voice clips within the frame of chatMessageBox.
 * initWithData keeps the record, chooses the head and the text, lays out the row and only then
 * places the marks, which depend on the content's size, the row's height and crown_. A tap on the
 * bubble plays or stops a clip, opens a red packet or shows the menu, according to the data type.
 */
#include "screens/chat/legacyRows/chatNormalBox.h"

#include "base/lists.h"
#include "screens/chat/legacyRows/playerChatContent.h"
#include "state/player/settingCtrl.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatRedPacketMgr.h"
#include "ui/chat/parser/chatDataParser.h"
#include "ui/sound.h"

chatNormalBox::chatNormalBox() : chatNormalBox(engine::create<playerChatContent>()) {}
// The content is the base class's bubble and content_ at once: one node, known by two types.
chatNormalBox::chatNormalBox(engine::Ref<playerChatContent> content)
    : chatMessageBox(content), content_(*content), imgUnRead_(add(engine::create<engine::Sprite>("icon_liaotian_dot.png"), 2)) {
    constexpr engine::Colour red{179, 22, 0};
    imgUnRead_.setColour(red);
}

/// As it reads now: translated, with the language that it came from.
static playerChatContent::Message messageOf(const ChatRecordRef& record, engine::Size labelSize) {
    // His own messages stay as he wrote them, even if they carry a translation. Others are
    // translated only while the record both has a translation and is set to show it.
    if (record->isSelf || !record->translation || !record->isShowTranslate) return {record, record->content, record->time, labelSize};
    const auto& texts = record->translation->tText;
    // The text is picked by the player's translation language; the note on the translation goes
    // before the time, two spaces apart.
    return {record, valueIn(texts, VeskDGetCtrl<settingCtrl>().getTranslateLanguage()).text,
            chatDataParser::getTranlsateInfo(*record->translation) + "  " + record->time, labelSize};
}

void chatNormalBox::initWithData(const ChatRecordRef& record, engine::Size labelSize) {
    keep(record);
    const ChatRecord& it = *record;
    // A message of the alliance type counts as a post only if it names an alliance; then the flag
    // takes the place of the head. Posts, system messages, notices and red packets wear no crown,
    // whatever titles the record has, so the row gets no extra band above them.
    const bool isPost = it.chatType == gChatTypeUI::allianceMsg && it.allianceId,
               isBareheaded = isPost || it.isSysMsg || it.isKNotice || it.dataType == gChatDataType::dataType_red_packet;
    crown_ = isBareheaded ? RoyalTitles() : RoyalTitles::of(it);
    if (isPost) avatar_.initWithAllianceData(it.playerId, it.chatType, it.allianceFlag);
    else avatar_.initWithData({it.playerId, it.imageId, it.avatarUrl, it.imgPlayer, it.chatType, it.alv.value_or(0), {}, false, crown_});
    content_.initWithData(messageOf(record, labelSize));
    showName();
    layOut(crown_.any());
    updateNetStatus();
    updatePlayStatus();
    updateReadStatus();
}

engine::Size chatNormalBox::getLabelSize() const { return content_.getLabelSize(); }

// --- How it is doing

float chatNormalBox::marksBelow() const { return crown_.isKing || crown_.isLegend() ? 100 : 35; }

void chatNormalBox::updateNetStatus() {
    constexpr float away = 30.5f, lower = 8;
    // For content 60 high the sign lies 35 + 30 + 8 = 73 below the row's top, and 100 + 30 + 8 =
    // 138 if the sender is a king or a legend.
    showStatus(data()->netStatus, besideBubble(away, marksBelow() + content_.size().h / 2 + lower));
}
void chatNormalBox::updatePlayStatus() {
    if (data()->playStatus == gPlayStatus::playing_audio) content_.showPlayAudioAnim();
    else content_.stopPlayAudioAnim();
}
void chatNormalBox::updateReadStatus() {
    constexpr float away = 19, half = 9;
    imgUnRead_.setVisible(data()->readStatus == gChatReadStatus::unread);
    // Level with the upper part of the bubble and nearer to it than the status sign: 35 + 9 = 44
    // below the top where no crown is worn.
    imgUnRead_.setPosition(besideBubble(away, marksBelow() + half));
}

// --- Taps

void chatNormalBox::onAvatar() {
    VeskDPlaySound();
    // The head beside his own voice clip gives the sound but no menu; nor is there a menu for a
    // record without a player id.
    const bool isOwnClip = isOwn() && data()->dataType == gChatDataType::dataType_audio;
    if (data()->playerId && !isOwnClip) showMenu();
}

void chatNormalBox::onBubble() {
    // Clips leave early because onClip decides for itself whether there is a sound. A record
    // without a player id that is neither clip nor red packet stays silent.
    if (data()->dataType == gChatDataType::dataType_audio) return onClip();
    if (data()->dataType == gChatDataType::dataType_red_packet) gChatMgrs().getMgr<chatRedPacketMgr>().open(data());
    else if (data()->playerId) showMenu();
    else return;
    VeskDPlaySound();
}

/// Only what begins to play is heard to do so.
void chatNormalBox::onClip() {
    const ChatRecord& clip = *data();
    const bool isThere = !clip.localAudioId.empty() || !clip.audioId.empty(),
               isBusy = chatAudioMgr::isSending(clip) || chatAudioMgr::isLoading(clip);
    // Worked out before playOrStop, since that call may change the play status that is read here.
    // A clip that has no audio id, is being sent or loaded, or is already playing makes no tap
    // sound, but still goes to the manager.
    const bool begins = isThere && !isBusy && clip.playStatus != gPlayStatus::playing_audio;
    gChatMgrs().getMgr<chatAudioMgr>().playOrStop(data());
    if (begins) VeskDPlaySound();
}
