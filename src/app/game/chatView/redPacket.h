#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/chat.h"
#include "engine/list/virtualList.h"

class commonHead;

/// A red packet or a drop box that the player may still open: who sent it, and with which words. What he finds stands in the list of all
/// who opened it.
class redPacket : public touchBaseView {
public:
    redPacket();
    void open(const engine::Value& record) override;  // a RedPacket, and the `words` that came with it
    void onMessageListener() override;

private:
    void claim();
    void claimed(const std::optional<RedPacket>& packet);
    void showShares();

    RedPacket packet_;
    engine::Image& envelope_ = child<engine::Image>("Image_packet");
    engine::Text& sender_ = child<engine::Text>("Text_sender");
    engine::Text& words_ = child<engine::Text>("Text_words");
    engine::Text& left_ = child<engine::Text>("Text_left");
    engine::Button& open_ = child<engine::Button>("Button_open");
};

/// Who got what from one.
class redPacketDetail : public touchBaseView {
public:
    redPacketDetail();
    void open(const engine::Value& record) override;
    void init(RedPacket packet);

private:
    void showState(bool isBox);
    void fill(engine::Node& row, const RedPacket::Claim& claim);

    RedPacket packet_;
    engine::Text& sender_ = child<engine::Text>("Text_sender");
    engine::Text& state_ = child<engine::Text>("Text_state");
    engine::VirtualList& list_ = child<engine::VirtualList>("List_claims");
    engine::Node& row_ = child("Node_copy");
};

// Drop boxes look the same inside.
class dropBoxGetRewardView : public redPacket {};
class dropBoxClaimDetailView : public redPacketDetail {};
