/*
 * Declares the one-line box, which finds its three nodes in the layout while it is constructed and
 * refreshes whenever it is entered.
 */
#pragma once
#include "app/constdef/chatTypeDef.h"
#include "app/game/baseView.h"
#include "engine/text/text.h"

/// The newest message of one channel in a line: who says what.
class chatMainUIViewBox : public baseView {
public:
    explicit chatMainUIViewBox(engine::Body body = "chatMainUIViewBox");
    void onMessageListener() override;
    void onEnterOther() override { refresh(); }
    void initWithData(int chatChannel);

private:
    void refresh();
    void show(const std::string& name, const std::string& content);
    void showDefaultTip();
    void reArrangeNodes();

    // Decides which updates refresh the box; initWithData must set it for the other channels.
    int chatChannel_ = gChatChannel::KINGDOM;
    engine::Node& area_ = child("layout_content");
    engine::Text& name_ = child<engine::Text>("text_name");
    engine::Text& content_ = child<engine::Text>("text_content");
};
