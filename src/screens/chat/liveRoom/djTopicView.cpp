#include "app/game/chatView/djView/djTopicView.h"

#include "app/common/helpers/loading.h"
#include "app/common/helpers/press.h"
#include "app/common/helpers/sound.h"
#include "app/game/chatView/djView/liveRoom.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/text/i18n.h"

REGISTER_VIEW(djTopicView)

djTopicView::djTopicView() : touchBaseView("djTopicView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("Anchor_text_29"));
    child<engine::Text>("Text_topic").setText(i18n("Anchor_text_30"));
    ok_.setTitle(i18n("common_text_204"));
    ok_.onClick([this] { send(); });
    setUsable(ok_, false);
    field_.onEvent([this](engine::EditBox::Event) { setUsable(ok_, !field_.text().empty()); });
}

void djTopicView::send() {
    VeskDPlaySound();
    liveRoom().sendChatDJOpenTopic(field_.text());
    VeskDShowLoading();
    closePanel();
}
