#pragma once
#include "engine/list/scrollView.h"
#include "state/realm/answers.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/touchBaseView.h"

class commonPopBox;
class commonPromptBox;

struct PromptData {
    engine::Markup msg;
    std::string yes, no;                       // without a `no` there is only one button
    engine::Fn<int, commonPromptBox&> handle;  // gets a MSGBOX_CALLBACK_... once; with canNotClose at every press
    PromptOptions data;
    bool noSound = false;
};

/// A question with one to three buttons. It answers once, when it has begun to close.
class commonPromptBox : public touchBaseView {
public:
    commonPromptBox();
    void initData(PromptData data);
    void open(const engine::Value& record) override;
    void setHandle(engine::Fn<int, commonPromptBox&> handle) { data_.handle = std::move(handle); }
    /// The message is that text, whose {num} falls each second.
    void setTimerText(std::string_view key, PriceTimer timer);
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

private:
    void press(int answer);
    void answer(int answer);
    void setMessage(const engine::Markup& text);
    void arrange();

    PromptData data_;
    bool answered_ = false;
    const std::optional<int64_t> price_ = agreedPrice();  // asked meanwhile, it still holds
    commonPopBox& box_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::ScrollView& scroll_ = child<engine::ScrollView>("ScrollView_msg");
    engine::Text& message_ = child<engine::Text>("Text_msg");
    engine::Button& yes_ = child<engine::Button>("Button_yes");
    engine::Button& no_ = child<engine::Button>("Button_no");
    engine::Button& other_ = child<engine::Button>("Button_other");
    engine::Button& closeButton_ = child<engine::Button>("Button_close");
};
