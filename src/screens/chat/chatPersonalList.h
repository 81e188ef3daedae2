#pragma once
#include "screens/chat/chatPersonalItem.h"
#include "ui/baseView.h"
#include "ui/widgets/lists/PageNotice.h"

class commonAutoScrollList;

/// The player's conversations: with friends, and rooms of several. It lies over the chat window's personal page.
class chatPersonalList : public baseView {
public:
    explicit chatPersonalList(engine::Body body = "chatPersonalList");
    void onMessageListener() override;
    void onEnterOther() override;
    /// Turns the window to the conversation that was tapped; the list asks for its history itself.
    void setChatDelegate(engine::Fn<const ChatChannelInfo&> openConversation) { rows_.openConversation = std::move(openConversation); }
    /// Its rows are made only while it shows.
    void appear();

private:
    void fitToScreen() override;
    void fill(int count);
    void showCovers(int count);
    void load(int index);  // a page of them

    chatPersonalItem::Owner rows_;
    int curIndex_ = 1;  // so many are shown, at least one
    int wanted_ = 0;    // so many at most
    bool hasCovers_ = false;
    engine::Ref<engine::Node> template_;
    commonAutoScrollList& list_;
    engine::Text& notice_ = child<engine::Text>("Text_notice");
    engine::Node& noTalks_ = child("Node_noTalks");
    engine::Text& tips_ = child<engine::Text>("Text_Tips");
    PageNotice pages_;
};
