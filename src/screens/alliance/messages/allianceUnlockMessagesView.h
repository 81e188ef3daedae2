#pragma once
#include "base/records/alliance.h"
#include "base/records/chat.h"
#include "engine/list/virtualList.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

/// Whom the alliance doesn't let write on its message board: lords on one tab, whole alliances on the other.
class allianceUnlockMessagesView : public basePanel {
public:
    allianceUnlockMessagesView();
    void onMessageListener() override;

private:
    void btnClickCallBack(bool isLord);
    void updateScrollWithData();

    bool isLord_ = true;
    std::vector<BlockEntry> entries_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_lock");
    LayoutTabs tabs_{node(), {{"Button_lockLord", "pyramid_btn_35"}, {"Button_lockAlliance", "common_text_1153"}}, [this](int tab) {
                         btnClickCallBack(tab == 0);
                     }};
};

/// One of them, who may be let in again.
class allianceUnlockMessagesSingle : public baseView {
public:
    static constexpr engine::Size size{640, 120};
    explicit allianceUnlockMessagesSingle(engine::Body body = "allianceUnlockMessagesSingle");
    void initData(const BlockEntry& entry, bool isLord);

private:
    void btnClickCallBack() const;

    ShieldTarget target_;
    engine::Node& headPlate_ = child("Image_headBg");
    engine::Sprite& head_ = child<engine::Sprite>("Sprite_icon");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Button& unlock_ = child<engine::Button>("Button_unlock");
};
