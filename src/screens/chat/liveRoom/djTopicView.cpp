#include "screens/chat/liveRoom/djTopicView.h"

#include "base/text/i18n.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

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
