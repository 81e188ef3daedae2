#pragma once
#include "screens/chat/redPackets/packetFields.h"
#include "state/items/festive/propCtrl.h"
#include "ui/basePanel.h"

class outAppPurchaseButtons;

/// For a red packet that is paid with money: how many get some of it, where, and with what words. Then it is bought.
class sendRedPacketRechargeNext : public basePanel {
public:
    sendRedPacketRechargeNext();
    void open(const engine::Value& record) override;
    void onMessageListener() override;
    void initData(const PacketProduct& product);

protected:
    void fitToScreen() override;

private:
    struct Wish {
        int type = 0;
        int64_t num = 0;
        std::string text;
    };
    std::optional<Wish> wish();
    void showGoods();
    void offerTokens();
    void updateBtn();
    void buy();
    void bought();

    PacketProduct product_;
    std::string nowPrice_;
    engine::ScrollView& form_ = child<engine::ScrollView>("Top_Size_ScrollView_gift");
    engine::Node& content_ = child("Node_gift");
    engine::Node& bottom_ = child("BottomBg");
    engine::Button& send_ = child<engine::Button>("Button_send");
    engine::EditBox& message_;
    NumberField count_;
    ChannelChoice channel_{content_};
    engine::Ref<outAppPurchaseButtons> purchase_;
    engine::Ref<baseView> shop_;
};
