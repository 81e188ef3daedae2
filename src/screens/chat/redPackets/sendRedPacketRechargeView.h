#pragma once
#include "engine/list/scrollView.h"
#include "state/items/festive/propCtrl.h"
#include "ui/basePanel.h"

/// The red packets that are paid with money. The player chooses one, and goes on to its form.
class sendRedPacketRechargeView : public basePanel {
public:
    sendRedPacketRechargeView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void addRow(const PacketProduct& product);
    void select(size_t row);
    void next();

    const std::vector<PacketProduct> products_ = VeskDGetCtrl<propCtrl>().getRechargeRedEnvelopesList();
    std::vector<engine::Node*> rows_;
    std::optional<size_t> selected_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Top_Size_ScrollView_gift");
    engine::Node& content_ = child("Node_content");
    engine::Node& single_ = child("Image_single");
    engine::Button& next_ = child<engine::Button>("Button_next");
};
