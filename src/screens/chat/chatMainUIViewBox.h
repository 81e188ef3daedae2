#pragma once
#include "base/records/chatRecord.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The newest message of a channel in one line: who says what.
class chatMainUIViewBox : public baseView {
public:
    /// Where one reads from the right, a badge marks VIPs instead of letters.
    static inline bool vipLocalizedOn = false;

    explicit chatMainUIViewBox(engine::Body body = "chatMainUIViewBox");
    void onMessageListener() override;
    void initWithData(int chatChannel);
    /// The channel of the message that it shows: the alliance's box shows those of a team too.
    int getChatChannel() const { return curData_ ? curData_->chatChannel : chatChannel_; }
    const ChatRecordRef& getShown() const { return curData_; }

private:
    bool isOurs(int chatChannel) const;
    bool isOvertaken(const ChatRecord& record) const;
    void updateData(const ChatRecordRef& record);
    void showNewest(const ChatRecordRef& record);
    void translated(const MESSAGE_CHAT_TRANSLATION_CHANGED& change);
    void showDefaultTip();
    float updateContent_VipAndName(const ChatRecord& record);
    void updateContent(const ChatRecord& record, float room);
    void reArrangeNodes();

    int chatChannel_ = gChatChannel::KINGDOM;
    std::optional<ChatRecordRef> newest_;  // until the next frame
    ChatRecordRef curData_;                // none: it invites to talk
    engine::Node& area_ = child("layout_content");
    engine::Text& vip_ = child<engine::Text>("text_vip");
    engine::Image& vipBadge_ = child<engine::Image>("icon_font_ar");
    engine::Text& vipNumber_ = child<engine::Text>("BitmapFontLabel_vip_ar");
    engine::Text& name_ = child<engine::Text>("text_name");
    engine::Text& content_ = child<engine::Text>("text_content");
    engine::Image& image_ = child<engine::Image>("img_content");
    engine::Text& equip_ = child<engine::Text>("text_equip");
};
