#pragma once
#include "ui/baseView.h"

namespace engine {
class Text;
}

/// What chats stand on: the sky over the oasis with its turning stars, darker in the night look.
class commonChatBg : public baseView {
public:
    explicit commonChatBg(engine::Body body = "commonChatBg");
    void onMessageListener() override;
    void updateTheme();
    /// Its scenery steps back, for lines without bubbles.
    void setFaint(bool isFaint);

private:
    void fitToScreen() override;
    void starShine();

    engine::Node& night_ = child("Node_night");
    bool isFaint_ = false;
};

/// For words that stand on it by themselves: dark by day, light by night. The view asks in its onMessageListener().
void readOnChatBg(const baseView& view, std::vector<engine::Text*> words);
