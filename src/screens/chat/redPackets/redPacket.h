#pragma once
#include "base/records/chat.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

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
