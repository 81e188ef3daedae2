#pragma once
#include "engine/widget/widgets.h"
#include "ui/chat/chatFunctions.h"
#include "ui/touchBaseView.h"

class commonPopBox;

/// Reports a player's message for one of seven reasons.
class chatReportView : public touchBaseView {
public:
    chatReportView();
    /// `chatId` stands for the message: none is reported twice.
    void init(chatFunctions::Complaint complaint, std::string chatId);
    void open(const engine::Value& record) override;

private:
    void makeRows();
    void select(engine::Node& row);
    void send();

    chatFunctions::Complaint itemsData_;
    std::string chatId_;
    std::vector<engine::Ref<engine::Node>> tbSelPanels_;  // by reason
    engine::Node* curSel_ = nullptr;
    engine::Node& rows_ = child("Node_rows");
    engine::Node& row_ = child("panel_single");
    engine::Button& send_ = child<engine::Button>("btn_go");
};
