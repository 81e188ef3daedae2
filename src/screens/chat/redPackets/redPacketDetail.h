#pragma once
#include "base/records/chat.h"
#include "engine/list/virtualList.h"
#include "ui/touchBaseView.h"

/// Who got what from a red packet or a drop box.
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
