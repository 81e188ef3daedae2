#pragma once
#include "base/constants/chatClientDef.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class chatAudioCapture;
class chatDelegate;

/// The bar under a chat's messages: a field to write in, and beside it what the channel has: emoticons, a horn, a voice button, ready
/// messages.
class chatBottomView : public baseView {
public:
    explicit chatBottomView(engine::Body body = "chatBottomView");
    void open(const engine::Value& record) override;  // chatInputType
    void onMessageListener() override;
    void onExitOther() override;

    void setChatDelegate(chatDelegate& delegate);
    /// Whose bar it is: "chatView", "allianceChatView". Who is muted reads so, but in his conversations.
    void setViewType(std::string_view viewType, bool isPersonal = false);
    const std::string& getViewType() const { return viewType_; }
    void setMaxCharCount(int characters);
    void setChatInputType(int type);  // chatConst::ChatInputType
    /// The button beside the field closes the emoticons again, or opens them.
    void switchBtn(bool isPickerOpen);

    /// A conversation's key, or any name for a channel. What he begins to write there waits for him, also while the chat is closed.
    void turnToConversation(const std::string& key);
    /// Words that were refused after they had left it; he may have written on.
    void giveBack(std::string_view text);

    void showKeyPad();
    void hideKeyPad();
    void closeIME() { hideKeyPad(); }
    float getBottomViewHeight() const { return textBg_.size().h; }
    void checkNonePersonlHide(bool visible) { personal_.setVisible(visible); }

private:
    std::vector<engine::Node*> rowOf(int type);
    void showHint();
    void keepBegunWords();
    void tellFull(int most) const;
    std::string cleanedText() const;
    void pollText();
    void updateBtnSend(const std::string& text);

    void onSend();
    bool checkForbidChat(int chatChannel);
    bool checkTextSend(int chatChannel);
    void checkSendNotice();
    void sendNotice(bool withItem);
    void onNoticeBox(bool isNotice);

    void onEmotion();
    void onKeypad();
    void onField(engine::EditBox::Event event);
    void showTheme();

    chatDelegate* chatDelegate_ = nullptr;
    std::string viewType_;
    bool isPersonal_ = false;
    std::string_view hint_;  // the key of what an empty field says
    int chatInputType_ = 0;
    bool isKNotice_ = false;    // he blows the horn: all of the kingdom reads it
    std::string beyondNotice_;  // that it has no room for
    std::string lastText_;      // that the send button was made for
    std::string conversation_;
    std::string found_;  // what he had begun there before; unless it changes, another chat that stands above may change it
    bool isDirty_ = false;

    engine::Node& textBg_ = child("textBg");
    engine::EditBox& field_ = child<engine::EditBox>("textField");
    engine::Button& send_ = child<engine::Button>("Button_Send");
    engine::Button& emotion_ = child<engine::Button>("Button_Emotion");
    engine::Button& keypad_ = child<engine::Button>("Button_Keypad");
    engine::Button& audio_ = child<engine::Button>("Button_audio");
    engine::CheckBox& horn_ = child<engine::CheckBox>("CheckBox_k_notice");
    engine::Button& quick_ = child<engine::Button>("btn_quick_send");
    engine::Button& theme_ = child<engine::Button>("Button_theme");
    engine::Node& personal_ = child("Panel_Personal");
    chatAudioCapture& capture_;
};
