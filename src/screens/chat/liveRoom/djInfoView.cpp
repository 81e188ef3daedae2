#include "screens/chat/liveRoom/djInfoView.h"

#include "base/records/platform.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "screens/chat/liveRoom/djFollowButton.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/nodes/heads.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(djInfoView)

djInfoView::djInfoView() : touchBaseView("djInfoView") {
    auto& schedule = child<engine::Button>("Button_time");
    schedule.setTitle(i18n("Anchor_text_37"));
    schedule.onClick([this] {
        VeskDPlaySound();
        VeskDOpenPanel("djListView");
        closePanel();
    });
    attention_.onClick([this] {
        VeskDPlaySound();
        VeskDShowLoading(&node());
        toggleFollowing(djuid_);
    });
}

void djInfoView::open(const engine::Value& record) {
    const auto anchors = liveRoom().getDJTimeList();
    initData(record.value("uid", anchors.empty() ? Uid{0} : anchors.front().uid));
}

void djInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE, MESSAGE_CHAT_DJ_ATTENTION_UPDATE>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_LORDINFO_BIG_HEAD>(this, [this](auto& news) {
        if (news.avatar == data_.avatar) updateBigHead();
    });
}

void djInfoView::initData(Uid uid) {
    djuid_ = uid;
    updateView();
}

void djInfoView::updateView() {
    data_ = liveRoom().getDJInfo(djuid_);
    if (!data_.uid) return closePanel();
    const auto show = [this](const char* label, const char* key, const char* parameter, const std::string& value) {
        constexpr engine::Colour sand{200, 170, 150};
        child<engine::Text>(label).setMarkup(i18n_html(key, {{parameter, value, {.colour = sand}}}));
    };
    show("Text_fans", "Anchor_text_51", "num", formatnumberthousands(data_.attentionNum));
    show("Text_popularity", "Anchor_text_52", "num", formatnumberthousands(data_.contributeCount));
    show("Text_slogan", "Anchor_text_53", "name", data_.anchor_sign);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(data_.nick_name);
    updateBigHead();
    showFollowState(attention_, djuid_, "normal");
    VeskDCloseLoading(&node());
}

/// The small one until the big one has come.
void djInfoView::updateBigHead() {
    const bool isHere = VeskDHasHeadFromManager(data_.avatar, true);
    VeskDGetHeadFromManager(head_, data_.iconID, data_.avatar, isHere);
    if (!data_.avatar.empty() && !isHere) VeskDPlayerHeadDownload(data_.avatar, true);
}
