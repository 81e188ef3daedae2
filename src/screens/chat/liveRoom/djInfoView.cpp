#include "app/game/chatView/djView/djInfoView.h"

#include "app/common/helpers/loading.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/nodes/heads.h"
#include "app/game/chatView/djView/djFollowButton.h"
#include "app/game/chatView/djView/liveRoom.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/records/platform.h"
#include "app/records/scenes.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "app/text/richText.h"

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
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) {
        if (refusal.request.starts_with("sendDJAttention")) VeskDCloseLoading(&node());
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
