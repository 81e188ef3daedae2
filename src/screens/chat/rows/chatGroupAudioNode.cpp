#include "app/game/chatView/chatNodes/chatGroupAudioNode.h"

#include "app/common/helpers/sound.h"
#include "app/game/chatView/chatMgr/chatAudioMgr.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/game/chatView/chatNodes/chatAudioNode.h"
#include "app/game/chatView/chatNodes/chatNodeFactory.h"

static const chatNodeClass clipRow = chatNodeClass::of<chatGroupAudioNode>({gChatNodeType::group_audio});

engine::Size chatGroupAudioNode::measureSize(const ChatRecordRef& data) {
    return measureSizeWithContent(data, chatAudioNode::measureSize(data));
}

void chatGroupAudioNode::updatePlayStatus() { static_cast<chatAudioNode&>(contentNode()).setPlayStatus(data()->playStatus); }

void chatGroupAudioNode::onClickHandler() {
    VeskDPlaySound();
    gChatMgrs().getMgr<chatAudioMgr>().playOrStop(data());
}
void chatGroupAudioNode::onLongClickHandler() { chatGroupBaseNode::onClickHandler(); }
