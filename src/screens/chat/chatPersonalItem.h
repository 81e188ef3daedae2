#pragma once
#include "base/records/chatRecord.h"
#include "engine/input/phase.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonHead;

/// A conversation in the list of them, with its latest message. A swipe to the left uncovers what deletes and what pins it.
class chatPersonalItem : public baseView {
public:
    /// What the rows of a list share.
    struct Owner {
        engine::Fn<const ChatChannelInfo&> openConversation;
        engine::WeakRef<chatPersonalItem> current;  // touched last: only this one may stand open
    };

    explicit chatPersonalItem(engine::Body body);
    void onMessageListener() override;
    void onEnterOther() override;
    void initData(const ChatRecordRef& cover, Owner& owner);
    void reset(bool ignoreAnim = false);  // closes it

private:
    enum class Way { Undecided, Across, Upwards };

    void showTime();
    void showHead();
    void showLastWords();
    void refreshRedIcon();
    void showIsTop();

    bool touched(engine::Touch& finger, engine::Phase phase);
    void follow(engine::Touch& finger);
    void letGo();
    void slideTo(float deltaX);
    void doEaseMove(float dx);
    void setOpen(bool open);

    void openConversation();
    void deleteConversation();
    void setTop();

    ChatRecordRef cover_;
    Owner* owner_ = nullptr;
    float deltaX_ = 0;  // how far it stands to the left
    Way way_ = Way::Undecided;

    engine::Node& item_ = child("layout_item");
    const float home_ = item_.position().x;  // where it stands closed
    engine::Button& delete_ = child<engine::Button>("btnDelete");
    engine::Button& top_ = child<engine::Button>("btnSetTop");
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    engine::Node& badge_ = child("img_number");
    engine::Text& unread_ = child<engine::Text>("label_number");
    engine::Node& isTop_ = child("icon_Top");
    engine::Text& title_ = child<engine::Text>("label_title");
    engine::Text& content_ = child<engine::Text>("text_content");
    engine::Text& vip_ = child<engine::Text>("text_vip");
    engine::Text& name_ = child<engine::Text>("text_name");
    engine::Text& time_ = child<engine::Text>("label_time");
};
