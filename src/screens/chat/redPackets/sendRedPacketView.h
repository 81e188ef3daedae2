#pragma once
#include "base/records/items.h"
#include "screens/chat/redPackets/packetFields.h"
#include "ui/basePanel.h"

/// The player puts gold of his own into a red packet for his alliance or the kingdom.
class sendRedPacketView : public basePanel {
public:
    sendRedPacketView();
    void open(const engine::Value& record) override;
    void initData(ItemId itemID) { itemID_ = itemID; }

protected:
    void fitToScreen() override;

private:
    void updateBtn();
    void send();

    ItemId itemID_ = 0;
    engine::ScrollView& form_ = child<engine::ScrollView>("Top_Size_ScrollView_gift");
    engine::Node& content_ = child("Node_gift");
    engine::Button& send_ = child<engine::Button>("Button_send");
    engine::EditBox& message_;
    NumberField gold_, count_;
    ChannelChoice channel_{content_};
};
