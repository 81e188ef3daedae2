#pragma once
#include "engine/widget/widgets.h"
#include "state/chat/chatDesRead.h"
#include "ui/baseView.h"

class chatDelegate;

/// One emoticon to choose. An animated one moves as soon as its pack has been downloaded.
class chatEmotionSingleItem : public baseView {
public:
    explicit chatEmotionSingleItem(engine::Body body = "chatEmotionSingleItem");
    void onMessageListener() override;
    void initWithData(const chatDesRead::Emoticon& emoticon, chatDelegate* delegate);

private:
    void updateEmoticon();
    void send() const;

    chatDesRead::Emoticon emoticon_;
    chatDelegate* chatDelegate_ = nullptr;
    engine::Button& button_ = child<engine::Button>("Img");
    engine::Sprite& moving_ = child<engine::Sprite>("Sprite_moving");
};
