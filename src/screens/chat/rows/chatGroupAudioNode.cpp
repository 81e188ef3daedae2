/*
 * Puts a voice clip into the common row and exchanges the touches: the tap goes to chatAudioMgr,
 * the long press to the base's tap.
 */
#include "screens/chat/rows/chatGroupAudioNode.h"

#include "screens/chat/rows/chatAudioNode.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/sound.h"

static const chatNodeClass clipRow = chatNodeClass::of<chatGroupAudioNode>({gChatNodeType::group_audio});

engine::Size chatGroupAudioNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatAudioNode::measureSize(data));
}

// The cast relies on the constructor having asked for gChatNodeType::audio.
void chatGroupAudioNode::updatePlayStatus() { static_cast<chatAudioNode&>(contentNode()).setPlayStatus(data()->playStatus); }

void chatGroupAudioNode::onClickHandler() {
    VeskDPlaySound();
    gChatMgrs().getMgr<chatAudioMgr>().playOrStop(data());
}
// The qualified name matters: a virtual call would play the clip.
void chatGroupAudioNode::onLongClickHandler() { chatGroupBaseNode::onClickHandler(); }
