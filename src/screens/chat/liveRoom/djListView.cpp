#include "screens/chat/liveRoom/djListView.h"

#include <fmt/format.h>

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/chat/liveRoom/djFollowButton.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(djListView)

using engine::part;

std::string createTimeStr(int64_t begins, int64_t ends) {
    const auto timeText = [](int64_t time) { return fmt::format("{:02}:{:02}", time / 3600, time % 3600 / 60); };
    return timeText(begins) + directionMarks::after("-") + timeText(ends);
}

djListView::djListView() : touchBaseView("djListView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("Anchor_text_37"));
    pattern_.setVisible(false);
    updateView();
}

void djListView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_CHAT_DJ_ATTENTION_UPDATE>(this, [this](auto&) { updateAttention(); });
}

void djListView::updateView() {
    constexpr float pitch = 125, width = 480;
    djList_ = liveRoom().getDJTimeList();
    for (const auto& row : tableSingle_) row->setVisible(false);
    const float height = std::max(scroll_.size().h, pitch * float(djList_.size()));
    scroll_.setContentSize({width, height}, engine::ScrollView::Hold::Top);
    for (size_t i = 0; i < djList_.size(); ++i) {
        createSingle(i);
        tableSingle_[i]->setPosition({width / 2, height - float(i) * pitch});
    }
    VeskDCloseLoading(&node());
}

void djListView::createSingle(size_t index) {
    if (index == tableSingle_.size()) {
        tableSingle_.push_back(&scroll_.content().add(pattern_.clone()));
        part<engine::Button>(*tableSingle_[index], "Button_attention").onClick([this, index] {
            VeskDPlaySound();
            if (index >= djList_.size()) return;
            VeskDShowLoading(&node());
            toggleFollowing(djList_[index].uid);
        });
        part<engine::Button>(*tableSingle_[index], "Button_head").onClick([this, index] {
            VeskDPlaySound();
            if (index >= djList_.size()) return;
            VeskDOpenPanel("djInfoView", {{"uid", djList_[index].uid}});
            closePanel();
        });
    }
    const DJInfo& anchor = djList_[index];
    engine::Node& row = *tableSingle_[index];
    row.setVisible(true);
    part<engine::Text>(row, "Text_name").setText(anchor.nick_name);
    part<engine::Text>(row, "Text_des").setText(anchor.anchor_sign);
    part<engine::Text>(row, "Text_time").setText(i18n("alliance_text_46", {{"time", createTimeStr(anchor.liveBTime, anchor.liveETime)}}));
    part(row, "Sprite_living").setVisible(anchor.anchorLiving);
    VeskDGetHeadFromManager(part<engine::Sprite>(row, "Image_head"), anchor.iconID, anchor.avatar);
    showFollowState(part<engine::Button>(row, "Button_attention"), anchor.uid, "small");
}

void djListView::updateAttention() {
    for (size_t i = 0; i < djList_.size(); ++i)
        showFollowState(part<engine::Button>(*tableSingle_[i], "Button_attention"), djList_[i].uid, "small");
    VeskDCloseLoading(&node());
}
