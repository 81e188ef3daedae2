#pragma once
#include "ui/baseView.h"

namespace engine {
class Panel;
class Text;
}  // namespace engine

/// What chats stand on: the sky over the oasis with its turning stars, darker in the night look.
class commonChatBg : public baseView {
public:
    explicit commonChatBg(engine::Body body = "commonChatBg");
    void onMessageListener() override;
    void updateTheme();

private:
    void fitToScreen() override;
    void starShine();

    engine::Node& night_ = child("Node_night");
};

/// For words that stand on it by themselves: dark by day, light by night, and so the veil behind them, if there is one. The view asks in
/// its onMessageListener().
void readOnChatBg(const baseView& view, std::vector<engine::Text*> words, engine::Panel* veil = nullptr);
