#include "screens/chat/input/chatEmotionSingleItem.h"

#include "base/records/platform.h"
#include "engine/action/action.h"
#include "engine/text/language.h"
#include "screens/chat/input/chatDelegate.h"
#include "ui/phone/picturePacks.h"
#include "ui/viewClass.h"

REGISTER_VIEW(chatEmotionSingleItem)

chatEmotionSingleItem::chatEmotionSingleItem(engine::Body body) : baseView(furnished(std::move(body), "chatEmotionSingleItem")) {
    button_.onClick([this] { send(); });
}

void chatEmotionSingleItem::onMessageListener() {
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(this, [this](auto& news) {
        if (!emoticon_.reskey.empty() && news.key == emoticon_.reskey) updateEmoticon();
    });
}

void chatEmotionSingleItem::initWithData(const chatDesRead::Emoticon& emoticon, chatDelegate* delegate) {
    emoticon_ = emoticon;
    chatDelegate_ = delegate;
    updateEmoticon();
}

void chatEmotionSingleItem::updateEmoticon() {
    const auto* package = chatDesRead::getEmotionListCfg(emoticon_.packageid);
    const bool moves = package && package->emoticontype == gChatEmoticonType::animation;
    const bool isHere = moves && VeskDIsFileExistByKey(emoticon_.reskey);
    moving_.stopActions();
    moving_.setVisible(isHere);
    if (isHere) {
        button_.setFrames("bg_transparent.png");
        moving_.run(engine::forever(engine::animate(emoticon_.imgformat, emoticon_.astart, emoticon_.aend)));
    } else if (moves) {
        button_.setFrames("chat_icon_img_loading.png");
    } else if (const auto& name = emoticon_.imgEn.empty() || engine::language() == "ar" ? emoticon_.img : emoticon_.imgEn; !name.empty()) {
        button_.setFrames(name);
    }
}

void chatEmotionSingleItem::send() const {
    const auto* package = chatDesRead::getEmotionListCfg(emoticon_.packageid);
    if (!chatDelegate_ || !package) return;
    chatDelegate_->chatSendOneMessage(
        {.kind = gChatTypeDef::chat_content_expression, .text = std::to_string(emoticon_.id), .packetId = package->packagename});
}
