#pragma once
#include "screens/chat/legacyRows/royalLooks.h"
#include "screens/chat/legacyRows/sharedThing.h"

/// The bubble of an earlier message row: its words, the time below them, and what it shares.
class playerChatContent : public playerBubble {
public:
    struct Message {
        ChatRecordRef record;
        std::string content, info;  // its words as they are read now; the line below them
        engine::Size labelSize;     // of the words, if they were measured before
    };
    playerChatContent();
    void initWithData(const Message& message);
    engine::Size getLabelSize() const { return textChat_.size(); }
    /// A clip plays, or no longer.
    void showPlayAudioAnim();
    void stopPlayAudioAnim();

private:
    /// What decides where everything stands.
    struct Plan {
        Bubble bubble = Bubble::Plain;
        float arrow = 0, far = 0, icon = 0;  // beside the words: on the portrait's side, on the other, for a picture before them
        float narrow = 0, wide = 0;          // limits of the words
        float tall = 0, gap = 4;             // their least height; between them and the time
    };
    static Plan planFor(const ChatRecord& record);
    void clear();
    void loadShare(const ChatRecord& record);
    void loadRedPacket(const RedPacket& packet);
    void showIcon(std::string_view frame, bool isMirrored = false);
    void showLabel(std::string_view text, engine::Colour colour);
    void chooseFrame(const ChatRecord& record, Bubble bubble);
    float fitWords(const Plan& plan, const Message& message);
    void place(const Plan& plan);
    void placeShare(const Plan& plan);
    void placePacket(float endInset);

    ChatRecordRef record_;
    SharedThing shared_;
    engine::Image &img_share_1_, &spriteSys_, &spriteAudio_, &imgIcon_;
    engine::Text &textChat_, &textInfo_, &label_share_1_;
    engine::Node& btnTouch_;
    RoyalCap cap_{*this, 12, -1};
};
